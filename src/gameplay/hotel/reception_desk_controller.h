#pragma once

#include <vector>

#include "gameplay/operation/playable_entity.h"

// The reception desk: one station for the staff, made of parts that the player taps one by one. All parts that were
// tapped are worked on at the same time, and the desk is busy until the last one is done.
class ReceptionDeskController : public PlayableEntity {
public:
    void EnqueueSubTask(PlayableEntity* subTask);  // a part was tapped
    void MoveTo(SceneObject* target);              // sends whoever works at the desk

    bool OnStart(Employee& employee) override;
    TaskStatus OnUpdate(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void OnGameStart(const GameStartEvent& event) override;

private:
    void StartPart(PlayableEntity& part, Employee& employee);

    std::vector<Ref<PlayableEntity>> subTasks;  // tapped, or being worked on
    bool isOperated = false;
    Ref<Employee> _employee;

    DESCRIBE(ReceptionDeskController, (PlayableEntity), (MoveTo))
};
