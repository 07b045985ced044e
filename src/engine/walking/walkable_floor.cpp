/*
 * Each floor switched on or off drops the mesh; the next query rebuilds it.
 */
#include "engine/walking/walkable_floor.h"

#include "engine/core/register.h"
#include "engine/walking/nav_mesh.h"

REGISTER(WalkableFloor);

void WalkableFloor::Enabled() { NavMesh::Forget(); }
void WalkableFloor::Disabled() { NavMesh::Forget(); }
