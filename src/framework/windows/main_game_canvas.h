#pragma once

#include "engine/core/component.h"

class RectTransform;

// The canvas over everything else, on which windows open. It outlives all scenes.
class MainGameCanvas : public Component {
public:
    Ref<RectTransform> mainUiTransform;

    DESCRIBE(MainGameCanvas, (Component), (mainUiTransform))
};
