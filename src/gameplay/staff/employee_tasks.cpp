#include "gameplay/staff/employee_tasks.h"

#include <algorithm>
#include <map>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/core/log.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/failed_playable_entity.h"
#include "profile/progress_node.h"
#include "stations/playable_entity.h"
#include "ui/tutorial/assistance_controller.h"
#include "ui/hud/graphic_tag.h"

REGISTER(EmployeeTasks);

namespace {
std::map<HotelPosition, Ref<EmployeeTasks>>& Instances() {
    static std::map<HotelPosition, Ref<EmployeeTasks>> instances;
    return instances;
}
[[maybe_unused]] const bool resets = Frame::OnReset([] { Instances().clear(); });
}  // namespace

EmployeeTasks* EmployeeTasks::GetInstance(HotelPosition role) {
    return Instances()[role];
}

void EmployeeTasks::ClearAll() {
    const auto all = Instances();
    for (const auto& [role, tasks] : all)
        if (tasks) tasks->Clear();
}

void EmployeeTasks::Wake() {
    if (GetInstance(Employee)) Log::Warning(this, "Only one " + GetType().name + " for every sevant role should exist in a scene");
    Instances()[Employee] = this;
    OnTaskEnded.Add(Bind<&EmployeeTasks::OnTaskEnd>(this));
    if (!taskMarker) return;
    AssistanceController* assistance = AssistanceController::Instance();
    for (int i = 0; i <= tasksLimit; i++) {
        SceneObject& marker = Instantiate(*taskMarker, assistance ? &assistance->Object() : nullptr);
        marker.SetActive(false);
        markers.push_back(&marker);
    }
    taskMarker->SetActive(false);
}

void EmployeeTasks::Destroyed() {
    for (const Ref<PlayableEntity>& station : queue)
        if (station) station->inProcess = false;
    if (Instances()[Employee] == this) Instances().erase(Employee);
}

PlayableEntity* EmployeeTasks::ActiveTask() const {
    return activeTask;
}

// Those that wait and the one walked to count; silent ones don't.
bool EmployeeTasks::HasRoom() const {
    const auto isLoud = [](const Ref<PlayableEntity>& station) { return station && !station->IsSilentEntity; };
    return std::count_if(queue.begin(), queue.end(), isLoud) + isLoud(activeTask) < tasksLimit;
}

bool EmployeeTasks::PutInQueue(PlayableEntity& station) {
    if (!HasRoom()) {
        SoundFXController::Play(SoundType::AbortTap);
        for (const Ref<SceneObject>& marker : markers)
            if (ClipPlayer* clips = marker->GetComponent<ClipPlayer>(); clips && !clips->IsPlaying()) clips->Play("Jiggle");
        return false;
    }
    queue.push_back(&station);
    EventsController::Fire(TaskEnqueued{station.employeeOperator});
    UpdateMarkers(&station);
    return true;
}

PlayableEntity* EmployeeTasks::PopNextTask() {
    activeTask = queue.front();
    queue.pop_front();
    return activeTask;
}

void EmployeeTasks::OnTaskEnd(PlayableEntity& station, ::Employee&, TaskStatus) {
    if (activeTask == &station) activeTask = nullptr;
    UpdateMarkers();
}

bool EmployeeTasks::AbortTask(PlayableEntity& station, bool replaceActive) {
    const bool wasQueued = queue.remove(&station) > 0;
    const bool replaces = replaceActive && activeTask == &station;
    if (replaces) ReplaceActiveTask(station);
    if (!wasQueued && !replaces) return false;
    UpdateMarkers();
    return true;
}

void EmployeeTasks::ReplaceActiveTask(PlayableEntity& station) {
    SceneObject& dummy = SceneObject::Create("taskDummy");
    dummy.SetPosition(station.Object().Position());
    PlayableEntity& replacement = dummy.AddComponent<FailedPlayableEntity>();
    replacement.employeeOperator = Employee;
    if (station.targetMark) {
        SceneObject& mark = SceneObject::Create("markerTransform", &dummy);
        mark.SetPosition(station.targetMark->Position());
        replacement.targetMark = &mark;
    }
    activeTask = &replacement;
    for (::Employee* employee : Scenes::FindAllInScene<::Employee>()) {
        if (employee->CurrentTask != &station) continue;
        employee->CurrentTask = &replacement;
        if (BehaviorTree* logic = employee->LogicBehavior()) logic->Variables().Set("NextActionObject", &dummy);
        BehaviorTree* movement = employee->movementController ? employee->movementController->behaviorTree.Get() : nullptr;
        if (movement && movement->Variables().Get<Ref<SceneObject>>("DestinationTransform") == &station.Object())
            movement->Variables().Set("DestinationTransform", &dummy);
    }
}

void EmployeeTasks::Clear() {
    for (const Ref<PlayableEntity>& station : std::exchange(queue, {}))
        if (station) station->inProcess = false;
    if (PlayableEntity* walkedTo = std::exchange(activeTask, nullptr)) walkedTo->inProcess = false;
    UpdateMarkers();
}

// Each station that waits shows its place in the order; one that was tapped twice shows both, such as "1+4".
void EmployeeTasks::UpdateMarkers(const PlayableEntity* justQueued) {
    // In the first hotel the hostess has but one thing to do.
    if (Employee == HotelPosition::Hostess && ProgressNode::CurrentSelectedLocation() == HotelName::WestRoad) return;

    std::vector<const PlayableEntity*> shown;
    int place = 0;
    const auto show = [&](const PlayableEntity* station) {
        if (!station || station->IsSilentEntity) return;
        const std::string number = std::to_string(++place);
        const auto before = std::find(shown.begin(), shown.end(), station);
        const auto index = static_cast<std::size_t>(before - shown.begin());
        if (index >= markers.size()) return;
        SceneObject& marker = *markers[index];
        Text* text = marker.GetComponentInChildren<Text>(true);
        if (before != shown.end()) {
            if (text) text->SetText(text->GetText() + "+" + number);
            return;
        }
        shown.push_back(station);
        marker.SetActive(true);
        PlaceMarker(marker, station->targetMark ? *station->targetMark : station->Object());
        if (text) text->SetText(number);
        if (station == justQueued)
            if (ClipPlayer* clips = marker.GetComponent<ClipPlayer>()) clips->Play("UpDownAnim");
    };
    show(activeTask);
    for (const Ref<PlayableEntity>& station : queue) show(station);
    for (std::size_t i = shown.size(); i < markers.size(); i++) {
        markers[i]->SetActive(false);
        markers[i]->SetLocalRotation(0);
    }
}

void EmployeeTasks::PlaceMarker(SceneObject& marker, SceneObject& target) {
    if (GraphicTag* tag = marker.GetComponent<GraphicTag>()) {
        tag->positionGrabbed = &target;
        tag->AdjustUIPosition();
    } else {
        marker.SetPosition(GraphicTag::PlaceOver(target.Position()));
    }
}
