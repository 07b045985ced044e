/*
 * Tells in which area an object or a position lies. Areas enter a shared list when enabled and
 * leave it when disabled, and the search by position looks only at those. It takes the area
 * nearest in height, then lets the distance to the edge decide among those with the same layer
 * number.
 */
#include "gameplay/movement/game_area.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "engine/core/register.h"
#include "engine/walking/nav_mesh.h"
#include "gameplay/movement/movement_controller.h"

REGISTER(GameArea);

namespace {
// Each walk asks for them.
std::vector<GameArea*>& Active() {
    static std::vector<GameArea*> areas;
    return areas;
}
}  // namespace

void GameArea::Enabled() { Active().push_back(this); }
void GameArea::Disabled() { std::erase(Active(), this); }

GameArea* GameArea::FindArea(const SceneObject& object) {
    // Something that moves by itself is placed by its position, whatever it is parented to.
    if (!object.GetComponent<MovementController>())
        if (GameArea* above = object.GetComponentInParents<GameArea>()) return above;
    return FindArea(object.Position());
}

GameArea* GameArea::FindArea(Vec2 position) {
    const std::vector<GameArea*>& areas = Active();
    GameArea* nearest = nullptr;
    float height = std::numeric_limits<float>::infinity();
    for (GameArea* area : areas) {
        const float distance = std::fabs(area->Object().Position().y - position.y);
        // At equal heights the area enabled later wins, as only a greater distance is skipped.
        if (distance > height) continue;
        height = distance;
        nearest = area;
    }
    // Several areas on one level lie side by side: the edge that is nearest decides.
    const auto isBeside = [&](const GameArea* area) { return area->layerNumber == nearest->layerNumber; };
    // The nearest counts itself, so less than 2 means that it has no neighbour. Without areas the
    // count is 0 and null is returned; isBeside, which reads through `nearest`, is then never
    // called.
    if (std::count_if(areas.begin(), areas.end(), isBeside) < 2) return nearest;
    GameArea* found = nearest;
    float edge = std::numeric_limits<float>::infinity();
    for (GameArea* area : areas) {
        if (!isBeside(area)) continue;
        const std::optional<float> distance = NavMesh::DistanceToEdge(position, area->layerString);
        // An area that yields no distance is passed over; if none yields one, the nearest in
        // height stays.
        if (!distance || *distance > edge) continue;
        edge = *distance;
        found = area;
    }
    return found;
}
