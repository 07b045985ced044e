#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class RectTransform;

// Makes its rectangle as large as its active children need, and never smaller than it was made.
class CustomContentFitter : public Component {
public:
    Vec2 _defaultSize;

    // All fitters below come first.
    void RefreshSize();

private:
    static void RefreshTransformSize(RectTransform& rect);

    DESCRIBE(CustomContentFitter, (Component), (_defaultSize, RefreshSize))
};
