/*
 * Writes the rows of a balance table into the upgrades of one hotel. ChangeUpgrades looks up an
 * upgrade for each number in a row and tries it as generator, item and service in turn. New values
 * go through TableChanges, so the caller can take them back. The tables must therefore outlive the
 * changes.
 */
#include "splittests/upgrade_changes.h"

#include "engine/core/enums.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"

namespace {

void ChangeLevel(HotelUpgradeLevel& level, const UpgradeChange& row, TableChanges& changes) {
    // Prices are matched by position up to the shorter list: three prices in the row against two
    // in the level set the first two.
    for (std::size_t i = 0; i < std::min(row.price.size(), level.defaultPrice.size()); i++) changes.Set(level.defaultPrice[i].Value, row.price[i]);
    if (row.deliveryTimeMinutes) changes.Set(level.deliveryTimeMinutes, *row.deliveryTimeMinutes);
}

// False if the upgrade has no such level, or fewer prices.
template <class Upgrade>
bool Change(Upgrade* upgrade, const UpgradeChange& row, TableChanges& changes) {
    // A cast that failed arrives as null and ends here with false, which sends the caller on to
    // the next kind of upgrade.
    auto* level = upgrade ? At(upgrade->upgradeLevels, row.level) : nullptr;
    if (!level) return false;
    ChangeLevel(*level, row, changes);
    // Resolved at compile time, so the other kinds of level needn't have these two fields.
    if constexpr (std::is_same_v<Upgrade, HotelGeneratorUpgrade>) {
        if (row.productionTime) changes.Set(level->productionTime, *row.productionTime);
        if (row.itemConsumingTime) changes.Set(level->itemConsumingTime, *row.itemConsumingTime);
    }
    // Too few prices in the level give false and so a log entry, but what was set above stays set.
    return level->defaultPrice.size() >= row.price.size();
}

}  // namespace

void ChangeUpgrades(HotelName hotel, std::span<const UpgradeChange> rows, TableChanges& changes) {
    const auto* upgrades = HotelUpgradesAsset::Of(hotel);
    for (const UpgradeChange& row : rows)
        for (const int number : row.upgradeNumbers) {
            HotelUpgradeBase* upgrade = upgrades ? upgrades->GetUpgradeConfigByType(row.upgradeType, number) : nullptr;
            if (Change(dynamic_cast<HotelGeneratorUpgrade*>(upgrade), row, changes) || Change(dynamic_cast<HotelItemUpgrade*>(upgrade), row, changes) ||
                Change(dynamic_cast<HotelServiceUpgrade*>(upgrade), row, changes))
                continue;
            Log::Error("SplitTests", EnumName(hotel) + " has no " + EnumName(row.upgradeType) + " " + std::to_string(number) + " with level " +
                                         std::to_string(row.level) + " and " + std::to_string(row.price.size()) + " prices");
        }
}
