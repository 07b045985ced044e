#pragma once

#include "framework/shared/hotel_upgrade_type.h"
#include "ui/base_window.h"

// Where the player improves the hotel: what can get better, what that changes, and what it costs.
class UpgradesWindow : public BaseWindow {
public:
    // Set by whoever opens it.
    bool ignoreAutoScrollLogic = false;                                // no other upgrade comes first
    HotelUpgradeType ForceScrollUpgrade = HotelUpgradeType::None;      // the one to begin with
    int ForceScrollUpgradeNumber = 0;
    bool WasOpenByRecomend = false;  // the steps after loading go on when it closes

    void Show() {}
    void ScrollToUpgrade(HotelUpgradeType, int /*numberInType*/) {}
};
