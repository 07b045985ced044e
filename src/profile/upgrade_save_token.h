#pragma once

#include <memory>
#include <vector>

#include "engine/core/describe.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"

class TimerTask;

// The state of one upgrade, of a hotel or of a live event.
struct UpgradeSaveToken {
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int numberOfSameUpgradeType = 0;
    int level = 0;  // from 0
    std::shared_ptr<TimerTask> deliveryTimer;
    bool isDelivering = false;  // a bought level is on its way; without a timer it has arrived and waits for the player
    int deliveredLevel = 0;     // which one; 0 in older saves: the next one

    bool IsReadyToReceive() const { return isDelivering && !deliveryTimer; }

    DESCRIBE(UpgradeSaveToken, (), (upgradeType, numberOfSameUpgradeType, level, deliveryTimer, isDelivering, deliveredLevel))
};

struct HotelUpgradesSaveToken {
    ::HotelName HotelName = ::HotelName::None;
    std::vector<UpgradeSaveToken> UpgradesData;
    int RecommendationStep = 0;  // the first recommendation that isn't fulfilled yet

    DESCRIBE(HotelUpgradesSaveToken, (), (HotelName, UpgradesData, RecommendationStep))
};
