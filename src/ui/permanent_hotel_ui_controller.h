#pragma once

#include "engine/core/bind.h"
#include "engine/core/component.h"

// The screen of the permanent hotel. It doesn't exist yet, so Instance is none.
class PermanentHotelUIController : public Component {
public:
    static PermanentHotelUIController* Instance() { return nullptr; }

    int AvailableBackgroundsAmount() const { return 0; }
    // Fades to black, shows the other background, and fades back.
    void ActivateBackgroundAnimate(int /*index*/, float /*seconds*/, Action<>) {}
};
