#pragma once

#include "engine/core/component.h"

// Tutorials between levels that start by themselves once the player has come far enough. There are none yet.
class DynamicTutorActivation : public Component {
public:
    enum class ActivationPlace { MainScreen, LevelCompleteWindow };

    // True when one has started now.
    bool TryStartDynamicTutor(ActivationPlace) { return false; }
};
