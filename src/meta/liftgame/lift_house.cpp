/*
 * Moves the lift between the floors and keeps the wheel, its runner and the sound in step with the
 * ride. MoveToFloor builds a tween that the caller has to play; SetOff runs as it starts and
 * Arrive as it completes. Until Arrive runs, CurrentFloor still names the floor that was left, so
 * read it after the ride has ended.
 */
#include "meta/liftgame/lift_house.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/util/collection_utils.h"
#include "profile/skins_node.h"

REGISTER(RoomPoint);
REGISTER(Floor);
REGISTER(GuestSlot);
REGISTER(LiftMiniGameElevator);
REGISTER(LiftButton);

namespace {
constexpr float WheelTurnTime = 1.2f;  // seconds for a full turn
}

// Drawn anew at each call, so keep the result for as long as one guest walks to that room. The
// floor needs at least one room point.
const RoomPoint& Floor::GetRoomPoint() const { return *CollectionUtils::GetRandomElement(roomPoints); }

void LiftMiniGameElevator::Start() { ruzideSkeletonGraphic->SetSkin(SkinsNode::GetCurrentSkin("Veruvo")); }

// It is silent while the game is paused.
void LiftMiniGameElevator::Update() {
    if (_turning.IsRunning() && Clock::Scale() > 0) SoundFXController::StartLoop(SoundType::LiftMove, this);
    else SoundFXController::StopLoop(this);
}

void LiftMiniGameElevator::Disabled() { SoundFXController::StopLoop(this); }

Tween LiftMiniGameElevator::MoveToFloor(int floorNumber, float secondsPerFloor) {
    const auto target = std::ranges::find(hotelFloors, floorNumber, [](const Ref<Floor>& floor) { return floor->floorNumber; });
    if (target == hotelFloors.end()) throw std::logic_error("Unexisting floor: " + std::to_string(floorNumber));
    // Height and duration are fixed at this call, not when the tween is played, so call it while
    // the lift rests. From floor 3 to floor 0 at 1 second per floor the ride takes abs(0 - 3) * 1
    // = 3 seconds.
    const float storeys = static_cast<float>(std::abs(floorNumber - _currentFloor->floorNumber));
    const float height = (*target)->Object().LocalPosition().y - _currentFloor->Object().LocalPosition().y;
    RectTransform& cabin = *Object().Rect();
    return Tween::MoveAnchored(&cabin, cabin.AnchoredPosition() + Vec2{0, height}, storeys * secondsPerFloor)
        .OnStart(Bind<&LiftMiniGameElevator::SetOff>(this))
        .OnComplete(Bind<&LiftMiniGameElevator::Arrive>(this, *target));
}

void LiftMiniGameElevator::SetOff() {
    wheelRunner->Play(0, "Walk", true);
    _turning = Tween::Rotate(wheel, 360, WheelTurnTime).With(Ease::Linear).InGameTime().Endless().Play();
}

void LiftMiniGameElevator::Arrive(Ref<Floor> floor) {
    _currentFloor = floor;
    SoundFXController::Play(SoundType::LiftArrive);
    wheelRunner->Play(0, "Idle", true);
    // The wheel's tween is endless, so it turns until it is killed here.
    _turning.Kill();
}

void LiftButton::Wake() { buttonText->SetText(std::to_string(targetFloor)); }

void LiftButton::SetButtonPressed(bool isPressed) { GetComponent<Image>()->sprite = isPressed ? pressedSprite : defaultSprite; }
