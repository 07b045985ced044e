/*
 * Turns a character to the left or right, passes its speed to the animators and works out where a
 * walk should end. Wake finds the tree "Movement" and notes the scale that Face and IsFacingLeft
 * depend on. SetDestination turns a target into a place and a floor. For rooms and floors with
 * rooms that place is the shared targetMarker, which SetRandomDestination moves about.
 */
#include "gameplay/movement/movement_controller.h"

#include <cmath>

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/collider.h"
#include "framework/util/collection_utils.h"
#include "gameplay/characters/behaviorable_entity.h"
#include "gameplay/movement/game_area.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/movement/room_marker.h"

REGISTER(MovementController);

void MovementController::Wake() {
    behaviorTree = BehaviorTree::Find(Object(), "Movement");
    if (behaviorTree) behaviorTree->Variables().Set("Self", &Object());
    if (!characterAnimator) characterAnimator = Object().GetComponentInChildren<Animator>(true);
    // The figure must look to the right when it wakes: a scale of 1.5 makes scaleLeft -1.5, and
    // Face then switches between the two.
    scaleLeft = -Object().LocalScale().x;
    DefaultSpeed = Speed;
}

void MovementController::Destroyed() {
    if (targetMarker) targetMarker->Destroy();
}

void MovementController::SetCurrentSpeed(float speed) {
    currentSpeed = speed;
    for (const Ref<Animator>& figure : {characterAnimator, partnerAnimator})
        if (figure) figure->SetFloat("Speed", speed);
}

void MovementController::Face(bool left) {
    if (isFlipBlocked) return;
    Object().SetLocalScale({left ? scaleLeft : -scaleLeft, Object().LocalScale().y});
    // What hangs at the character stays on the side that it looks to.
    const BehaviorableEntity* character = GetComponent<BehaviorableEntity>();
    if (!character || !character->transformAttacher) return;
    const Vec2 place = character->transformAttacher->LocalPosition();
    // Taking the absolute value first means that facing the same way twice doesn't swap the side:
    // 0.3 and -0.3 both become -0.3 on the left.
    character->transformAttacher->SetLocalPosition({left ? -std::fabs(place.x) : std::fabs(place.x), place.y});
}

bool MovementController::IsFacingLeft() const {
    return Object().LocalScale().x == scaleLeft;
}

SceneObject* MovementController::SetRandomDestination(BoxCollider2D& box) {
    // One marker serves all random walks of this character, so a new destination moves the former
    // one. It hangs below the room and not below the character, which is why Destroyed has to
    // remove it.
    if (!targetMarker) targetMarker = &SceneObject::Create(Name() + "_marker");
    targetMarker->SetParent(&box.Object());
    const Box bounds = box.Bounds();
    targetMarker->SetPosition({Random::Range(bounds.x, bounds.Right()), Random::Range(bounds.y, bounds.Top())});
    return targetMarker;
}

// The order decides for objects with several of these components: a path point goes before a room,
// and a room before a floor.
MovementController::Destination MovementController::SetDestination(SceneObject& target) {
    if (const PathPoint* point = target.GetComponent<PathPoint>()) return {&target, point->gameArea};
    if (const RoomMarker* room = target.GetComponent<RoomMarker>()) return {SetRandomDestination(*room->Bounds()), room->gameArea};
    if (GameArea* area = target.GetComponent<GameArea>()) {
        std::vector<RoomMarker*> rooms = target.GetComponentsInChildren<RoomMarker>();
        if (rooms.empty()) return {&target, area};
        return {SetRandomDestination(*CollectionUtils::GetRandomElement(rooms)->Bounds()), area};
    }
    GameArea* above = target.GetComponentInParents<GameArea>();
    // A floor above the target in the hierarchy wins; only without one is the floor looked up by
    // place.
    return {&target, above ? above : GameArea::FindArea(target)};
}
