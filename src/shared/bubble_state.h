#pragma once

#include "shared/bubble_color.h"

// How long a bubble stays in a colour.
struct BubbleState {
    BubbleColor Color = BubbleColor::Red;
    bool IsInfinityTime = false;
    float Time = 0;  // seconds

    DESCRIBE(BubbleState, (), (Color, IsInfinityTime, Time))
};
