/*
 * Measures the walking path to each position and keeps the shortest, so a point behind a wall
 * loses to one that is farther off but quicker to reach.
 */
#include "gameplay/movement/distance_for_employee.h"

#include <limits>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/walking/nav_mesh.h"
#include "gameplay/movement/path.h"

REGISTER(DistanceForEmployee);

SceneObject* DistanceForEmployee::GetClosestPointTo(const SceneObject& from) const {
    SceneObject* closest = nullptr;
    float shortest = std::numeric_limits<float>::infinity();
    for (const Ref<SceneObject>& point : positions) {
        const float length = PathLength(NavMesh::FindPath(from.Position(), point->Position()));
        // A tie keeps the earlier point: lengths of 5, 3 and 3 give the second.
        if (length >= shortest) continue;
        shortest = length;
        closest = point;
    }
    return closest;
}
