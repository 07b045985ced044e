#pragma once

#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/motion/tween.h"
#include "framework/core/singleton.h"
#include "ui/tutorial/portrait.h"

class Animator;
class Button;
class CanvasGroup;
class FadeController;
class ObjectPool;
class RectTransform;
class SpeechBubble;
class TutorCharacter;
class TutorFinger;
class TutorMaskObject;

// One step of a tutorial, as it is shown.
struct TutorialStepSetup {
    std::vector<Ref<SceneObject>> targets;
    std::string text;  // as it is read
    int words = 0, chars = 0;  // of a line; 0: as many as usual
    std::string dialogId;
    float YOverride = 0;
    Portrait portrait = Portrait::Wendy;
    CharacterEmotion emotion = CharacterEmotion::Normal;
    Vec2 circleSize{400, 400};
    bool pauseGame = true;
    bool flipPortrait = false;
    bool IsInteractiveTargets = true;  // fingers pass taps on
    bool forceHideByAny = false;       // and a tap beside them leads on as well
    bool isStoryLine = false;
    bool useConfirmButton = false;
};

// The layer on which tutorials speak and point, over everything else in a hotel, its menu and its levels. It shows one
// step at a time and is gone between them. A step ends by a tap: on a finger, which passes it on to what it points at as
// if the player had tapped that; or anywhere, if the step only says something.
class TutorialWindow : public Singleton<TutorialWindow> {
public:
    static bool IsActive();
    static void CloseWindow();
    static const TutorCharacter* Speaker();  // none while nobody is seen
    static SceneObject* PinOf(SceneObject& target);  // where a finger points, for something in the hotel

    void Play(const TutorialStepSetup& setup);
    void Unpause();  // ends the step
    void OnTargetClicked(SceneObject* target, bool withFinger);
    bool IsShown() const;      // with a finger that takes taps
    bool HasLostTarget() const { return _hasLostTarget; }  // the last step pointed at something that went away

    void Lock(bool lockEnabled);  // called by scenes and trees, as the next one
    void StartRecordingReadingSpeed();

protected:
    void Wake() override;
    void Update() override;
    void Disabled() override;
    void Clicked(const PointerEvent& event) override;

private:
    void ShowTargets(const TutorialStepSetup& setup);
    void PrepareTarget(SceneObject& target, const TutorialStepSetup& setup);
    void ShowStory();
    void ShowSpeaker(const TutorialStepSetup& setup);
    void MakeBubbleStepAside(bool hasHands);
    void PlaceSpeaker(bool flipped);
    void FadeIn();
    void OnShown();
    void OnHidden();
    void Clear();
    void OnConfirmPressed() { Unpause(); }
    void OnContinueClicked() { Unpause(); }
    void OnSkipApplied();
    void StopRecordingReadingSpeed();
    std::vector<TutorFinger*> Fingers() const;

    Ref<ObjectPool> fingersPool, maskObjectsPool;
    Ref<SpeechBubble> speechBubble;
    Ref<RectTransform> characterImageTransform;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Button> tapToContinueButton, skipStoryButton, confirmButton;
    Ref<SceneObject> tapToContinueGroup;
    Ref<FadeController> fadeController;
    Ref<Animator> lockAnimator;
    std::vector<Ref<TutorCharacter>> characters;

    Ref<TutorCharacter> _currentCharacter;
    Ref<TutorMaskObject> _storyHole;  // stays from line to line
    Tween _fade;
    bool reactToTap = false;
    bool _isEnding = false;
    bool _isGamePaused = false;  // by this step
    bool _hasLostTarget = false;
    std::vector<Ref<SceneObject>> _targets;

    // How long the player reads a story.
    std::string _currentDialogId;
    float _recordedReadingSpeedMS = 0;
    int _targetedReadingTimeForCurrentMS = 0;
    bool _isRecordingTime = false, _isCurrentDialogStoryline = false;

    DESCRIBE(TutorialWindow, (Component), (fingersPool, maskObjectsPool, speechBubble, characterImageTransform, _canvasGroup, tapToContinueButton, skipStoryButton,
                                           confirmButton, tapToContinueGroup, fadeController, lockAnimator, characters, Lock, StartRecordingReadingSpeed))
};
