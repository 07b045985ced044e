#include "framework/config/special_offers_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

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
