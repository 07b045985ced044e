/*
 * Consent and a ready store together release one round of requests: the player's stats are posted
 * to one address for items and one for sets, and the same stats go to the tracker as
 * account_status. A usable answer replaces its own saved list and is then merged into
 * _splitTestDataByOfferId. The Handle methods for offers look the offer up in that map and report
 * nothing without an entry. Start fills the map from the saved lists, so advice can be at hand
 * before the service answers, or when it doesn't.
 */
#include "services/inapp_recommendations_manager.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "framework/core/log.h"
#include "platform/http_client.h"
#include "platform/report_service.h"
#include "platform/service_settings.h"
#include "platform/store.h"
#include "services/my_tracker_stats.h"

namespace {

// What the service answers, as far as it is used. Without `data` it is no answer.
struct ItemOffer {
    std::string item_id;
    float discount_price = 0;

    DESCRIBE(ItemOffer, (), (item_id, discount_price))
};
struct ItemData {
    std::string placement_id;
    ItemOffer offer;

    DESCRIBE(ItemData, (), (placement_id, offer))
};
// The optional tells an answer without data, which changes nothing, from one with an empty list,
// which empties the saved one.
struct LiveDataForItemResponse {
    std::optional<std::vector<ItemData>> data;

    DESCRIBE(LiveDataForItemResponse, (), (data))
};

struct SubItem {
    std::string sku, payload;

    DESCRIBE(SubItem, (), (sku, payload))
};
struct SetOffer {
    std::string item_id;
    std::vector<SubItem> subitems;

    DESCRIBE(SetOffer, (), (item_id, subitems))
};
struct SetData {
    std::string placement_id;
    SetOffer offer;

    DESCRIBE(SetData, (), (placement_id, offer))
};
struct LiveDataForSetResponse {
    std::optional<std::vector<SetData>> data;

    DESCRIBE(LiveDataForSetResponse, (), (data))
};

REGISTER(ItemOffer);
REGISTER(ItemData);
REGISTER(LiveDataForItemResponse);
REGISTER(SubItem);
REGISTER(SetOffer);
REGISTER(SetData);
REGISTER(LiveDataForSetResponse);

constexpr double AnswerTime = 60;  // seconds: nobody waits for it

// Gives nullopt for an unsuccessful status, for a DataError while reading the body and for an
// answer without data. The callers treat all three alike and keep the advice they have.
template <class Reply>
decltype(Reply::data) Parse(const HttpResponse& response) {
    // Logged before the status is checked, so that a refused request leaves its code and body in
    // the log too.
    Log::Info<InappRecommendationsManager>("Server response: code: " + std::to_string(response.status) + ", body: " + response.body);
    if (!response.Succeeded()) return std::nullopt;
    try {
        return FromJson<Reply>(ParseJson(response.body, "the answer"), "the answer", true).data;
    } catch (const DataError& error) {
        Log::Info<InappRecommendationsManager>(error.what());
        return std::nullopt;
    }
}

// Without an address nothing is sent and done isn't called.
void RequestRecommendations(const std::string& serverUrl, const std::string& trackerId, const std::string& body, Action<const HttpResponse&> done) {
    if (serverUrl.empty()) return;
    Log::Info<InappRecommendationsManager>("Server request: url: " + serverUrl);
    HttpRequest request;
    request.address = serverUrl + "?sdk_key=" + UrlEncode(trackerId) + "&custom_user_id=" + UrlEncode(MyTrackerController::UserId());
    request.method = "POST";
    request.headers = {{"accept", "application/json"}, {"Content-Type", "application/json"}};
    request.body = body;
    request.timeout = AnswerTime;
    HttpClient::Send(std::move(request), std::move(done));
}

// Numbers go in as text, since the tracker controller reads each value as a string when it logs an
// event, and get<std::string>() throws on a number.
Json SaleParameters(const OfferSale& sale, const InappSplitTestData& advice) {
    return {{"price", NumberText(sale.fullPrice)},
            {"discount_price", NumberText(sale.price)},
            {"currency_type", sale.currency},
            {"placement_id", advice.PlacementId},
            {"duration", std::to_string(sale.duration)},
            {"value", "1"},
            {"discount_value", "1"},
            {"sku", sale.productId},
            {"payload", sale.offerId},
            {"item_id", advice.TestVariantId}};
}

}  // namespace

REGISTER(InappRecommendationsManager);

void InappRecommendationsManager::Wake() {
    DontDestroySingleton::Wake();
    const ServiceSettings::RecommendationSettings& settings = ServiceSettings::Main().Recommendations;
    const std::string& id = Application::GetPlatform() == Platform::Android ? settings.myTrackerIdAndroid : settings.myTrackerIdIos;
    // Without an id there is no tracker and no subscription. AskForRecommendations is called only
    // from the two handlers subscribed below, which is why UpdateRecommendations and
    // SendAccountStatus may use _myTracker without checking it.
    if (id.empty()) return;
    _myTracker.emplace(id, timeZoneForTrackEvents, debugMode);
    EventsController::Subscribe<&InappRecommendationsManager::OnPurchaseManagerReady>(this);
    EventsController::Subscribe<&InappRecommendationsManager::OnConsent>(this);
}

void InappRecommendationsManager::Start() {
    // Items go in first, so a set with the same OfferId takes the place of an item.
    ApplyRecommendations(RecommendationsNode::Data().Items);
    ApplyRecommendations(RecommendationsNode::Data().Sets);
}

void InappRecommendationsManager::OnConsent(const OnGdrpAccepted&) {
    // Comes before AskForRecommendations, which may send account_status to the tracker at once.
    ReportService::Start(ReportService::Name::Tracker);
    _hasConsent = true;
    AskForRecommendations();
}

void InappRecommendationsManager::OnPurchaseManagerReady(const PurchaseManagerReady&) {
    _isStoreReady = true;
    AskForRecommendations();
}

// What is sent says how the player plays, and what things cost here.
void InappRecommendationsManager::AskForRecommendations() {
    // The exchange is reached only when both flags are set, so an event that comes too early
    // doesn't use up the one attempt. If consent comes first, _isStoreReady is false and _wasAsked
    // stays false; once the store is ready, the exchange returns false, leaves true behind and the
    // requests go out. A later event finds true and returns here.
    if (!_hasConsent || !_isStoreReady || std::exchange(_wasAsked, true)) return;
    const Json stats = MyTrackerStats::GetStats();
    UpdateRecommendations(stats);
    SendAccountStatus(stats);
}

void InappRecommendationsManager::UpdateRecommendations(const Json& stats) {
    const ServiceSettings::RecommendationSettings& settings = ServiceSettings::Main().Recommendations;
    // Device texts may hold bytes that aren't valid UTF-8. With the replace handler, dump puts a
    // replacement character there, where the default would throw.
    const std::string body = stats.dump(-1, ' ', false, Json::error_handler_t::replace);
    RequestRecommendations(settings.requestUrlForItem, _myTracker->MyTrackerId(), body, Bind<&InappRecommendationsManager::OnItemsAnswered>(this));
    RequestRecommendations(settings.requestUrlForSet, _myTracker->MyTrackerId(), body, Bind<&InappRecommendationsManager::OnSetsAnswered>(this));
}

void InappRecommendationsManager::SendAccountStatus(const Json& stats) const {
    // The service gets numbers and nulls as they are, but the tracker takes texts: null becomes
    // "unknown", a string stays, a number goes through NumberText. An array or object among the
    // stats would throw at get<double>().
    const auto text = [](const Json& value) {
        if (value.is_null()) return std::string("unknown");
        return value.is_string() ? value.get<std::string>() : NumberText(value.get<double>());
    };
    Json texts;
    for (const auto& [key, value] : stats.items()) texts[key] = text(value);
    _myTracker->TrackCustomEvent("account_status", std::move(texts));
}

void InappRecommendationsManager::OnItemsAnswered(const HttpResponse& response) {
    const auto data = Parse<LiveDataForItemResponse>(response);
    // Leaves before the clear below, so a failed request costs neither the saved list nor the map
    // anything.
    if (!data) return;
    std::vector<InappSplitTestData>& items = RecommendationsNode::Data().Items;
    items.clear();
    // ItemOffer has no payload, so the placement_id fills the first two fields.
    for (const ItemData& item : *data)
        items.push_back({item.placement_id, item.placement_id, item.offer.item_id, "offer_" + NumberText(item.offer.discount_price)});
    RecommendationsNode::Save();
    ApplyRecommendations(items);
}

void InappRecommendationsManager::OnSetsAnswered(const HttpResponse& response) {
    const auto data = Parse<LiveDataForSetResponse>(response);
    if (!data) return;
    std::vector<InappSplitTestData>& sets = RecommendationsNode::Data().Sets;
    sets.clear();
    // Each subitem becomes an entry of its own: a set with two subitems gives two entries, which
    // share placement_id and item_id but have their own payload and sku.
    for (const SetData& set : *data)
        for (const SubItem& item : set.offer.subitems) sets.push_back({item.payload, set.placement_id, set.offer.item_id, item.sku});
    RecommendationsNode::Save();
    ApplyRecommendations(sets);
}

// The last entry for an OfferId wins. std::map doesn't move its nodes, so pointers from
// TryGetSplitTestDataForOffer stay valid through this, though the advice they point to may change.
void InappRecommendationsManager::ApplyRecommendations(const std::vector<InappSplitTestData>& recommendations) {
    for (const InappSplitTestData& advice : recommendations) _splitTestDataByOfferId[advice.OfferId] = advice;
}

const InappSplitTestData* InappRecommendationsManager::TryGetSplitTestDataForOffer(const std::string& offerId) {
    const InappRecommendationsManager* manager = Instance();
    if (!manager) return nullptr;
    const auto found = manager->_splitTestDataByOfferId.find(offerId);
    return found == manager->_splitTestDataByOfferId.end() ? nullptr : &found->second;
}

// Null both while there is no manager and when Wake found no id for the platform.
const MyTrackerController* InappRecommendationsManager::Tracker() {
    const InappRecommendationsManager* manager = Instance();
    return manager && manager->_myTracker ? &*manager->_myTracker : nullptr;
}

void InappRecommendationsManager::HandleOfferStartOrEnd(const std::string& offerId, bool isStart) {
    const MyTrackerController* tracker = Tracker();
    const InappSplitTestData* advice = TryGetSplitTestDataForOffer(offerId);
    if (tracker && advice)
        tracker->TrackCustomEvent("offer_trigger", {{"placement_id", advice->PlacementId}, {"payload", offerId}, {"action", isStart ? "start" : "end"}});
}

void InappRecommendationsManager::HandleOfferShowOrHide(const OfferSale& sale, bool isShow) {
    const MyTrackerController* tracker = Tracker();
    const InappSplitTestData* advice = TryGetSplitTestDataForOffer(sale.offerId);
    if (!tracker || !advice) return;
    Json parameters = {{"action", isShow ? "open" : "close"}};
    parameters.update(SaleParameters(sale, *advice));
    tracker->TrackCustomEvent("offer_card", std::move(parameters));
}

void InappRecommendationsManager::HandleOfferPurchaseResult(const OfferSale& sale, bool isSuccess) {
    const MyTrackerController* tracker = Tracker();
    const InappSplitTestData* advice = TryGetSplitTestDataForOffer(sale.offerId);
    if (!tracker || !advice) return;
    Json parameters = SaleParameters(sale, *advice);
    parameters["result"] = isSuccess ? "True" : "False";
    tracker->TrackCustomEvent("purchase_offer", std::move(parameters));
}

// Needs no recommendation, unlike the reports on offers: with a tracker, every purchase handed in
// is told.
void InappRecommendationsManager::HandlePurchaseAnyProduct(const StoreProduct& paid) {
    if (const MyTrackerController* tracker = Tracker()) tracker->TrackPurchaseEvent(paid);
}
