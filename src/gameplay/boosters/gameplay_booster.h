#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "shared/booster_type.h"

class ObjectPool;

// A booster that the player uses while a level runs.
class GameplayBooster : public Component {
public:
    static GameplayBooster* Find(BoosterType type);  // of this scene, or none

    virtual BoosterType Type() const = 0;
    virtual bool IsBoosterCanBeUsed() const = 0;  // it would change something now
    virtual void StartBooster() = 0;

protected:
    void ShowEffect(Vec2 place);

private:
    Routine PlayEffect(Ref<SceneObject> effect);

    Ref<ObjectPool> boosterFX;  // what is seen where it acts
    float effectPlayTime = 1.5f;  // real seconds

    DESCRIBE(GameplayBooster, (Component), (boosterFX, effectPlayTime))
};
