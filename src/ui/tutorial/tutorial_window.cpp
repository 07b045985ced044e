/*
 * Shows one tutorial step at a time, either a talk or something to point at. Play sets up the
 * bubble, the speaker, the fingers and their holes, and fades the window in; OnShown then lets
 * taps through. A tapped target, a skip or the loss of all targets leads to Unpause, which fades
 * out, and OnHidden makes the object inactive. Only then does Disabled release the game and fire
 * TutorActionComplete, on which TutorialStep waits.
 */
#include "ui/tutorial/tutorial_window.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/layout/screen_shape.h"
#include "framework/services/object_pool.h"
#include "framework/services/pause_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/presentation/graphic_tag.h"
#include "gameplay/staff/employee_tasks.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/level_timer.h"
#include "ui/tutorial/fade_controller.h"
#include "ui/tutorial/speech_bubble.h"
#include "ui/tutorial/speech_tooltip_controller.h"
#include "ui/tutorial/tutor_character.h"
#include "ui/tutorial/tutor_finger.h"
#include "ui/tutorial/wrap_line.h"

REGISTER(TutorialWindow);

namespace {

constexpr float FadeTime = 0.5f;             // seconds
constexpr float TalkPause = 0.1f;            // the screen stays dark so long for the next line of a talk
constexpr int FingerOrder = 1, FingerOverContinueOrder = 3;  // above the layer's own; the tap to continue lies between
constexpr int ReadingTimePerLetter = 60;     // milliseconds

// Guests, and rooms with guests, are served through the guest's own station.
SceneObject& ServedBy(SceneObject& target) {
    const GuestRoom* room = target.GetComponent<GuestRoom>();
    // An empty room has no guest, so the room itself is served, as is a guest whose station is
    // missing or switched off.
    const Guest* guest = room ? room->CurrentGuest() : target.GetComponent<Guest>();
    return guest && guest->itemUserEntity && guest->itemUserEntity->IsActiveAndEnabled() ? guest->itemUserEntity->Object() : target;
}

// A room carries the marks by which it is chosen or cleaned.
template <class T>
T* Carried(const SceneObject& target) { return target.GetComponentInChildren<T>(); }

void Tap(SceneObject& target) {
    // The first match wins: a station before a room picker before a button. The first two may sit
    // on a child, while a button has to be on the target itself.
    if (PlayableEntity* station = Carried<PlayableEntity>(target)) {
        // Cleared before the tap, so that nothing the tap adds is lost.
        if (EmployeeTasks* tasks = EmployeeTasks::GetInstance(station->employeeOperator)) tasks->Clear();
        station->OnMouseTapBehavior(true);
    } else if (RoomPicker* picker = Carried<RoomPicker>(target)) {
        picker->OnMouseTapBehavior();
    } else if (Button* button = target.GetComponent<Button>()) {
        button->Invoke();
    }
}

StorylineBehavior* ReadingTest() {
    auto* test = BehaviorsManager::GetBehavior<StorylineBehavior>();
    // Null both without the test and when it takes no record, so callers need a single check.
    return test && test->IsReadingSpeedRecordAvailable() ? test : nullptr;
}

}  // namespace

SceneObject* TutorialWindow::PinOf(SceneObject& target) {
    // The finger goes to the station's tutorialMark, else to its targetMark, else to the station
    // itself. People are pointed at by their graphicTag, and whatever has no mark by its own
    // object.
    if (const PlayableEntity* station = Carried<PlayableEntity>(target))
        return station->tutorialMark ? station->tutorialMark.Get() : station->targetMark ? station->targetMark.Get() : &station->Object();
    if (const RoomPicker* picker = Carried<RoomPicker>(target)) return &picker->Object();
    if (const Personality* person = target.GetComponent<Personality>(); person && person->graphicTag) return person->graphicTag;
    return &target;
}

bool TutorialWindow::IsActive() { return IsCreated() && Instance()->Object().IsActive(); }

void TutorialWindow::CloseWindow() {
    if (IsActive()) Instance()->Unpause();
}

const TutorCharacter* TutorialWindow::Speaker() { return IsActive() ? Instance()->_currentCharacter.Get() : nullptr; }

// True only while a finger passes taps on to a target; during a talk the window is visible and
// this is still false.
bool TutorialWindow::IsShown() const {
    return Object().IsActive() && std::ranges::any_of(Fingers(), [](const TutorFinger* finger) { return finger->Object().IsActive() && finger->IsInteractive(); });
}

void TutorialWindow::Wake() {
    Singleton::Wake();
    tapToContinueButton->Add(Bind<&TutorialWindow::OnContinueClicked>(this));
    skipStoryButton->Add(Bind<&TutorialWindow::OnSkipApplied>(this));
    confirmButton->Add(Bind<&TutorialWindow::OnConfirmPressed>(this));
    Object().SetActive(false);
}

// Idle fingers of the pool are among them, so callers that mean the shown ones have to check for
// that.
std::vector<TutorFinger*> TutorialWindow::Fingers() const { return fingersPool->Object().GetComponentsInChildren<TutorFinger>(true); }

// Showing a step

void TutorialWindow::Play(const TutorialStepSetup& setup) {
    _isCurrentDialogStoryline = setup.isStoryLine;
    _recordedReadingSpeedMS = 0;
    _targetedReadingTimeForCurrentMS = 0;
    _hasLostTarget = false;
    if (!setup.isStoryLine) {
        // The first step outside a story ends the skipping, and later stories are shown again.
        ProgressNode::tutorSkipInProcess = false;
    } else if (ReadingTest()) {
        _currentDialogId = setup.dialogId;
        StartRecordingReadingSpeed();
        // 50 letters give 3000 ms.
        _targetedReadingTimeForCurrentMS = ReadingTimePerLetter * LetterCount(setup.text);
    }
    if (ProgressNode::tutorSkipInProcess) {
        Log::Info(this, "STORY SKIPPED");
        // The step is over before anything is shown, so TutorialStep hears of it while still
        // inside its call of Play.
        EventsController::Fire(TutorActionComplete{});
        return StopRecordingReadingSpeed();
    }

    _isEnding = false;
    Object().SetActive(true);
    Clear();  // of a step that this one takes the place of
    tapToContinueGroup->SetActive(false);
    skipStoryButton->Object().SetActive(setup.isStoryLine);
    confirmButton->Object().SetActive(setup.useConfirmButton);
    speechBubble->Object().SetActive(!setup.text.empty());  // only what is seen grows with its sentence
    speechBubble->SetCharacterName(setup.portrait);
    // Comes before ShowTargets and ShowStory, which may append the tap hint to this text.
    speechBubble->SetBubbleText(setup.text, setup.words, setup.chars);
    speechBubble->SetBubblePosition(setup.YOverride);
    FadeIn();
    fadeController->Object().SetActive(true);
    _targets = setup.targets;
    if (!_targets.empty()) ShowTargets(setup);
    else ShowStory();
    if (setup.pauseGame) PauseManager::PauseBy(this);
    // Remembered so that Disabled releases only a pause that this step took.
    _isGamePaused = setup.pauseGame;
    ShowSpeaker(setup);
    // Last, because it measures the text and the fingers in the world, and these have to be in
    // place by then.
    MakeBubbleStepAside(setup.IsInteractiveTargets);
    reactToTap = true;
}

void TutorialWindow::FadeIn() {
    // A fade out still running would end in OnHidden and take the new step away with it.
    _fade.Kill();
    tapToContinueButton->interactable = false;
    _fade = Tween::Fade(_canvasGroup, 1, FadeTime).OnComplete(Bind<&TutorialWindow::OnShown>(this)).Play();
}

void TutorialWindow::OnShown() {
    // Fingers and the tap to continue wake together, so a hasty tap during the fade in does
    // nothing.
    EventsController::Fire(TutorSetInteractions{});
    tapToContinueButton->interactable = true;
}

void TutorialWindow::ShowTargets(const TutorialStepSetup& setup) {
    // Clear spares the hole of a talk, so it has to be put away here.
    if (_storyHole) _storyHole->Object().SetActive(false);
    _storyHole = nullptr;
    // The finger gets the guest's station where there is one, but _targets keeps what was asked
    // for, and Update watches that.
    for (const Ref<SceneObject>& target : _targets)
        if (target) PrepareTarget(ServedBy(*target), setup);
    fadeController->ShowForObjectMask();
}

void TutorialWindow::PrepareTarget(SceneObject& target, const TutorialStepSetup& setup) {
    TutorFinger* finger = &fingersPool->Take<TutorFinger>();
    TutorMaskObject* hole = &maskObjectsPool->Take<TutorMaskObject>();
    hole->Reset(fadeController->OutsideAlpha() > 0 ? Vec2() : TutorMaskObject::InitialSize);  // it closes in, or opens in the dark
    const int order = Object().GetComponentInParents<Canvas>()->sortingOrder;
    finger->OverrideSortingOrder(order + FingerOrder);
    finger->SetSize(setup.circleSize);
    finger->SetMaskObject(hole);
    finger->SetFingerActive(setup.IsInteractiveTargets);
    if (setup.IsInteractiveTargets) finger->PointAt(target);
    else speechBubble->SetTapToContinueText();
    if (!setup.IsInteractiveTargets || setup.forceHideByAny) tapToContinueGroup->SetActive(true);
    // With the layer at 10 the finger usually lies at 11, below the tap to continue. Here it rises
    // to 13, above it, so that a tap on the finger still reaches the target and a tap beside it
    // leads on.
    if (setup.IsInteractiveTargets && setup.forceHideByAny) finger->OverrideSortingOrder(order + FingerOverContinueOrder);

    GraphicTag* pin = finger->GetComponent<GraphicTag>();
    // Things without a rect are followed by the GraphicTag, elements of the interface by StayOn.
    // Only one may move the finger, so the tag is off for the latter.
    pin->SetEnabled(!target.Rect());
    if (!target.Rect()) {
        pin->positionGrabbed = PinOf(target);
        // Placed at once rather than in the next frame, since MakeBubbleStepAside measures the
        // finger within the same call of Play.
        return pin->AdjustUIPosition();
    }
    finger->StayOn(target);
}

void TutorialWindow::ShowStory() {
    // With a confirm button there is neither hint nor tap to continue. Play has to set the
    // button's state before this is asked.
    if (!confirmButton->Object().IsActiveSelf()) {
        speechBubble->SetTapToContinueText();
        tapToContinueGroup->SetActive(true);
    }
    fadeController->ShowForStory();
    // Unpause and Clear leave this hole alone after a talk, so it can serve the next line without
    // opening again.
    if (_storyHole && _storyHole->Object().IsActive()) return;  // the talk goes on
    _storyHole = &maskObjectsPool->Take<TutorMaskObject>();
    _storyHole->Reset();
    _storyHole->ShowForStory();
}

void TutorialWindow::ShowSpeaker(const TutorialStepSetup& setup) {
    // Stays null if nobody has the portrait, and the step goes on without a speaker.
    _currentCharacter = nullptr;
    for (const Ref<TutorCharacter>& character : characters) {
        const bool speaks = character->portrait == setup.portrait;
        character->Object().SetActive(speaks);
        if (speaks) _currentCharacter = character;
    }
    if (_currentCharacter) {
        _currentCharacter->Play(setup.emotion);
        _currentCharacter->FadeIn();
    }
    PlaceSpeaker(setup.flipPortrait);
}

void TutorialWindow::PlaceSpeaker(bool flipped) {
    constexpr float NarrowScreenX = 200, Y = 616;
    const float x = IsNarrowScreen() ? NarrowScreenX : 0;
    // Flipping mirrors the speaker along with the bubble. The texts get the same scale once more,
    // and -1 times -1 makes them readable again. On a narrow screen x goes from 200 to -200;
    // elsewhere it is 0 either way.
    const Vec2 scale{flipped ? -1.f : 1.f, 1};
    characterImageTransform->Object().SetLocalScale(scale);
    characterImageTransform->SetAnchoredPosition({flipped ? -x : x, Y});
    speechBubble->SetTextScale(scale);
}

void TutorialWindow::MakeBubbleStepAside(bool hasHands) {
    constexpr float Frame = 0.8f;  // around the bubble's text, with the speaker's name
    for (const TutorFinger* finger : Fingers())
        if (const std::optional<Box> area = finger->TargetAndHand()) speechBubble->StepAside(*area);
    for (const Ref<SceneObject>& target : _targets) {
        if (hasHands || !target || !target->Rect()) continue;
        const Box shown = target->Rect()->WorldBox();
        // A target from 2 to 3 counts as 1.2 to 3.8, so the bubble's frame stays clear of it and
        // not just the text.
        speechBubble->StepAside({shown.x, shown.y - Frame, shown.width, shown.height + 2 * Frame});
    }
}

// Taps

void TutorialWindow::OnTargetClicked(SceneObject* target, bool withFinger) {
    if (!reactToTap) return;
    if (!withFinger) return Unpause();
    // Cleared before Tap, whose effects might otherwise lead back in here.
    reactToTap = false;
    if (target) Tap(*target);
    // Follows the tap in the same call: a target that goes away through its own tap isn't taken
    // for lost, because Update stops looking once _isEnding is set.
    Unpause();
    for (TutorFinger* finger : Fingers()) {
        finger->StopListening();
        finger->DisappearAnimation();
    }
}

void TutorialWindow::OnSkipApplied() {
    // Outlasts this step: Play completes the story steps that follow at once, until one outside a
    // story clears it.
    ProgressNode::tutorSkipInProcess = true;
    Unpause();
}

void TutorialWindow::Clicked(const PointerEvent&) {
    if (SpeechTooltipController* speech = SpeechTooltipController::Instance()) speech->OnTap();
}

// Ending a step

void TutorialWindow::Unpause() {
    // Several ways lead here, and only the first counts. An inactive window returns before the
    // flag is touched.
    if (!Object().IsActive() || std::exchange(_isEnding, true)) return;
    reactToTap = false;
    tapToContinueButton->interactable = false;
    // Stopped here, so that the fade out isn't counted as reading.
    StopRecordingReadingSpeed();
    _fade.Kill();
    _fade = Tween::Fade(_canvasGroup, 0, FadeTime).OnComplete(Bind<&TutorialWindow::OnHidden>(this)).Play();
    if (_currentCharacter) _currentCharacter->FadeOut();
    if (_targets.empty()) return;  // whoever has been told something may hear more
    fadeController->Hide();
    for (TutorMaskObject* hole : maskObjectsPool->Object().GetComponentsInChildren<TutorMaskObject>()) hole->Hide();
}

void TutorialWindow::OnHidden() {
    // Done before the object goes inactive, since that lets Disabled announce the end of the step.
    Clear();
    Object().SetActive(false);
}

void TutorialWindow::Clear() {
    for (TutorFinger* finger : Fingers()) finger->Object().SetActive(false);
    for (TutorMaskObject* hole : maskObjectsPool->Object().GetComponentsInChildren<TutorMaskObject>())
        if (hole != _storyHole.Get()) hole->Object().SetActive(false);
}

// What the step points at may go away: a window is closed by the back key, a level ends.
void TutorialWindow::Update() {
    // Real time in milliseconds, as the game may stand still while a story is read; a frame of
    // 0.02 s adds 20.
    if (_isRecordingTime) _recordedReadingSpeedMS += Clock::RealDelta() * 1000;
    const auto isLost = [](const Ref<SceneObject>& target) { return !target || !target->IsActive(); };
    // The step goes on while one target is left. A talk has to be ruled out first, since all_of is
    // true for an empty list and would end it at once.
    if (_isEnding || _targets.empty() || !std::ranges::all_of(_targets, isLost)) return;
    // TutorialStep reads this at TutorActionComplete and fails instead of succeeding; the next
    // Play resets it.
    _hasLostTarget = true;
    Unpause();
}

void TutorialWindow::Disabled() {
    // The window may be switched off in the middle of a fade, so the alpha is set by hand and the
    // next fade in starts from 0.
    _fade.Kill();
    _canvasGroup->alpha = 0;
    if (fadeController) fadeController->Hide(TalkPause);
    if (std::exchange(_isGamePaused, false)) PauseManager::UnpauseBy(this);
    // Fired last, when the pause is released and the alpha reset, so that whoever listens finds
    // the step wholly over.
    EventsController::Fire(TutorActionComplete{});
}

void TutorialWindow::Lock(bool lockEnabled) {
    // Unlocking lets the timer go on but leaves the object active.
    if (lockEnabled) Object().SetActive(true);
    if (lockAnimator) lockAnimator->SetBool("Lock", lockEnabled);
    LevelTimer* timer = LevelTimer::IsCreated() ? LevelTimer::Instance() : nullptr;
    if (!timer) return;
    if (lockEnabled) timer->Paused(this);
    else timer->Unpaused(this);
}

// How fast a story is read

void TutorialWindow::StartRecordingReadingSpeed() {
    _recordedReadingSpeedMS = 0;
    _isRecordingTime = true;
}

void TutorialWindow::StopRecordingReadingSpeed() {
    // The exchange lets a record be sent only once, however often this is called.
    if (!std::exchange(_isRecordingTime, false) || !_isCurrentDialogStoryline) return;
    StorylineBehavior* test = ReadingTest();
    // A story step without letters has a target of 0, which must not become the divisor below.
    if (!test || _targetedReadingTimeForCurrentMS == 0) return;
    Log::Info(this, "**** Dialog recorded time MS = " + NumberText(_recordedReadingSpeedMS));
    Log::Info(this, "**** Dialog targeted speed MS = " + std::to_string(_targetedReadingTimeForCurrentMS));
    // 4500.7 ms for 50 letters give 4500 / 3000 = 1.5; above 1 means slower than the target.
    test->SendReadingSpeedData(_currentDialogId, std::floor(_recordedReadingSpeedMS) / static_cast<float>(_targetedReadingTimeForCurrentMS));
}
