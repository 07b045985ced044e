/*
 * Picks the price of an offer by the player's groups, and names the path from which the table of
 * offers is read. While the split test is active, that path can stand for a copy made in memory,
 * whose level conditions are met sooner.
 */
#include "framework/config/special_offers_config.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/levels/catalogue_variants.h"
#include "splittests/behaviors.h"

REGISTER(OfferShowReasonsInfo);
REGISTER(OfferByRFMInfo);
REGISTER(UpgradeRewardInfo);
REGISTER(SpecialOfferConfig::Definition);
REGISTER(SpecialOfferConfig);
REGISTER(EventSpecialOfferConfig);
REGISTER(SpecialOfferConfigManager);
REGISTER(EventSpecialOffersConfigManager);

const OfferByRFMInfo* SpecialOfferConfig::PriceFor(RGroup r, MGroup m) const {
    const std::vector<OfferByRFMInfo>& prices = OfferInfo.RFMPriceVariants;
    for (const OfferByRFMInfo& price : prices)
        if (price.RGroup == r && price.MGroup == m) return &price;
    return prices.empty() ? nullptr : &prices.front();
}

namespace {

// Param2 is a level count for this kind alone, and std::stoi throws if it doesn't start with a
// number. 30 becomes 20, 60 becomes 46, and 9 stays.
void ComeEarlier(SpecialOfferConfig& offer) {
    for (OfferShowReasonsInfo& reason : offer.OfferInfo.OfferShowFormuleParams)
        if (reason.Type == OfferShowReasons::LevelCompletedCount) reason.Param2 = std::to_string(LevelsBeforeOffer(std::stoi(reason.Param2)));
}

}  // namespace

// Where a split test makes hotels shorter, offers come earlier.
std::string SpecialOfferConfigManager::ResourcesFolder() {
    const std::string usual = "Configs/SpecialOfferConfigManager", ofNewBalance = usual + "_NewBalance";
    const auto* test = BehaviorsManager::GetBehavior<NewBalanceBehavior>();
    const std::string& chosen = test && test->IsActive() ? ofNewBalance : usual;
    LogInfo("Using offer config: " + chosen);
    // A table already found under this path is used as it is, so its levels aren't lowered twice.
    if (chosen == ofNewBalance && !Assets::Load<SpecialOfferConfigManager>(ofNewBalance)) {
        // Works on a copy, as the usual table must keep its own levels.
        auto table = std::make_unique<SpecialOfferConfigManager>(*Assets::Load<SpecialOfferConfigManager>(usual));
        std::ranges::for_each(table->_items, ComeEarlier);
        Assets::Add(std::move(table), ofNewBalance);
    }
    return chosen;
}
