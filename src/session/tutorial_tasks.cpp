// What the trees of tutorials do besides their steps.

#include "engine/trees/register.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "session/game_session_controller.h"

namespace {

// The player has been through it. TutorEventCheck asks.
class TutorEvent : public TreeTask {
public:
    std::string EventName;

protected:
    void OnStart() override { ProgressNode::CompleteTutorialEvent(EventName); }

    DESCRIBE(TutorEvent, (TreeTask), (EventName))
};

class TutorInProgressState : public TreeTask {
public:
    bool tutorInProgress = false;

protected:
    void OnStart() override {
        if (MenuUIController* menu = MenuUIController::Instance()) menu->SetTutorialState(tutorInProgress);
    }

    DESCRIBE(TutorInProgressState, (TreeTask), (tutorInProgress))
};

// The tutorial part of a level is over, and with it this tree.
class EndTutorBehavior : public TreeTask {
protected:
    void OnStart() override {
        AnalyticsManager::DialogComplete();
        GameSessionController::Instance()->OverrideLevelDirectorFromTutor();
    }

    DESCRIBE(EndTutorBehavior, (TreeTask), ())
};

REGISTER(TutorEvent);
REGISTER(TutorInProgressState);
REGISTER(EndTutorBehavior);

}  // namespace
