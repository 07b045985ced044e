#include "meta/offers/offer_reports.h"

#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/time/timer_task.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/old_price.h"
#include "meta/store/products.h"
#include "profile/purchases_node.h"

OfferReport ReportOf(const std::string& offer) {
    OfferReport report{"00", EnumName(OfferShowReasons::Forced), "0"};
    const auto& showings = SpecialOffersMediator::GetActiveOffersInfo();
    if (const auto showing = showings.find(offer); showing != showings.end()) {
        const OfferInfo& info = showing->second;
        report.payerGroup = std::to_string(static_cast<int>(info.CurrentChoosedRGroup)) + std::to_string(static_cast<int>(info.CurrentChoosedMGroup));
        report.trigger = EnumName(info.CurrentReasonToShow);
    }
    const OfferTimer* timer = PurchasesNode::GetOfferTimerInfo(offer);
    if (timer && timer->Timer && !timer->IsLastChance) report.timeToBuy = NumberText(timer->Timer->LeftTime().TotalSeconds() * 1000);
    return report;
}

OfferSale SaleOf(const SpecialOfferConfig& offer, const IProduct& product) {
    const OfferByRFMInfo* price = SpecialOffersMediator::GetPrice(offer);
    return {offer.Id,
            offer.OfferInfo.OfferTime,
            product.ProductId(),
            PurchasesManager::GetPrice(product),
            OldPrice(product, price ? price->Discount : 0),
            PurchasesManager::GetCurrencyCode(product)};
}

void ReportOfferPurchase(const IProduct* product, bool isSuccess) {
    const auto* universal = dynamic_cast<const UniversalInapp*>(product);
    if (!universal || universal->OfferId().empty()) return;
    if (const SpecialOfferConfig* offer = SpecialOffersMediator::FindOffer(universal->OfferId()))
        InappRecommendationsManager::HandleOfferPurchaseResult(SaleOf(*offer, *product), isSuccess);
}
