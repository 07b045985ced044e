/*
 * Sends the inspector out on request of a tree. The StartInspection task finds him and the service
 * by their tutorial names; Inspect then stores the service in his "Logic" tree, shows his figure
 * and wakes that tree with "run". The start of a game hides the figure again.
 */
#include "gameplay/staff/inspector.h"

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "gameplay/tasks/station_call.h"

REGISTER(Inspector);

// The variable is set before the event goes out, so whatever "run" sets off finds the service
// already there.
void Inspector::Inspect(SceneObject& service) {
    ApplyService(service);
    ShowSceleton(true);
    RunInspection();
}

void Inspector::ApplyService(SceneObject& service) { LogicBehavior()->Variables().Set("ServicePoint", &service); }
void Inspector::ShowSceleton(bool isShow) { _sceleton->SetActive(isShow); }
void Inspector::RunInspection() { LogicBehavior()->SendEvent("run"); }

void Inspector::OnGameStart(const GameStartEvent& event) {
    StationedPerson::OnGameStart(event);
    ShowSceleton(false);
}

namespace {

// Sends the inspector to a service. Both are known to the scene's tutorials.
class StartInspection : public TreeTask {
public:
    std::string inspectorServiceName = "inspectorService", inspectorName = "inspector";

protected:
    TaskStatus OnUpdate() override {
        SceneObject* person = TutorialObject(inspectorName);
        SceneObject* service = TutorialObject(inspectorServiceName);
        Inspector* inspector = person ? person->GetComponent<Inspector>() : nullptr;
        if (!inspector || !service) return TaskStatus::Failure;
        inspector->Inspect(*service);
        return TaskStatus::Success;
    }

    DESCRIBE(StartInspection, (TreeTask), (inspectorServiceName, inspectorName))
};

REGISTER(StartInspection);

}  // namespace
