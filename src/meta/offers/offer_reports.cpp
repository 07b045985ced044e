#include "meta/offers/offer_reports.h"

#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/time/timer_task.h"
#include "meta/special_offers_mediator.h"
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
