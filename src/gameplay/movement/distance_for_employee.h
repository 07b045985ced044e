#pragma once

#include <vector>

#include "engine/core/component.h"

// On something that can be reached from several sides.
class DistanceForEmployee : public Component {
public:
    std::vector<Ref<SceneObject>> positions;

    // The one with the shortest way from there; the first one if several are as near. None only without positions.
    SceneObject* GetClosestPointTo(const SceneObject& from) const;

    DESCRIBE(DistanceForEmployee, (Component), (positions))
};
