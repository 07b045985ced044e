#pragma once

#include "engine/core/component.h"
#include "engine/motion/tween.h"

// Moves the hotel's camera between the menu, the level and the decorator's view. It stands still so far.
class CameraAnimationController : public Component {
public:
    // Not yet started.
    Sequence PlayZoomFromMenuToGame() { return {}; }
    Sequence PlayZoomFromGameToMenu() { return {}; }

    DESCRIBE(CameraAnimationController, (Component), ())
};
