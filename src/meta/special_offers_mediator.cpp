/*
 * Answers which special offers matter to the player right now: those that wait for their
 * conditions, those that run, and those about to be shown. Init builds one list of subscribed
 * offers from each config table; timers, prices' groups and waiting offers are read from
 * PurchasesNode. Many lookups ask GameEventsNode::IsInsideEvent() at the moment of the call, so
 * the same call gives other results once the player enters or leaves an event. IsOwned is the
 * filter shared by the running offers and the two waiting slots.
 */
#include "meta/special_offers_mediator.h"

#include <algorithm>

#include "engine/core/frame.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/time/timer_task.h"
#include "meta/offers/offer_base.h"
#include "profile/game_events_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_node.h"

namespace {

// These lists own the OfferBase objects. GetSubscribedOffers hands out a reference to one of them,
// so pointers taken from it die with the next Init or reset.
std::vector<std::unique_ptr<OfferBase>> offers, eventOffers;

// The constant exists only to register the callback during static initialization. It stands after
// the vectors, which are thus constructed first.
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    offers.clear();
    eventOffers.clear();
});

// Returns a reference to the stored pointer, so that getter and setter share the choice of slot.
// An offer set inside an event isn't seen outside of it.
const SpecialOfferConfig*& OneTimeSlot() {
    return GameEventsNode::IsInsideEvent() ? PurchasesNode::OneTimeEventOfferToShow : PurchasesNode::OneTimeOfferToShow;
}
const SpecialOfferConfig*& TimedSlot() {
    return GameEventsNode::IsInsideEvent() ? PurchasesNode::NewEventTimerOfferToShow : PurchasesNode::NewTimerOfferToShow;
}

// What an offer that waits would sell may have come in the meantime.
const SpecialOfferConfig* IfWanted(const SpecialOfferConfig* offer) { return offer && !SpecialOffersMediator::IsOwned(*offer) ? offer : nullptr; }

// The overload follows the static row type of the table: an event row passed as a plain
// SpecialOfferConfig would get None.
GameEventName EventOf(const SpecialOfferConfig&) { return GameEventName::None; }
GameEventName EventOf(const EventSpecialOfferConfig& offer) { return offer.eventName; }

template <class Row>
void InitializeOffersConfig(const std::vector<Row>& rows, std::vector<std::unique_ptr<OfferBase>>& subscribed, SessionType session) {
    // Clearing first lets Init run again without doubling the offers. Rows with no show parameters
    // get no OfferBase, but can still be found by id.
    subscribed.clear();
    for (const Row& row : rows)
        if (!row.OfferInfo.OfferShowFormuleParams.empty()) subscribed.push_back(std::make_unique<OfferBase>(row, session, EventOf(row)));
}

}  // namespace

void SpecialOffersMediator::Init() {
    InitializeOffersConfig(SpecialOfferConfigManager::Instance()->Items(), offers, SessionType::Main);
    Log::Info<SpecialOfferConfigManager>("Initialized base offers");
    InitializeOffersConfig(EventSpecialOffersConfigManager::Instance()->Items(), eventOffers, SessionType::Event);
    Log::Info<EventSpecialOffersConfigManager>("Initialized events offers");
}

const std::vector<std::unique_ptr<OfferBase>>& SpecialOffersMediator::GetSubscribedOffers() {
    return GameEventsNode::IsInsideEvent() ? eventOffers : offers;
}

const SpecialOfferConfig* SpecialOffersMediator::GetOfferById(const std::string& id) {
    if (GameEventsNode::IsInsideEvent()) return EventSpecialOffersConfigManager::Instance()->GetById(id);
    return SpecialOfferConfigManager::Instance()->GetById(id);
}

// The main table comes first, so an id present in both gives the main row. Unlike GetOfferById,
// this doesn't depend on whether the player is in an event.
const SpecialOfferConfig* SpecialOffersMediator::FindOffer(const std::string& id) {
    if (const SpecialOfferConfig* offer = FindRow(SpecialOfferConfigManager::Instance()->Items(), &SpecialOfferConfig::Id, id)) return offer;
    return FindRow(EventSpecialOffersConfigManager::Instance()->Items(), &SpecialOfferConfig::Id, id);
}

// The suit of Hermes may hang there, too, but only its offer has the shoes. It may have been bought on another device.
bool SpecialOffersMediator::IsOwned(const SpecialOfferConfig& offer) {
    const PurchasesDataContainer& bought = PurchasesNode::Data();
    // One unique reward that the player has is enough to count the whole offer as owned. An offer
    // without unique rewards is never owned.
    return std::ranges::any_of(offer.OfferInfo.UniqueRewards, [&](UniqueRewards reward) {
        return (reward == UniqueRewards::ClockPassive && PassivesNode::IsPassiveUnlocked(PassivesType::Clock)) ||
               (reward == UniqueRewards::PandaPet && PetsNode::IsPetUnlocked(PetType::RedPanda)) ||
               (reward == UniqueRewards::PellarinSkinGodShoes && bought.WasPellarinSkinGodPurchased) ||
               (reward == UniqueRewards::ChristmasGraphics && bought.WasСhristmasDecorPurchased) ||
               (reward == UniqueRewards::PellarinSkinBlackCostume && SkinsNode::GetSkinCondition("Veruvo", "Black") == SkinConditionType::Unlocked);
    });
}

std::vector<OfferTimer> SpecialOffersMediator::GetActiveOffers() {
    const PurchasesDataContainer& data = PurchasesNode::Data();
    // A copy, so that filtering and sorting below leave the saved timers alone.
    std::vector<OfferTimer> running = GameEventsNode::IsInsideEvent() ? data.ActiveEventOfferTimers : data.ActiveOfferTimers;
    // Entries without a timer must go before the sort, which dereferences Timer.
    std::erase_if(running, [](const OfferTimer& timer) {
        const SpecialOfferConfig* offer = FindOffer(timer.Id);
        return !timer.Timer || !offer || IsOwned(*offer);
    });
    // With 300, 60 and 60 seconds left the order becomes 60, 60, 300; the two equal ones keep
    // their saved order.
    std::ranges::stable_sort(running, {}, [](const OfferTimer& offer) { return offer.Timer->LeftTime().TotalSeconds(); });
    return running;
}

bool SpecialOffersMediator::IsHasActiveOffer() { return !GetActiveOffers().empty(); }

const std::map<std::string, OfferInfo>& SpecialOffersMediator::GetActiveOffersInfo() {
    const PurchasesDataContainer& data = PurchasesNode::Data();
    return GameEventsNode::IsInsideEvent() ? data.ActiveEventOffersInfo : data.ActiveOffersInfo;
}

const OfferByRFMInfo* SpecialOffersMediator::GetPrice(const SpecialOfferConfig& offer) {
    const auto& showings = GetActiveOffersInfo();
    // The groups recorded for the showing win over the current ones, so the price stays put if the
    // player changes groups meanwhile. Only the infos of the session in progress are searched.
    const auto showing = showings.find(offer.Id);
    return showing == showings.end() ? offer.PriceFor(AnalyticsNode::GetRGroup(), AnalyticsNode::GetMGroup())
                                     : offer.PriceFor(showing->second.CurrentChoosedRGroup, showing->second.CurrentChoosedMGroup);
}

TimeSpan SpecialOffersMediator::GetOfferTime(const std::string& id) {
    const OfferTimer* running = PurchasesNode::GetOfferTimerInfo(id);
    return running && running->Timer ? running->Timer->LeftTime() : TimeSpan();
}

// Ownership is checked at each read. The slot itself isn't cleared, and it holds a plain pointer,
// so the row must outlive it.
const SpecialOfferConfig* SpecialOffersMediator::GetOneTimeOfferToShow() { return IfWanted(OneTimeSlot()); }
void SpecialOffersMediator::SetOneTimeOfferToShow(const SpecialOfferConfig* offer) { OneTimeSlot() = offer; }
const SpecialOfferConfig* SpecialOffersMediator::GetNewTimeOfferToShow() { return IfWanted(TimedSlot()); }
void SpecialOffersMediator::SetNewTimeOfferToShow(const SpecialOfferConfig* offer) { TimedSlot() = offer; }
