/*
 * Draws the bar of a chapter with a box at the level of each gift, and runs the sequence that
 * fills it and opens the chest. Setup rebuilds it all from the session's progress and may leave
 * the bar one level short. At the ChapterGift step ShowRewardWindow starts Fill, which takes the
 * bar to its true value and opens the chest window if a gift waits. When that window hides,
 * GoOnAfterChest frees the menu and calls Setup again. _isLevelJustCompleted and _isBarFilled,
 * shared by these steps, tell whether there is still something to fill.
 */
#include "meta/menu/chapter_rewards_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/rewards/box_unlock_window.h"
#include "profile/chapter_rewards_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "ui/ui_reward_tooltip.h"

REGISTER(ChapterRewardsUI);

namespace {

constexpr float FillTime = 1.2f;  // seconds

bool IsGiftWaiting() { return GameEventsNode::IsInsideEvent() ? GameEventsNode::IsEventRewardTime() : ChapterRewardsNode::IsRewardTime(); }

void PlaceAt(const SceneObject& object, float x) { object.Rect()->SetAnchoredPosition({x, object.Rect()->AnchoredPosition().y}); }

}  // namespace

void ChapterRewardsUI::Init(bool withEventsSub) {
    _isBarFilled = false;
    // Before Setup, which reads the flag to decide whether the bar starts one level short.
    TakeCompletion();
    Setup();
    if (!withEventsSub) return;
    // Not tied to being enabled, unlike those in Enabled: Setup switches the object off when a
    // chapter has no gifts, and has to hear the events that can bring it back.
    EventsController::Subscribe<LevelCompletedEvent, &ChapterRewardsUI::TakeCompletion>(this);
    EventsController::Subscribe<&ChapterRewardsUI::OnGameClear>(this);
    EventsController::Subscribe<&ChapterRewardsUI::OnWindowHide>(this);
    EventsController::Subscribe<LocationChangeEvent, &ChapterRewardsUI::Setup>(this);
    EventsController::Subscribe<InsideEventStateChanged, &ChapterRewardsUI::Setup>(this);
}

// The menu shows it with all its widgets; without a gift it hides again.
void ChapterRewardsUI::Enabled() {
    // Leaves before subscribing, so a bar without boxes doesn't answer the ChapterGift step.
    if (chapterRewards.empty()) return Object().SetActive(false);
    SubscribeWhileEnabled<&ChapterRewardsUI::ShowRewardWindow>(this);
    SubscribeWhileEnabled<ChangeLanguage, &ChapterRewardsUI::Setup>(this);
}

bool ChapterRewardsUI::IsShownNow() const { return rewardsForSession == GameSessionMediator::CurrentSessionType; }

void ChapterRewardsUI::TakeCompletion() {
    // A bar for another session type leaves the flag alone.
    if (IsShownNow()) _isLevelJustCompleted = ProgressNode::completionCheckStruct.TakeChapterProgressBar();
}

void ChapterRewardsUI::OnGameClear(const Game_Clear& event) {
    if (!event.win) return;
    // There is a new level to fill up, so Setup may hold the bar back again.
    _isBarFilled = false;
    Setup();
    if (IsShownNow() && IsGiftWaiting()) MenuUIController::Instance()->BlockInterface(true);  // nobody hurries past the chest
}

void ChapterRewardsUI::Setup() {
    if (!IsShownNow()) return;
    // The boxes are made anew each time, so _giftReadyToGet, which points at one of them, is
    // dropped too; AddBox finds it again.
    for (SceneObject* box : chapterRewards) box->Destroy();
    chapterRewards.clear();
    _giftReadyToGet = nullptr;

    _actualGameProgressStats = ShownProgress();
    if (const ChapterSettings* chapter = GameSessionMediator::GetChapterInfoFrom(_actualGameProgressStats)) {
        // Has to be set before the boxes are added: AddBox places them with ShareOf, which divides
        // by it.
        _chapterLength = static_cast<int>(chapter->Levels.size());
        // The last gift is known by its address, so the loop must go by reference; a copy would
        // never match.
        for (const GiftSettings& gift : chapter->Gifts) AddBox(gift, &gift == &chapter->Gifts.back());
    }
    Object().SetActive(!chapterRewards.empty());
    if (chapterRewards.empty()) return;

    // Until it has been filled, the bar stands one level behind. At level 4 of 10 it shows 0.3,
    // and Fill later takes it to 0.4. At level 0 it stays at 0.
    const bool isOneShort = !_isBarFilled && (_isLevelJustCompleted || IsGiftWaiting());
    progressBarFiller->fillAmount = ShareOf(std::max(_actualGameProgressStats.LevelInChapter - (isOneShort ? 1 : 0), 0));
    effectForBar->SetActive(false);
    // A full bar gives x = 0, an emptier one a negative x: at 0.3 of a width of 500 it is -350.
    // The boxes are placed by the same rule.
    PlaceAt(*effectForBar, (progressBarFiller->fillAmount - 1) * progressBarFiller->Object().Rect()->Width());
    // Chapters count from 0, the player sees them from 1.
    _chapterCounter->SetText(std::to_string(_actualGameProgressStats.ChapterNumber + 1));
}

// A chapter stays until its last gift has been taken, though the next level belongs to another one.
GameProgressStats ChapterRewardsUI::ShownProgress() const {
    GameProgressStats progress = GameSessionMediator::GetNewCurrentSessionProgress();
    if (!IsGiftWaiting() || progress.LevelInChapter > 0) return progress;
    if (progress.ChapterNumber > 0) {
        // With a gift waiting, chapter 3 at level 0 is shown as chapter 2 at its full length, so
        // the bar can end full and a gift on the last level matches in AddBox.
        progress.ChapterNumber--;
        progress.LevelInChapter = static_cast<int>(GameSessionMediator::GetChapterInfoFrom(progress)->Levels.size());
        return progress;
    }
    // The first chapter of a difficulty has its predecessor in the difficulty before. Starting has
    // none, so there the progress stays as it is.
    if (progress.Difficulty == LevelDifficulty::Starting) return progress;
    const auto previous = static_cast<LevelDifficulty>(static_cast<int>(progress.Difficulty) - 1);
    return LevelConfigManager::Instance()->GetLastLevelForDifficulty(ProgressNode::CurrentSelectedLocation(), previous);
}

void ChapterRewardsUI::AddBox(const GiftSettings& gift, bool isLast) {
    const int level = _actualGameProgressStats.LevelInChapter;
    SceneObject& box = Instantiate(isLast ? *giftBoxFinal : *giftBox, &progressBarFiller->Object());
    PlaceAt(box, (ShareOf(gift.Level) - 1) * progressBarFiller->Object().Rect()->Width());
    chapterRewards.push_back(&box);

    // The levels that lie before this chapter. If 23 are counted at level 3, the chapter begins
    // after 20, and the tooltip of a gift at level 5 names level 25.
    const int levelsBefore = GameSessionMediator::GetAmountOfLevelBefore(_actualGameProgressStats) - level;
    auto* tooltip = box.GetComponent<UIRewardTooltip>();
    tooltip->SetGiftSettings(gift);
    tooltip->SetText(level < gift.Level ? Localization::Format("Event2021/TooltipText", levelsBefore + gift.Level) : Localization::Get("TooltipTab/GiftClaimed"), false);

    // Only a gift exactly at the reached level can wait. At level 5 with a gift waiting, the box
    // at 3 is marked done, the one at 5 is the waiting one without the mark, and the one at 8 has
    // neither.
    const bool isWaiting = IsGiftWaiting() && gift.Level == level;
    if (isWaiting) _giftReadyToGet = &box;
    box.Child("done")->SetActive(level >= gift.Level && !isWaiting);
    box.SetActive(true);
}

// The first that has its turn when the menu comes to the front.
void ChapterRewardsUI::ShowRewardWindow(const AfterSceneLoadedEvent& event) {
    // IsBusy covers the filling and the frame after the chest, the window check the time in
    // between. Without them a repeated event could start a second Fill and a second chest.
    if (event.AfterLoadedOrder != AfterLoadStep::ChapterGift || IsBusy() || UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow)) return;
    const bool withGift = IsGiftWaiting();
    MenuUIController::Instance()->BlockInterface(withGift);
    _isBarFilled = true;
    // With a gift the exchange isn't reached, so the flag stays set until GoOnAfterChest clears
    // it. Without one it is cleared here, and the next event doesn't fill the bar again.
    if (withGift || std::exchange(_isLevelJustCompleted, false)) _giving = StartRoutine(Fill(withGift));
}

Routine ChapterRewardsUI::Fill(bool withGift) {
    // With a gift this waits until the chest has been closed.
    if (!withGift) EventsController::Fire(ButtonShouldAnimate{});
    const float share = ShareOf(_actualGameProgressStats.LevelInChapter);
    effectForBar->SetActive(true);
    Tween::Fill(progressBarFiller, share, FillTime).With(Ease::Linear).Play();
    Tween::MoveAnchoredX(effectForBar->Rect(), (share - 1) * progressBarFiller->Object().Rect()->Width(), FillTime).With(Ease::Linear).Play();
    // As long as both tweens, so the box opens only when the bar has arrived.
    co_await RealSeconds(FillTime);

    // Without a matching box, or a clip on it, the chest opens at once.
    if (ClipPlayer* opening = withGift && _giftReadyToGet ? _giftReadyToGet->GetComponent<ClipPlayer>() : nullptr) {
        opening->Play();
        co_await RealSeconds(opening->Length());
    }
    if (withGift) OpenChest();
}

void ChapterRewardsUI::OpenChest() {
    UIManager::Show<BoxUnlockWindow>([](BoxUnlockWindow& chest) { chest.Show(); });
}

void ChapterRewardsUI::OnWindowHide(const WindowHideEvent& event) {
    const bool isChest = event.windowState->Type() == WindowsEnum::BoxUnlockWindow;
    // Hears of every window that hides; only the chest counts, and only for the bar of the current
    // session.
    if (isChest && IsShownNow()) _giving = StartRoutine(GoOnAfterChest());
}

Routine ChapterRewardsUI::GoOnAfterChest() {
    co_await NextFrame();  // the window is gone by then
    _isLevelJustCompleted = false;
    // Lifts the block that OnGameClear or ShowRewardWindow set for the gift.
    MenuUIController::Instance()->BlockInterface(false);
    EventsController::Fire(ButtonShouldAnimate{});
    Setup();  // may hide it, and end this
}
