#pragma once

#include <list>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "shared/hotel_position.h"

class Employee;
class PlayableEntity;
enum class TaskStatus;

// The stations that wait for one role of the staff, in the order in which they were tapped. Numbers float over them.
class EmployeeTasks : public Component {
public:
    HotelPosition Employee = HotelPosition::Pellarin;
    int tasksLimit = 4;  // queued or walked to, without silent ones
    Ref<SceneObject> taskMarker;

    // One of the staff begins to operate a station.
    Callbacks<PlayableEntity&, ::Employee&, TaskStatus> OnTaskEnded;

    static EmployeeTasks* GetInstance(HotelPosition role);
    static void ClearAll();

    bool PutInQueue(PlayableEntity& station);  // false: there is no more room
    PlayableEntity* PopNextTask();             // there must be one
    // Takes all copies of a station out. replaceActive: whoever walks to it finds a station there that always fails.
    bool AbortTask(PlayableEntity& station, bool replaceActive);
    void Clear();

    bool NoAnyTasks() const { return queue.empty(); }
    int TasksAmount() const { return static_cast<int>(queue.size()); }
    PlayableEntity* ActiveTask() const;
    const std::list<Ref<PlayableEntity>>& Waiting() const { return queue; }

protected:
    void Wake() override;
    void Destroyed() override;

private:
    void OnTaskEnd(PlayableEntity& station, ::Employee& employee, TaskStatus status);
    bool HasRoom() const;
    void ReplaceActiveTask(PlayableEntity& station);
    static void PlaceMarker(SceneObject& marker, SceneObject& target);
    void UpdateMarkers(const PlayableEntity* justQueued = nullptr);

    std::list<Ref<PlayableEntity>> queue;
    Ref<PlayableEntity> activeTask;  // taken, but not yet begun
    std::vector<Ref<SceneObject>> markers;

    DESCRIBE(EmployeeTasks, (Component), (Employee, tasksLimit, taskMarker))
};
