/*
 * Copies a bone's position and angle onto its object in LateUpdate, unless the object has no
 * children or finds no puppet.
 */
#include "engine/puppets/bone_pin.h"

#include <cmath>
#include <numbers>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/puppets/puppet.h"

REGISTER(BonePin);

void BonePin::LateUpdate() {
    if (Object().Children().empty()) return;
    Puppet* puppet = Object().GetComponentInParents<Puppet>();
    if (!puppet) return;
    const Transform2D place = puppet->PlaceOfBone(bone);
    // Only the direction counts, not its length: (0, 2) gives 90 degrees.
    const Vec2 along = place.ApplyDirection({1, 0});
    Object().SetLocalPosition(place.Position());
    Object().SetLocalRotation(std::atan2(along.y, along.x) * 180 / std::numbers::pi_v<float>);
}
