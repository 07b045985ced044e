/*
 * Turns the fields of a tree task into a TutorialStepSetup, plays it in TutorialWindow and waits
 * for TutorActionComplete. OnStart begins at once or, during reward time, leaves it to OnUpdate.
 * From then on _result carries the outcome: StartTutor sets it if no target is found,
 * OnTutorActionComplete when the window is done, and OnUpdate hands it to the tree.
 */
#include "ui/tutorial/tutorial_step.h"

#include "engine/core/text.h"
#include "engine/trees/register.h"
#include "engine/ui/localization.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "profile/analytics_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(TutorialStep);

namespace {

constexpr Vec2 UsualCircle{400, 400};

// A name may hold anything, also what texts take for marks.
std::string PlayerName() { return "<color=orange>" + ReplaceAll(SettingsNode::Data().UserName, "<", "‹") + "</color>"; }

}  // namespace

void TutorialStep::OnStart() {
    _result = TaskStatus::Running;
    _tutorWaitingReward = ChapterRewardsNode::IsRewardTime();
    if (!_tutorWaitingReward) StartTutor();
}

TaskStatus TutorialStep::OnUpdate() {
    if (_tutorWaitingReward && !ChapterRewardsNode::IsRewardTime()) {
        _tutorWaitingReward = false;
        StartTutor();
        // StartTutor may have settled _result already; the tree then hears of it at the next
        // update.
        return TaskStatus::Running;
    }
    return _result;
}

void TutorialStep::OnTutorActionComplete() { _result = TutorialWindow::Instance()->HasLostTarget() ? TaskStatus::Failure : TaskStatus::Success; }

void TutorialStep::StartTutor() {
    if (HideWindowsOnStepStart) UIManager::ForceHideAll();
    // Has to come before Play, which fires TutorActionComplete within the call while a story is
    // being skipped.
    EventsController::Subscribe<TutorActionComplete, &TutorialStep::OnTutorActionComplete>(this);
    EventsController::Fire(TutorActionStart{});
    if (circleSize == Vec2{}) circleSize = UsualCircle;
    Log::Info(this, text + " " + std::to_string(targets.size()));

    TutorialStepSetup step{.targets = {}, .text = text.empty() ? "" : Localization::Format(text, PlayerName()), .words = SpeechBubbleMaxWords, .chars = SpeechBubbleMaxChars,
                           .dialogId = GetTutorEventString(true), .YOverride = SpeechBubbleYPositionOverride, .portrait = portrait, .emotion = emotion,
                           .circleSize = circleSize, .pauseGame = pauseGame, .flipPortrait = flipPortrait, .IsInteractiveTargets = IsInteractiveTargets,
                           .forceHideByAny = HideByAnyTap, .isStoryLine = IsStoryLine, .useConfirmButton = UseConfirmButton};
    for (const std::string& name : targets) {
        SceneObject* target = FindTutorialTarget(name);
        // A missing target is logged and left out: with one of three names unknown, the step
        // points at the other two.
        if (target) step.targets.push_back(target);
        else Log::Error(this, "There is nothing named " + name + " to point at");
    }
    // Fails only if names were given and none was found. A step without names is a plain talk and
    // goes on to the window.
    if (step.targets.empty() && !targets.empty()) _result = TaskStatus::Failure;
    else TutorialWindow::Instance()->Play(step);
}

// Each step is reported once per player, however often its tree runs; not one that had nothing to point at.
void TutorialStep::OnEnd() {
    const std::string event = GetTutorEventString(false);
    if (tutorEvent >= 0 && _result != TaskStatus::Failure && !AnalyticsNode::CheckForEvent(event)) AnalyticsManager::SendEventTutorialStepCompleted(event);
    EventsController::Unsubscribe<TutorActionComplete, &TutorialStep::OnTutorActionComplete>(this);
}

std::string TutorialStep::GetTutorEventString(bool withDialog) const {
    // An object "Intro(Clone)" with tutorEvent 3 gives "Intro_3" for reports and "Intro_Dialog_3"
    // for the reading record.
    return ReplaceAll(Object().Name(), "(Clone)", "") + (withDialog ? "_Dialog_" : "_") + std::to_string(tutorEvent);
}
