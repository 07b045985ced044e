#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// A floor that one can walk on.
class GameArea : public Component {
public:
    std::string layerString;  // the name of its part of the walkable mesh
    int layerNumber = 0;      // areas on the same level share it

    // The floor that an object stands on, or a point lies nearest to. None only in a scene without floors.
    static GameArea* FindArea(const SceneObject& object);
    static GameArea* FindArea(Vec2 position);

protected:
    void Enabled() override;
    void Disabled() override;

private:
    DESCRIBE(GameArea, (Component), (layerString, layerNumber))
};
