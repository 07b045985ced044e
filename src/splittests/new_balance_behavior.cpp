/*
 * Puts the numbers of the new balance over the config tables, the wand's unlock level in
 * CheckForEnable and the decorations and upgrades of a hotel when it is opened. Both go through a
 * TableChanges, boosters and numbers, and each is taken back before it is filled again. The
 * metrics depend on the same group, since hotels are shorter in it.
 */
#include "framework/config/booster_config.h"
#include "framework/config/hotel_decorations.h"
#include "framework/config/rows.h"
#include "framework/config/special_offers_config.h"
#include "framework/levels/game_progress_stats.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/upgrade_changes.h"

namespace {

// Looks that cost gold are there from the beginning.
void ChangeDecorations(HotelDecorations& hotel, const std::vector<int>& levels, TableChanges& changes) {
    // Levels belong to decorations by position. The shorter list ends the loop, and a level of 0
    // or less leaves its decoration alone.
    for (std::size_t i = 0; i < std::min(levels.size(), hotel.decorationData.size()); i++)
        for (DecorationSet& look : hotel.decorationData[i].DecorationSets)
            if (levels[i] > 0 && look.Resource != ResourceType::Gold) changes.Set(look.LevelOpen, levels[i]);
}

int LevelsOfHotel(HotelName hotel, bool isNewBalance) {
    if (hotel == HotelName::WestRoad) return isNewBalance ? 25 : 40;
    return isNewBalance ? 45 : 60;
}

}  // namespace

void NewBalanceBehavior::CheckForEnable() {
    Enabled = IsNew;
    PlayOwnCatalogue("NewBalanceBehavior", IsNew && isTesting);
    SpecialOfferConfigManager::ChooseAnew();
    // Comes before the check for the active test, so that a player who has left it gets the wand's
    // level from the table back.
    boosters.TakeBack();
    BoosterConfig::BoosterInfo* wand = BoosterConfigManager::Get(BoosterType::Wand);
    if (IsActive() && wand) boosters.Set(wand->UnlockLevel._levelInHardness, NewBalanceConfigManager::Main().WandUnlockLevel);
}

void NewBalanceBehavior::OnHotelOpened(HotelName hotel) {
    // Done before the early return, so a hotel without a row doesn't leave the numbers of the
    // previous hotel changed.
    numbers.TakeBack();
    const auto* changed = IsNeedModifyConfigs() ? FindRow(NewBalanceConfigManager::Main().Hotels, &NewBalanceConfig::HotelChanges::Name, hotel) : nullptr;
    if (!changed) return;
    if (HotelDecorations* decorations = HotelDecorations::Of(hotel)) ChangeDecorations(*decorations, changed->DecorationLevels, numbers);
    ChangeUpgrades(hotel, changed->Upgrades, numbers);
}

std::string NewBalanceBehavior::GetAdditiveMetrics() const {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    if (hotel > HotelName::ForestLake) return {};
    // With the new balance WestRoad has 25 levels, so a total of 24 gives 24 + 1 == 25 and the
    // hotel metric; with the old one that takes 39.
    const bool isLast = ProgressNode::GameProgressStats().LocationTotalLevel + 1 == LevelsOfHotel(hotel, GetCurrentGroupType() == GroupType::B_newbalance);
    return isLast ? "hotel_" + std::to_string(static_cast<int>(hotel) + 1) : GetLevelMetrics({1, 10, 20});
}
