/*
 * Queues the stations of one staff role and shows their turns with numbered markers. PutInQueue
 * appends a station, PopNextTask makes the first one the activeTask, and OnTaskEnd clears it when
 * that station is done. AbortTask takes a station out of the queue or swaps the active one for a
 * dummy. The object for a role is found through a static map, which Wake fills and Destroyed
 * clears. Markers are worked out afresh from activeTask and queue, so both have to be up to date
 * before UpdateMarkers runs.
 */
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
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/presentation/graphic_tag.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/failed_playable_entity.h"

REGISTER(EmployeeTasks);

namespace {

// Built at first use, so it doesn't matter which static initialiser or object asks for it first.
std::map<HotelPosition, Ref<EmployeeTasks>>& Instances() {
    static std::map<HotelPosition, Ref<EmployeeTasks>> instances;
    return instances;
}
[[maybe_unused]] const bool resets = Frame::OnReset([] { Instances().clear(); });

// When a station's turn comes, counted from the one walked to: "2", or "1+4" for one that was tapped twice.
struct Turn {
    const PlayableEntity* station;
    std::string numbers;
};

// Walking to A with B, A and C waiting gives A "1+3", B "2" and C "4". Silent stations get no turn
// and use up no number. The result is in the order of each station's first turn.
std::vector<Turn> TurnsOf(const PlayableEntity* walkedTo, const std::list<Ref<PlayableEntity>>& waiting) {
    std::vector<Turn> turns;
    int number = 0;
    const auto add = [&](const PlayableEntity* station) {
        if (!station || station->IsSilentEntity) return;
        const auto earlier = std::ranges::find(turns, station, &Turn::station);
        if (earlier == turns.end()) turns.push_back({station, std::to_string(++number)});
        else earlier->numbers += "+" + std::to_string(++number);
    };
    add(walkedTo);
    for (const Ref<PlayableEntity>& station : waiting) add(station);
    return turns;
}

}  // namespace

EmployeeTasks* EmployeeTasks::GetInstance(HotelPosition role) {
    // Asking for an unknown role adds an empty entry to the map, so callers have to expect null.
    return Instances()[role];
}

void EmployeeTasks::ClearAll() {
    // A copy, so that a lookup which adds an entry while the tasks are being cleared can't disturb
    // the loop.
    const auto all = Instances();
    for (const auto& [role, tasks] : all)
        if (tasks) tasks->Clear();
}

void EmployeeTasks::Wake() {
    if (GetInstance(Employee)) Log::Warning(this, "Only one " + GetType().name + " for every sevant role should exist in a scene");
    // The last one to wake takes over the role, even after the warning.
    Instances()[Employee] = this;
    OnTaskEnded.Add(Bind<&EmployeeTasks::OnTaskEnd>(this));
    if (!taskMarker) return;
    AssistanceController* assistance = AssistanceController::Instance();
    // Makes one more than the limit: four markers for a tasksLimit of 3. All start hidden, and the
    // template is hidden after the last copy is made.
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
    // Gives up the role only if it still holds it; another that has taken it over meanwhile stays.
    if (Instances()[Employee] == this) Instances().erase(Employee);
}

PlayableEntity* EmployeeTasks::ActiveTask() const {
    return activeTask;
}

// Those that wait and the one walked to count; silent ones don't.
bool EmployeeTasks::HasRoom() const {
    const auto isLoud = [](const Ref<PlayableEntity>& station) { return station && !station->IsSilentEntity; };
    // With a tasksLimit of 3, two loud stations waiting and a loud one active make 2 + 1 = 3, so
    // there is no room.
    return std::count_if(queue.begin(), queue.end(), isLoud) + isLoud(activeTask) < tasksLimit;
}

bool EmployeeTasks::PutInQueue(PlayableEntity& station) {
    if (!HasRoom()) {
        SoundFXController::Play(SoundType::AbortTap);
        // Markers in the middle of a clip are passed over, so tapping again and again doesn't
        // restart it.
        for (const Ref<SceneObject>& marker : markers)
            if (ClipPlayer* clips = marker->GetComponent<ClipPlayer>(); clips && !clips->IsPlaying()) clips->Play("Jiggle");
        return false;
    }
    // Queued before the event fires, because employees who hear it count the waiting stations.
    queue.push_back(&station);
    EventsController::Fire(TaskEnqueued{station.employeeOperator});
    UpdateMarkers(&station);
    return true;
}

// The queue must not be empty. Markers need no refresh: with no active station before, the first
// in the queue had the first turn already and keeps it as the active one.
PlayableEntity* EmployeeTasks::PopNextTask() {
    activeTask = queue.front();
    queue.pop_front();
    return activeTask;
}

void EmployeeTasks::OnTaskEnd(PlayableEntity& station, ::Employee&, TaskStatus) {
    // A station that was replaced in the meantime doesn't match, so its end leaves the replacement
    // active.
    if (activeTask == &station) activeTask = nullptr;
    UpdateMarkers();
}

bool EmployeeTasks::AbortTask(PlayableEntity& station, bool replaceActive) {
    // Takes out every entry of the station, so one that was tapped twice loses both turns.
    const bool wasQueued = queue.remove(&station) > 0;
    // Without replaceActive an active station goes on, and the result is true only if it was
    // waiting as well.
    const bool replaces = replaceActive && activeTask == &station;
    if (replaces) ReplaceActiveTask(station);
    if (!wasQueued && !replaces) return false;
    UpdateMarkers();
    return true;
}

// Lets an employee finish the walk although the station drops out. A dummy at the same position,
// for the same role, takes its place as activeTask, as the employee's CurrentTask and in the
// variables of the trees.
void EmployeeTasks::ReplaceActiveTask(PlayableEntity& station) {
    SceneObject& dummy = SceneObject::Create("taskDummy");
    dummy.SetPosition(station.Object().Position());
    PlayableEntity& replacement = dummy.AddComponent<FailedPlayableEntity>();
    replacement.employeeOperator = Employee;
    if (station.targetMark) {
        // The mark is rebuilt under the dummy, so the marker keeps its place without depending on
        // the station's own mark.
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
        // Only a walk to the station's own object is redirected; any other destination stays.
        if (movement && movement->Variables().Get<Ref<SceneObject>>("DestinationTransform") == &station.Object())
            movement->Variables().Set("DestinationTransform", &dummy);
    }
}

void EmployeeTasks::Clear() {
    // The queue and activeTask are emptied along with the flags, so UpdateMarkers finds no turns
    // and hides every marker.
    for (const Ref<PlayableEntity>& station : std::exchange(queue, {}))
        if (station) station->inProcess = false;
    if (PlayableEntity* walkedTo = std::exchange(activeTask, nullptr)) walkedTo->inProcess = false;
    UpdateMarkers();
}

// Markers belong to places in the turn list, not to stations: when the first turn is over, marker
// 0 moves to the next station. Markers beyond the last turn are hidden and turned back to 0.
void EmployeeTasks::UpdateMarkers(const PlayableEntity* justQueued) {
    const std::vector<Turn> turns = TurnsOf(activeTask, queue);
    for (std::size_t i = 0; i < markers.size(); i++) {
        SceneObject& marker = *markers[i];
        marker.SetActive(i < turns.size());
        if (i >= turns.size()) {
            marker.SetLocalRotation(0);
            continue;
        }
        const PlayableEntity& station = *turns[i].station;
        PlaceMarker(marker, station.targetMark ? *station.targetMark : station.Object());
        if (Text* text = marker.GetComponentInChildren<Text>(true)) text->SetText(turns[i].numbers);
        // Only the marker of the station just added plays its clip. Without an argument justQueued
        // is null and matches no station, so a plain refresh is still.
        ClipPlayer* clips = &station == justQueued ? marker.GetComponent<ClipPlayer>() : nullptr;
        if (clips) clips->Play("UpDownAnim");
    }
}

// A marker with a GraphicTag is given the target itself and adjusts through the tag; one without
// is simply put over the target's present position.
void EmployeeTasks::PlaceMarker(SceneObject& marker, SceneObject& target) {
    if (GraphicTag* tag = marker.GetComponent<GraphicTag>()) {
        tag->positionGrabbed = &target;
        tag->AdjustUIPosition();
    } else {
        marker.SetPosition(GraphicTag::PlaceOver(target.Position()));
    }
}
