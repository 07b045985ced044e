#pragma once

#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/trees/tree_task.h"
#include "ui/tutorial/portrait.h"

// Shows one step of a tutorial, and lasts until the player has been through it. While a chapter's gift waits to be
// taken, so does the step. Fails if what it points at isn't there, or goes away under the finger.
class TutorialStep : public TreeTask {
public:
    std::vector<std::string> targets;      // names of what to point at
    bool IsInteractiveTargets = true;      // fingers pass taps on
    bool HideWindowsOnStepStart = false;
    bool HideByAnyTap = false;             // a tap beside the fingers leads on as well
    bool IsStoryLine = false;              // can be skipped with all that follows
    bool UseConfirmButton = false;
    std::string text;                      // its term; {0} in it is the player's name
    Vec2 circleSize;                       // of each finger; 0: as usual
    Portrait portrait = Portrait::Wendy;
    CharacterEmotion emotion = CharacterEmotion::Normal;
    bool flipPortrait = false;
    int SpeechBubbleMaxWords = 0, SpeechBubbleMaxChars = 0;  // of a line; 0: as usual
    float SpeechBubbleYPositionOverride = 0;                 // 0: where it usually is
    bool withScreenFader = true;           // always so
    bool pauseGame = true;
    int tutorEvent = -1;                   // its number in reports; below 0 nothing is reported

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

private:
    void StartTutor();
    void OnTutorActionComplete();
    std::string GetTutorEventString(bool withDialog) const;

    TaskStatus _result = TaskStatus::Running;
    bool _tutorWaitingReward = false;

    DESCRIBE(TutorialStep, (TreeTask), (targets, IsInteractiveTargets, HideWindowsOnStepStart, HideByAnyTap, IsStoryLine, UseConfirmButton, text, circleSize, portrait, emotion,
                                        flipPortrait, SpeechBubbleMaxWords, SpeechBubbleMaxChars, SpeechBubbleYPositionOverride, withScreenFader, pauseGame, tutorEvent))
};
