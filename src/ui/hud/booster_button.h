#pragma once

#include "engine/core/component.h"
#include "framework/shared/booster_type.h"

// Takes a booster along into the level. It doesn't do anything yet.
class BoosterButton : public Component {
public:
    BoosterType type = BoosterType::None;

    void Init() {}
    void BoosterClicked() {}
};
