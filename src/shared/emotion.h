#pragma once

#include "engine/core/describe.h"

// What a character can show: also the names of its animator's triggers.
enum class Emotion {
    None, Happy, Angry, Operating, GoodBye, Received, FishCatch, Sleep, GetOrder, Walk, Walk_Order, Special, Sit, Stand,
};
DESCRIBE_ENUM(Emotion, None, Happy, Angry, Operating, GoodBye, Received, FishCatch, Sleep, GetOrder, Walk, Walk_Order, Special, Sit, Stand);
