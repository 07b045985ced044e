#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// A floor that characters can walk on: one outline with the things that stand on it cut out, in the object's own space.
// Floors that touch each other are connected; they must not overlap.
class WalkableFloor : public Component {
public:
    std::string area;                           // its name, for those who may enter only some
    std::vector<Vec2> floor;                    // in either direction
    std::map<std::string, std::vector<Vec2>> holes;  // by what stands there

protected:
    void Enabled() override;
    void Disabled() override;

    DESCRIBE(WalkableFloor, (Component), (area, floor, holes))
};
