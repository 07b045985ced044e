#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/date_time.h"
#include "profile/analytics_node.h"
#include "shared/hotel_name.h"
#include "shared/offer_show_reasons.h"

struct SpecialOfferConfig;

// A running offer.
struct OfferTimer {
    std::string Id;  // the offer's name
    std::shared_ptr<TimerTask> Timer;
    bool IsLastChance = false;  // it ran out while the game was closed, and was prolonged

    DESCRIBE(OfferTimer, (), (Id, Timer, IsLastChance))
};

// When an offer was last shown, and why.
struct OfferInfo {
    int PurchasesCount = 0;
    int LastLevelActivated = 0;
    DateTime LastTimeActivated;
    RGroup CurrentChoosedRGroup = RGroup::R_0_LastPurchaseMore72Hrs;
    MGroup CurrentChoosedMGroup = MGroup::M_0_NotPayed;
    OfferShowReasons CurrentReasonToShow = OfferShowReasons::WinLevel;

    DESCRIBE(OfferInfo, (), (PurchasesCount, LastLevelActivated, LastTimeActivated, CurrentChoosedRGroup, CurrentChoosedMGroup, CurrentReasonToShow))
};

// A purchase as the store delivered it. Two devices can each have some that the other lacks: when their profiles meet,
// the one that goes on makes up for it.
struct GrantedPurchase {
    std::string Transaction, Product;
    std::string Target;  // what a product sold that can sell many things
    double Price = 0;
    std::string Currency;
    int Gems = 0;  // that it brought, with all that came on top
    int EventGold = 0;

    DESCRIBE(GrantedPurchase, (), (Transaction, Product, Target, Price, Currency, Gems, EventGold))
};

struct PurchasesDataContainer {
    std::vector<OfferTimer> ActiveOfferTimers, ActiveEventOfferTimers;
    std::map<std::string, int> PurchasedOffers;
    std::map<std::string, OfferInfo> ActiveOffersInfo, ActiveEventOffersInfo;
    std::map<HotelName, bool> PurchasedOffInspector;  // the inspector stays away
    std::vector<std::string> OnceActivatedOffersInfo;
    bool WasPellarinSkinPurchased = false;
    bool WasPellarinSkinGodPurchased = false;
    bool WasСhristmasDecorPurchased = false;  // saves have a Cyrillic С in this name
    double MoneySpent = 0;                    // in the store's prices
    std::string Currency;                     // of the first purchase
    int PurchasesCount = 0;
    std::vector<std::string> GrantedTransactions;  // the latest ones: the store may deliver a purchase twice
    std::vector<GrantedPurchase> GrantedPurchases;  // the latest of all devices: what isn't among the former is still to be given

    DESCRIBE(PurchasesDataContainer, (), (ActiveOfferTimers, ActiveEventOfferTimers, PurchasedOffers, ActiveOffersInfo, ActiveEventOffersInfo,
                                          PurchasedOffInspector, OnceActivatedOffersInfo, WasPellarinSkinPurchased, WasPellarinSkinGodPurchased,
                                          WasСhristmasDecorPurchased, MoneySpent, Currency, PurchasesCount, GrantedTransactions, GrantedPurchases))
};

// Running offers and money spent. Offers of a live event are kept apart from the others.
class PurchasesNode : public ProfileNode<PurchasesDataContainer, PurchasesNode> {
public:
    static PurchasesDataContainer GetDefaultData() { return {}; }
    static void Join(PurchasesDataContainer& ours, const PurchasesDataContainer& theirs);
    // What purchases have brought that one device has given and the other hasn't.
    static int EventGoldOnlyGrantedIn(const PurchasesDataContainer& one, const PurchasesDataContainer& other);

    static void EnableOfferForTime(const std::string& offer, int sec);  // -1: without end
    static void DisableOffer(const std::string& offer);  // wherever it runs
    static void CheckAfterOffline();

    // Of the session in progress. None or an empty text if it doesn't run.
    static OfferTimer* GetOfferTimerInfo(const std::string& offer);
    static OfferTimer* GetOfferTimerInfo(const std::vector<std::string>& offers);  // the first that runs
    static std::string GetAvailableOfferId(const std::vector<std::string>& offers);
    static bool IsHasActiveEventOffer() { return !Data().ActiveEventOfferTimers.empty(); }

    // Showings.
    static void SetOfferActivated(const std::string& offer, OfferShowReasons reason);
    static int GetOfferShowlevel(const std::string& offer);  // -1: never shown
    static std::optional<DateTime> GetOfferActivatedTime(const std::string& offer);  // in any session
    static bool IsOfferOnceActivated(const std::string& offer);  // outside live events, or in this one
    static bool IsOneOfOffersOnceActivated(const std::vector<std::string>& offers);

    // Purchases.
    static void SaveBuyedOffer(const std::string& offer);
    static bool IsOfferPurchased(const std::string& offer);
    static void StoreMoneySpent(double money, const std::string& currency);
    static std::pair<double, std::string> GetMoneySpentInfo() { return {Data().MoneySpent, Data().Currency}; }
    static bool IsTransactionGranted(const std::string& id);
    static void SetTransactionGranted(const std::string& id);
    static void AddPurchase(const GrantedPurchase& purchase);  // unless it is known
    static void PurchaseSkin();
    static void PurchaseSkinGod();
    static void PurchaseChristmasDecor();
    static void PurchaseOffInspector(HotelName hotel);

    // Offers that wait to be shown, or none.
    static const SpecialOfferConfig *OneTimeOfferToShow, *OneTimeEventOfferToShow, *NewTimerOfferToShow, *NewEventTimerOfferToShow;
};
