#include "gameplay/movement/path_point.h"

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/util/collection_utils.h"
#include "gameplay/movement/game_area.h"

REGISTER(PathPoint);

namespace {
std::vector<Ref<PathPoint>> scenePointsCache;  // all of the scene's, once they were looked for
[[maybe_unused]] const bool resets = Frame::OnReset([] { scenePointsCache.clear(); });
}  // namespace

void PathPoint::Start() {
    if (!gameArea) gameArea = GameArea::FindArea(Object());
}

// An empty list isn't kept: the scene may not be there yet, or another one has taken its place.
PathPoint* PathPoint::FindPoint(std::string_view name) {
    std::erase_if(scenePointsCache, [](const Ref<PathPoint>& point) { return !point; });
    if (scenePointsCache.empty())
        for (PathPoint* point : Scenes::FindAllInScene<PathPoint>()) scenePointsCache.push_back(point);
    std::vector<PathPoint*> fitting;
    for (const Ref<PathPoint>& point : scenePointsCache)
        if (point->isPointAvailable && point->pointName == name) fitting.push_back(point);
    return fitting.empty() ? nullptr : CollectionUtils::GetRandomElement(fitting);
}

SceneObject* PathPoint::FindObject(std::string_view name) {
    PathPoint* point = name.empty() ? nullptr : FindPoint(name);
    return point ? &point->Object() : nullptr;
}

void PathPoint::CleanPointsCache() {
    scenePointsCache.clear();
}
