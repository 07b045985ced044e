/*
 * Answers floor and path queries for one character by passing its area mask to NavMesh; each path
 * starts from the position that Warp last stored.
 */
#include "engine/walking/nav_agent.h"

#include "engine/core/register.h"

REGISTER(NavAgent);

AreaMask NavAgent::Mask() const {
    // A name that no floor has adds no bit, so an agent with only such names gets mask 0 and finds
    // no floor.
    AreaMask mask = areas.empty() ? AllAreas : 0;
    for (const std::string& area : areas) mask |= NavMesh::MaskOf(area);
    return mask;
}

Vec2 NavAgent::OnFloor(Vec2 place) {
    constexpr float Reach = 2;
    return NavMesh::Project(place, Reach, Mask(), &below).value_or(place);
}

void NavAgent::Warp(Vec2 newPosition) { position = OnFloor(newPosition); }

void NavAgent::SetDestination(Vec2 target) {
    if (!IsActiveAndEnabled()) return;
    path = NavMesh::FindPath(position, target, Mask());
    hasPath = true;
}

void NavAgent::ResetPath() {
    path.clear();
    hasPath = false;
}
