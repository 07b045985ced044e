#pragma once

#include "engine/core/component.h"

class Selectable;

// Another sound for the button beside which it sits than the one that goes with its looks.
class ButtonSound : public Component {
public:
    enum class SoundType {
        SimpleTap, PositiveTap, AbortTap,
        MysticTap, RudeTap, FastTap,  // silent
        ButtonPlay, ButtonTap, ButtonClose, ButtonCancel,
    };

    SoundType sound = SoundType::SimpleTap;

    static void PlayFor(const Selectable& tapped);

private:
    DESCRIBE_NESTED_ENUM(SoundType, SimpleTap, PositiveTap, AbortTap, MysticTap, RudeTap, FastTap, ButtonPlay, ButtonTap, ButtonClose, ButtonCancel)
    DESCRIBE(ButtonSound, (Component), (sound))
};
