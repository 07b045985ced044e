#pragma once

#include "engine/core/component.h"

class Animator;
class BehaviorTree;
class BoxCollider2D;
class GameArea;

// How a character walks: how fast, which way it looks, and the tree "Movement" that runs a walk.
class MovementController : public Component {
public:
    float Speed = 4;  // world units per second, at most
    bool isStopped = false;      // must stand still
    bool isFlipBlocked = false;  // keeps looking the way it does
    float velocity = 0;          // along the path; kept from one walk to the next
    Ref<BehaviorTree> behaviorTree;
    Ref<Animator> characterAnimator;
    Ref<Animator> partnerAnimator;  // of a second figure that walks along
    float DefaultSpeed = 0;

    void SetSpeed(float speed) { Speed = speed; }
    float GetSpeed() const { return Speed; }
    float CurrentSpeed() const { return currentSpeed; }
    void SetCurrentSpeed(float speed);  // what the animators show

    void Face(bool left);
    bool IsFacingLeft() const;

    // Where to walk for a target, and the floor that it lies on. Rooms and floors give a random place in them.
    struct Destination {
        SceneObject* place = nullptr;
        GameArea* area = nullptr;
    };
    Destination SetDestination(SceneObject& target);
    SceneObject* SetRandomDestination(BoxCollider2D& box);

protected:
    void Wake() override;
    void Destroyed() override;

private:
    float currentSpeed = 0;
    float scaleLeft = -1;  // the horizontal scale while it looks to the left
    Ref<SceneObject> targetMarker;

    DESCRIBE(MovementController, (Component), (Speed, isFlipBlocked, SetSpeed, GetSpeed, Face, IsFacingLeft))
};
