#pragma once

#include "engine/core/component.h"

struct DecorationModeStateChanged;

// Hangs at a station that can be had for gold and gems, and opens the window that sells it: between two levels and in them.
class PriceTag : public Component {
protected:
    void Wake() override;
    void Update() override;

private:
    void OnDecorating(const DecorationModeStateChanged& event);

    bool isDecorating = false;  // taps then choose what is decorated

    DESCRIBE(PriceTag, (Component), ())
};
