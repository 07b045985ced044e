#pragma once

#include "engine/core/component.h"

class Selectable;

// Another sound for the button beside which it sits.
class ButtonSound : public Component {
public:
    enum class SoundType { SimpleTap, PositiveTap, AbortTap, MysticTap, RudeTap, FastTap };  // the last three are silent

    SoundType sound = SoundType::SimpleTap;

    static void PlayFor(const Selectable& tapped);

private:
    DESCRIBE_NESTED_ENUM(SoundType, SimpleTap, PositiveTap, AbortTap, MysticTap, RudeTap, FastTap)
    DESCRIBE(ButtonSound, (Component), (sound))
};
