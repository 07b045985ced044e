#pragma once

#include "engine/core/scene_object.h"
#include "gameplay/operation/countdown.h"
#include "gameplay/operation/perform_timer.h"
#include "shared/emotion.h"
#include "shared/hotel_position.h"

class Employee;
class Pet;
enum class TaskStatus;
struct GameStartEvent;
struct Touch;

// Which taps on a station count. By default those of a level without a tutorial, which passes taps on itself, where
// nothing lies in front and no tree has blocked the station.
struct TapPolicy {
    bool duringTutorial = false;
    bool whileBlocked = false;
    bool throughOthers = false;
};

// A station: what the player taps to get work done. A worker who reaches it runs OnStart, then OnUpdate each frame
// while that returns Running, then OnEnd with the last status.
class PlayableEntity : public Component {
public:
    static bool canProcessMulti;  // a station may stand in a staff queue several times
    static bool canCancel;        // without that: a second tap takes it out again

    bool IsSilentEntity = false;  // has no numbered marker and takes no place in the staff queue
    bool isInteractable = true;
    bool isInstant = false;       // no tap queues it: only trees and other stations do
    bool cantInteractOverObjects = false;
    Ref<SceneObject> requestBubble;  // where a request's bubble hangs, if it hangs at the station
    bool inProcess = false;          // queued for a worker, or being operated
    HotelPosition employeeOperator = HotelPosition::Pellarin;
    bool affectEmployeePosition = true;  // the worker goes to another place afterwards
    Ref<SceneObject> employeePositionAfterTask;
    Emotion employeeOperateEmotion = Emotion::Operating;
    Ref<SceneObject> dynamicTransformPoint;  // where the worker stands to operate it
    Ref<SceneObject> targetMark;             // where the numbered marker hangs
    Ref<SceneObject> tutorialMark;           // where tutorials point, if not there

    void SetForcedBlock(bool isBlocked) { forcedTapBlock = isBlocked; }
    bool IsBlocked() const { return forcedTapBlock; }
    void SetTappable(bool state);  // its colliders are on
    SceneObject* DynamicTransform() const;

    virtual void OnMouseTapBehavior(bool fromBubble);
    virtual void Invoke();  // queues it for its operator

    virtual bool OnStart(Employee&) { return true; }
    virtual bool OnStart(Pet&) { return true; }
    virtual TaskStatus OnUpdate(Employee&);
    virtual TaskStatus OnUpdate(Pet&);
    virtual void OnEnd(Employee&, TaskStatus) { inProcess = false; }
    virtual void OnEnd(Pet&, TaskStatus) { inProcess = false; }
    virtual bool IsInstant() const { return true; }

protected:
    void Wake() override;
    void Update() override;  // finds taps on it
    void Disabled() override;
    virtual void OnGameStart(const GameStartEvent& event);

    virtual TapPolicy GetTapPolicy() const { return {}; }
    virtual void OnTapped() { Invoke(); }

private:
    bool IsHit(const Touch& touch, const TapPolicy& policy) const;

    bool forcedTapBlock = false;
    double cooldownEnd = 0;  // in real seconds

    DESCRIBE(PlayableEntity, (Component),
             (IsSilentEntity, isInteractable, isInstant, cantInteractOverObjects, requestBubble, employeeOperator, affectEmployeePosition,
              employeePositionAfterTask, employeeOperateEmotion, dynamicTransformPoint, targetMark, tutorialMark, Invoke, SetForcedBlock, DynamicTransform))
};

// A station that takes some seconds and shows how far it is.
class PlayableEntityOverTime : public PlayableEntity {
public:
    bool turnOperatorToEntity = false;
    bool forceTurnOperator = false;
    bool turnToRight = false;
    Ref<PerformTimer> performTimer;
    float timeForOperation = 1;  // seconds

    bool OnStart(Employee& employee) override;
    bool OnStart(Pet& pet) override;
    TaskStatus OnUpdate(Employee& employee) override;
    TaskStatus OnUpdate(Pet& pet) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    void OnEnd(Pet& pet, TaskStatus status) override;
    bool IsInstant() const override { return timeForOperation <= 0; }

private:
    TaskStatus Work();
    void Finish();

    Countdown operation;

    DESCRIBE(PlayableEntityOverTime, (PlayableEntity), (turnOperatorToEntity, forceTurnOperator, turnToRight, performTimer, timeForOperation))
};
