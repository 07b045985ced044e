#pragma once

#include <string>

#include "engine/core/component.h"

class GameArea;

// A place in the scene with a name, for walks. Several may share one.
class PathPoint : public Component {
public:
    bool isPointAvailable = true;
    std::string pointName;
    Ref<GameArea> gameArea;  // the floor it lies on; found by itself unless set

    // One of the available points of this name, or none.
    static PathPoint* FindPoint(std::string_view name);
    static SceneObject* FindObject(std::string_view name);  // what stands there; none without a name
    static void CleanPointsCache();

protected:
    void Start() override;

    DESCRIBE(PathPoint, (Component), (isPointAvailable, pointName, gameArea))
};
