#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/walking/nav_mesh.h"

// Finds a character's ways over the floor. It moves nobody: that is up to whoever asks for the path.
// Switched off, it finds none.
class NavAgent : public Component {
public:
    std::vector<std::string> areas;  // the floors that it may enter; all if there is none

    AreaMask Mask() const;
    // The nearest place on its floor; this one if there is none near.
    Vec2 OnFloor(Vec2 place);

    // Where the next path begins: on the floor, as near as can be.
    void Warp(Vec2 position);
    Vec2 Position() const { return position; }

    // The path is there at once.
    void SetDestination(Vec2 target);
    bool HasPath() const { return hasPath; }
    const std::vector<Vec2>& Path() const { return path; }  // corners; less than two: already there
    void ResetPath();

private:
    Vec2 position;
    std::vector<Vec2> path;
    bool hasPath = false;
    FloorPolygon below = 0;  // where it was last on the floor

    DESCRIBE(NavAgent, (Component), (areas))
};
