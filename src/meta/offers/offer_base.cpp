#include "meta/offers/offer_base.h"

#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/timer_task.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/offers/offer_reports.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "profile/game_events_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_manager.h"
#include "services/analytics_manager.h"
#include "services/inapp_recommendations_manager.h"
#include "splittests/behaviors.h"

namespace {

std::string Operand(std::size_t number) { return "{" + std::to_string(number) + "}"; }

// Only players of the groups that the offer has a price for get it.
std::string StartFormula(const SpecialOfferConfig::Definition& offer, std::vector<OfferShowReasonsInfo>& reasons) {
    std::string text = offer.OfferShowFormule.empty() ? Operand(0) : offer.OfferShowFormule;
    const std::vector<OfferByRFMInfo>& prices = offer.RFMPriceVariants;
    std::string groups;
    for (const OfferByRFMInfo& price : prices) {
        groups += (groups.empty() ? "" : "or") + Operand(reasons.size());
        reasons.push_back(
            {OfferShowReasons::RFMGroup, std::to_string(static_cast<int>(price.RGroup)), "", std::to_string(static_cast<int>(price.MGroup))});
    }
    return text + "and" + (prices.size() > 1 ? "(" + groups + ")" : groups);
}

// The test of prices for outfits hears of everything that is shown once; those of the pet and of the clock, of their own offers.
void ReportToSplitTests(const std::string& offerId) {
    const auto* skins = BehaviorsManager::RunningTest<SkinOfferBehavior>();
    if (skins && skins->IsReported()) {
        const SpecialOfferConfig* shown = SpecialOffersMediator::GetOneTimeOfferToShow();
        if (shown) AnalyticsManager::SendEventOfferSkin(skins->Variant(), skins->Source(), "show", shown->Id, "none");
        return;
    }
    auto* pet = HardLevelTest<PetGumBehavior>();
    if (pet && pet->IsReported() && (offerId == pet->PetOfferId || offerId == pet->PetOfferIdDiscount)) return pet->SetConversionState("show");
    auto* clock = BehaviorsManager::RunningTest<ClockBehavior>();
    if (clock && clock->IsReported() && (offerId == clock->PassiveOfferId || offerId == clock->PassiveOfferIdDiscount)) clock->SetConversionState("show");
}

}  // namespace

OfferBase::OfferBase(const SpecialOfferConfig& offer, SessionType session, GameEventName event)
    : OfferId(offer.Id), session(session), event(event), isShowOnce(offer.OfferInfo.isShowOnce) {
    std::vector<OfferShowReasonsInfo> reasons = offer.OfferInfo.OfferShowFormuleParams;
    const std::string formula = StartFormula(offer.OfferInfo, reasons);
    start = MakeCondition(formula, reasons, Bind<&OfferBase::CheckStartOffer>(this));
    CheckStartOffer(reasons.front().Type);
    end = MakeCondition(offer.OfferInfo.OfferHideFormule, offer.OfferInfo.OfferHideFormuleParams, Bind<&OfferBase::CheckEndOffer>(this));
    CheckEndOffer();
}

OfferBase::Condition OfferBase::MakeCondition(const std::string& formula, const std::vector<OfferShowReasonsInfo>& reasons,
                                              Action<OfferShowReasons> onChanged) const {
    Condition condition;
    for (const OfferShowReasonsInfo& info : reasons)
        if (auto reason = OfferShowReasonBase::Make(info, onChanged)) condition.reasons.push_back(std::move(reason));
    try {
        condition.formula = OfferFormula(formula, condition.reasons.size());
        condition.isSound = true;
    } catch (const DataError& error) {
        Log::Error("Offers", OfferId + ": " + error.what());
    }
    return condition;
}

bool OfferBase::Condition::IsTrue() const {
    if (!isSound || reasons.empty()) return false;
    if (formula.IsPlain()) return reasons.front()->UpdateResult();
    return formula.IsTrue([this](int operand) { return reasons[static_cast<std::size_t>(operand)]->Value(); });
}

bool OfferBase::IsSuitableSessionForOffer() const {
    if (session != GameSessionMediator::CurrentSessionType) return false;
    const GameEventSaveToken* current = session == SessionType::Event ? GameEventsNode::LastGameEventData() : nullptr;
    return session != SessionType::Event || (current && current->eventName == event);
}

void OfferBase::CheckStartOffer(OfferShowReasons reason) {
    if (!IsSuitableSessionForOffer() || (isShowOnce && PurchasesNode::IsOfferOnceActivated(OfferId))) return;
    reasonCausedOfferActivate = reason;
    if (start.IsTrue()) StartOffer();
}

void OfferBase::CheckEndOffer() {
    if (IsSuitableSessionForOffer() && end.IsTrue()) PurchasesNode::DisableOffer(OfferId);
}

void OfferBase::StartOffer() {
    const SpecialOfferConfig* offer = SpecialOffersMediator::GetOfferById(OfferId);
    if (!offer || SpecialOffersMediator::IsOwned(*offer)) return;
    PurchasesNode::SetOfferActivated(OfferId, reasonCausedOfferActivate);
    if (offer->OfferInfo.OfferTime == SpecialOfferConfig::OneTime) {
        SpecialOffersMediator::SetOneTimeOfferToShow(offer);
    } else {
        const SpecialOfferConfig* waiting = SpecialOffersMediator::GetNewTimeOfferToShow();
        if (!waiting || waiting->OfferInfo.offerImportance < offer->OfferInfo.offerImportance) SpecialOffersMediator::SetNewTimeOfferToShow(offer);
        PurchasesNode::EnableOfferForTime(OfferId, offer->OfferInfo.OfferTime);
        if (offer->OfferInfo.IsInstantOpen) OpenNow();
    }
    ReportStart(*offer);
    ReportToSplitTests(OfferId);
    SkinsManager::OnOfferActivatedFirstTime(OfferId);
    InappRecommendationsManager::HandleOfferStartOrEnd(OfferId, true);
}

// In the middle of an evening, or behind something else, it waits for its turn.
void OfferBase::OpenNow() const {
    MenuUIController* menu = MenuUIController::Instance();
    if (menu && menu->IsQuiet()) menu->OnOffersButtonClicked(OfferId);
    else EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::TimedOffer});
}

void OfferBase::ReportStart(const SpecialOfferConfig& offer) const {
    const OfferByRFMInfo* price = offer.PriceFor(AnalyticsNode::GetRGroup(), AnalyticsNode::GetMGroup());
    const IProduct* product = price ? PurchasesManager::Get(price->InappId) : nullptr;
    const OfferReport report = ReportOf(OfferId);
    AnalyticsManager::SendEventOfferOpen(OfferId, product ? product->ProductId() : "unknown", "AfterLevel", report.payerGroup, report.trigger,
                                         report.timeToBuy);
}
