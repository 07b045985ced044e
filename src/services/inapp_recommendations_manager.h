#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/json.h"
#include "framework/core/dont_destroy_singleton.h"
#include "profile/recommendations_node.h"
#include "services/my_tracker_controller.h"

struct HttpResponse;
struct OnGdrpAccepted;
struct PurchaseManagerReady;
struct StoreProduct;

// What an offer is sold as.
struct OfferSale {
    std::string offerId;
    int duration = 0;  // seconds; as SpecialOfferConfig has it
    std::string productId;
    float price = 0, fullPrice = 0;  // with the discount and without
    std::string currency;
};

// A service says which product of the store suits the player for which offer. It is asked once in each run; what it said
// last is kept. A tracker hears what became of it. Without a tracker's id nobody is asked or told anything.
class InappRecommendationsManager : public DontDestroySingleton<InappRecommendationsManager> {
public:
    static const InappSplitTestData* TryGetSplitTestDataForOffer(const std::string& offerId);  // or none

    // Only offers with a recommendation are reported.
    static void HandleOfferStartOrEnd(const std::string& offerId, bool isStart);
    static void HandleOfferShowOrHide(const OfferSale& sale, bool isShow);
    static void HandleOfferPurchaseResult(const OfferSale& sale, bool isSuccess);
    static void HandlePurchaseAnyProduct(const StoreProduct& paid);

protected:
    void Wake() override;
    void Start() override;

private:
    static const MyTrackerController* Tracker();  // or none
    void OnConsent(const OnGdrpAccepted& event);
    void OnPurchaseManagerReady(const PurchaseManagerReady& event);
    void AskForRecommendations();
    void UpdateRecommendations(const Json& stats);
    void SendAccountStatus(const Json& stats) const;
    void OnItemsAnswered(const HttpResponse& response);
    void OnSetsAnswered(const HttpResponse& response);
    void ApplyRecommendations(const std::vector<InappSplitTestData>& recommendations);

    int timeZoneForTrackEvents = 0;  // hours
    bool debugMode = false;

    std::map<std::string, InappSplitTestData> _splitTestDataByOfferId;
    std::optional<MyTrackerController> _myTracker;
    bool _hasConsent = false, _isStoreReady = false, _wasAsked = false;

    DESCRIBE(InappRecommendationsManager, (Component), (timeZoneForTrackEvents, debugMode))
};
