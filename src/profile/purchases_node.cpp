/*
 * Keeps the player's running offers, the record of when each was last shown, and the bookkeeping
 * of purchases in the saved profile. Starting an offer registers a named countdown and puts the
 * offer in one of two lists, chosen by whether the player is inside a live event; when the
 * countdown ends, its callback takes the offer out of that same list and announces it. After a
 * start of the game CheckAfterOffline has to bring the saved countdowns back to life. Purchases
 * are tracked twice, as transactions this profile has granted and as purchases known from any
 * device, and the difference is what is still owed. Methods that change the live profile save it
 * at once, while Join only alters the profile it is handed.
 */
#include "profile/purchases_node.h"

#include <algorithm>
#include <limits>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/rows.h"
#include "framework/config/special_offers_config.h"
#include "framework/time/time_helper.h"
#include "profile/game_events_node.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "services/inapp_recommendations_manager.h"

REGISTER(OfferTimer);
REGISTER(OfferInfo);
REGISTER(GrantedPurchase);
REGISTER(PurchasesDataContainer);

const SpecialOfferConfig *PurchasesNode::OneTimeOfferToShow, *PurchasesNode::OneTimeEventOfferToShow;
const SpecialOfferConfig *PurchasesNode::NewTimerOfferToShow, *PurchasesNode::NewEventTimerOfferToShow;

namespace {

// About 68 years, so such an offer still has an ordinary countdown and end time and needs no
// special case elsewhere.
constexpr double Endless = std::numeric_limits<int>::max();  // seconds
constexpr std::size_t RememberedPurchases = 50;
constexpr std::size_t RememberedTransactions = 500;  // many more, or a purchase would count as one that is still to be given

// The constant is there only so that the handler gets registered during static initialization; its
// value is not read.
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    PurchasesNode::OneTimeOfferToShow = PurchasesNode::OneTimeEventOfferToShow = nullptr;
    PurchasesNode::NewTimerOfferToShow = PurchasesNode::NewEventTimerOfferToShow = nullptr;
});

// Offers of a live event run in a list of their own.
std::vector<OfferTimer>& Offers(bool ofEvent) {
    return ofEvent ? PurchasesNode::Data().ActiveEventOfferTimers : PurchasesNode::Data().ActiveOfferTimers;
}
std::vector<OfferTimer>& CurrentOffers() { return Offers(GameEventsNode::IsInsideEvent()); }

std::map<std::string, OfferInfo>& CurrentShowings() {
    return GameEventsNode::IsInsideEvent() ? PurchasesNode::Data().ActiveEventOffersInfo : PurchasesNode::Data().ActiveOffersInfo;
}

OfferTimer* Find(std::vector<OfferTimer>& offers, const std::string& offer) { return FindRow(offers, &OfferTimer::Id, offer); }

// Takes the list as a parameter instead of asking where the player is now. An offer that isn't in
// that list still fires the event and saves; only the recommendations are left alone.
void Disable(const std::string& offer, bool ofEvent) {
    std::vector<OfferTimer>& offers = Offers(ofEvent);
    if (const OfferTimer* running = Find(offers, offer)) {
        // The pointer's distance from the start of the storage is the index: the third offer gives
        // 2. The pointer is dead after the erase.
        offers.erase(offers.begin() + (running - offers.data()));
        InappRecommendationsManager::HandleOfferStartOrEnd(offer, false);
    }
    EventsController::Fire(OfferReadyEvent{offer, false});
    PurchasesNode::Save();
}

// The player may have entered or left a live event since the offer began.
void OnCountdownEnded(const std::string& offer, bool ofEvent) {
    // Removal comes first, so whoever handles OfferEndedEvent no longer finds the offer in its
    // list.
    Disable(offer, ofEvent);
    EventsController::Fire(OfferEndedEvent{offer});
}

// The countdown of an offer that was ended early is still there, and counts again from now on.
std::shared_ptr<TimerTask> StartCountdown(const std::string& offer, DateTime end, bool ofEvent) {
    const DateTime now = TimeHelper::Now();
    const std::shared_ptr<TimerTask> countdown = node_timers::StartNamed(offer, now, end, Bind<&OnCountdownEnded>(offer, ofEvent));
    // StartNamed may hand back a countdown that already runs under this name with its old times,
    // so both are set again; for a fresh one this changes nothing.
    countdown->ChangeStartTime(now);
    countdown->ChangeInvokeTime(end);
    return countdown;
}

// None if this version doesn't know it any more.
const SpecialOfferConfig* FindOffer(const std::string& offer, bool ofEvent) {
    if (ofEvent) return FindRow(EventSpecialOffersConfigManager::Instance()->Items(), &SpecialOfferConfig::Id, offer);
    return FindRow(SpecialOfferConfigManager::Instance()->Items(), &SpecialOfferConfig::Id, offer);
}

// An offer that ran out while the game was closed is prolonged, once.
void RestartCountdowns(bool ofEvent) {
    const DateTime now = TimeHelper::Now();
    for (OfferTimer& offer : Offers(ofEvent)) {
        // Skipping countdowns that are already registered makes a repeated call harmless to
        // running offers.
        if (!offer.Timer || node_timers::IsRegistered(offer.Id)) continue;
        DateTime end = offer.Timer->EventInvokeTime;
        const SpecialOfferConfig* row = FindOffer(offer.Id, ofEvent);
        // With a LastChanceTime of 3600, an offer that ended at 10:00 and is loaded at 12:00 now
        // ends at 13:00. If that passes offline too, IsLastChance blocks another extension and the
        // old end is kept. An offer without a config row isn't prolonged either.
        if (row && row->OfferInfo.LastChanceTime > 0 && !offer.IsLastChance && now > end) {
            end = now.AddSeconds(row->OfferInfo.LastChanceTime);
            offer.IsLastChance = true;
        }
        // The loaded timer is replaced by the registered one, so the list holds the countdown that
        // really runs.
        offer.Timer = StartCountdown(offer.Id, end, ofEvent);
    }
}

// Works on the profile passed in, so Join can use it too. A known transaction is ignored, and the
// 51st purchase pushes out the oldest.
void Remember(PurchasesDataContainer& data, const GrantedPurchase& purchase) {
    std::vector<GrantedPurchase>& purchases = data.GrantedPurchases;
    if (FindRow(purchases, &GrantedPurchase::Transaction, purchase.Transaction)) return;
    purchases.push_back(purchase);
    if (purchases.size() > RememberedPurchases) purchases.erase(purchases.begin());
}

}  // namespace

// What is still to be given is given by the store's manager.
void PurchasesNode::Join(PurchasesDataContainer& ours, const PurchasesDataContainer& theirs) {
    // Running offers, showings, money totals and GrantedTransactions are not merged; ours keeps
    // its own.
    join::Marks(ours.PurchasedOffers, theirs.PurchasedOffers);
    join::Marks(ours.PurchasedOffInspector, theirs.PurchasedOffInspector);
    join::Any(ours.WasPellarinSkinPurchased, theirs.WasPellarinSkinPurchased);
    join::Any(ours.WasPellarinSkinGodPurchased, theirs.WasPellarinSkinGodPurchased);
    join::Any(ours.WasСhristmasDecorPurchased, theirs.WasСhristmasDecorPurchased);
    // If theirs has A and B and ours has granted A, only B is added. Its transaction must not be
    // put into GrantedTransactions here, since its absence there is what marks B as still to be
    // given.
    for (const GrantedPurchase& purchase : theirs.GrantedPurchases)
        if (!std::ranges::count(ours.GrantedTransactions, purchase.Transaction)) Remember(ours, purchase);
}

// If one has granted A with 100 gold and B with 50, and other has granted only A, the result is
// 50. Purchases that one merely learnt of through Join don't count, as their transactions aren't
// among its granted ones. Swapping the arguments asks a different question.
int PurchasesNode::EventGoldOnlyGrantedIn(const PurchasesDataContainer& one, const PurchasesDataContainer& other) {
    int gold = 0;
    for (const GrantedPurchase& purchase : one.GrantedPurchases)
        if (std::ranges::count(one.GrantedTransactions, purchase.Transaction) && !std::ranges::count(other.GrantedTransactions, purchase.Transaction))
            gold += purchase.EventGold;
    return gold;
}

void PurchasesNode::EnableOfferForTime(const std::string& offer, int sec) {
    const DateTime end = TimeHelper::Now().AddSeconds(sec == -1 ? Endless : sec);
    const std::shared_ptr<TimerTask> countdown = StartCountdown(offer, end, GameEventsNode::IsInsideEvent());
    // A running offer gets the new countdown but keeps IsLastChance, so restarting it doesn't earn
    // a second extension.
    if (OfferTimer* running = Find(CurrentOffers(), offer)) running->Timer = countdown;
    else CurrentOffers().push_back({offer, countdown});
    EventsController::Fire(OfferReadyEvent{offer, true});
    Save();
}

// The event list is tried first; an offer found in neither list is treated as an ordinary one.
void PurchasesNode::DisableOffer(const std::string& offer) { Disable(offer, Find(Offers(true), offer) != nullptr); }

// Both lists are handled wherever the player is, with one save for the two.
void PurchasesNode::CheckAfterOffline() {
    RestartCountdowns(false);
    RestartCountdowns(true);
    Save();
}

// The result points into the list, so it must not be kept across a start or end of an offer.
OfferTimer* PurchasesNode::GetOfferTimerInfo(const std::string& offer) { return Find(CurrentOffers(), offer); }

// The order of the running list decides, not that of the argument: with X and Y running in this
// order, asking for Y and X returns X.
OfferTimer* PurchasesNode::GetOfferTimerInfo(const std::vector<std::string>& offers) {
    for (OfferTimer& running : CurrentOffers())
        if (std::find(offers.begin(), offers.end(), running.Id) != offers.end()) return &running;
    return nullptr;
}

std::string PurchasesNode::GetAvailableOfferId(const std::vector<std::string>& offers) {
    const OfferTimer* running = GetOfferTimerInfo(offers);
    return running ? running->Id : "";
}

void PurchasesNode::SetOfferActivated(const std::string& offer, OfferShowReasons reason) {
    // The first showing creates the record; later ones overwrite it, except for PurchasesCount,
    // which isn't touched here.
    OfferInfo& showing = CurrentShowings()[offer];
    showing.LastTimeActivated = TimeHelper::Now();
    showing.LastLevelActivated = ProgressNode::TotalLevelsPassed();
    showing.CurrentChoosedRGroup = AnalyticsNode::GetRGroup();
    showing.CurrentChoosedMGroup = AnalyticsNode::GetMGroup();
    showing.CurrentReasonToShow = reason;
    Save();
}

int PurchasesNode::GetOfferShowlevel(const std::string& offer) {
    const auto showing = CurrentShowings().find(offer);
    // 0 can't stand for "never shown", because it is a real value for a player who hasn't passed a
    // level yet.
    return showing == CurrentShowings().end() ? -1 : showing->second.LastLevelActivated;
}

std::optional<DateTime> PurchasesNode::GetOfferActivatedTime(const std::string& offer) {
    std::optional<DateTime> latest;
    // An empty optional compares less than any time, so the first record found wins over none and
    // a later one over an earlier.
    for (const auto* showings : {&Data().ActiveOffersInfo, &Data().ActiveEventOffersInfo})
        if (const auto showing = showings->find(offer); showing != showings->end()) latest = std::max(latest, std::optional(showing->second.LastTimeActivated));
    return latest;
}

bool PurchasesNode::IsOfferOnceActivated(const std::string& offer) {
    return Data().ActiveOffersInfo.contains(offer) || CurrentShowings().contains(offer);
}

bool PurchasesNode::IsOneOfOffersOnceActivated(const std::vector<std::string>& offers) {
    return std::any_of(offers.begin(), offers.end(), IsOfferOnceActivated);
}

void PurchasesNode::SaveBuyedOffer(const std::string& offer) {
    Data().PurchasedOffers[offer]++;
    Save();
}

bool PurchasesNode::IsOfferPurchased(const std::string& offer) {
    // Looks up with find, since the index operator would add a zero entry to the save for each
    // offer asked about.
    const auto count = Data().PurchasedOffers.find(offer);
    return count != Data().PurchasedOffers.end() && count->second > 0;
}

void PurchasesNode::StoreMoneySpent(double money, const std::string& currency) {
    Data().MoneySpent += money;
    if (Data().Currency.empty()) Data().Currency = currency;
    Data().PurchasesCount++;
    Save();
}

// Knows the latest 500 transactions only; an older one counts as not granted.
bool PurchasesNode::IsTransactionGranted(const std::string& id) { return std::ranges::count(Data().GrantedTransactions, id) > 0; }

void PurchasesNode::SetTransactionGranted(const std::string& id) {
    std::vector<std::string>& granted = Data().GrantedTransactions;
    // Duplicates aren't filtered, so callers should ask IsTransactionGranted first, or one
    // purchase takes up several places.
    granted.push_back(id);
    if (granted.size() > RememberedTransactions) granted.erase(granted.begin());
    Save();
}

// Doesn't mark the transaction as granted; until SetTransactionGranted is called for it, the
// purchase counts as still to be given.
void PurchasesNode::AddPurchase(const GrantedPurchase& purchase) {
    Remember(Data(), purchase);
    Save();
}

void PurchasesNode::PurchaseSkin() {
    Data().WasPellarinSkinPurchased = true;
    Save();
}

void PurchasesNode::PurchaseSkinGod() {
    Data().WasPellarinSkinGodPurchased = true;
    Save();
}

void PurchasesNode::PurchaseChristmasDecor() {
    Data().WasСhristmasDecorPurchased = true;
    Save();
}

void PurchasesNode::PurchaseOffInspector(HotelName hotel) {
    Data().PurchasedOffInspector[hotel] = true;
    Save();
    // Fired after the mark is set and saved, so handlers already see the hotel's inspector as
    // bought off.
    EventsController::Fire(InspectorPurchasedEvent{hotel});
}
