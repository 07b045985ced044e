/*
 * Reports under "Conversion" whether the LocationSpecial upgrade numbered 0 in WestRoad is bought:
 * a level above 0 gives "purch", otherwise "show", and without data for that hotel no parameter is
 * added.
 */
#include <algorithm>

#include "profile/upgrades_node.h"
#include "splittests/behaviors.h"

void MechanicsUnlockBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const {
    const HotelUpgradesSaveToken* hotel = UpgradesNode::GetUpgradesDataForHotel(HotelName::WestRoad);
    if (!hotel) return;
    const bool isBought = std::ranges::any_of(hotel->UpgradesData, [](const UpgradeSaveToken& upgrade) {
        return upgrade.upgradeType == HotelUpgradeType::LocationSpecial && upgrade.numberOfSameUpgradeType == 0 && upgrade.level > 0;
    });
    parameters.emplace_back("Conversion", isBought ? "purch" : "show");
}
