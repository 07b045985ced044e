#include "engine/walking/nav_agent.h"

#include "engine/core/register.h"

REGISTER(NavAgent);

AreaMask NavAgent::Mask() const {
    AreaMask mask = areas.empty() ? AllAreas : 0;
    for (const std::string& area : areas) mask |= NavMesh::MaskOf(area);
    return mask;
}

void NavAgent::Warp(Vec2 newPosition) {
    constexpr float Reach = 2;
    position = NavMesh::Project(newPosition, Reach, Mask()).value_or(newPosition);
}

void NavAgent::SetDestination(Vec2 target) {
    if (!IsActiveAndEnabled()) return;
    path = NavMesh::FindPath(position, target, Mask());
    hasPath = true;
}

void NavAgent::ResetPath() {
    path.clear();
    hasPath = false;
}
