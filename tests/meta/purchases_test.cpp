#include <filesystem>

#include "engine/base/application.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/inapp_config.h"
#include "framework/time/network_time.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "platform/stand_in.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/decorations_node.h"
#include "profile/immortality_node.h"
#include "profile/money_box_node.h"
#include "profile/profile_manager.h"
#include "profile/purchases_node.h"
#include "world.h"

namespace {

class PurchasesTest : public WorldTest {
protected:
    PurchasesTest() { StartGame(); }

    // The 0.1 seconds are enough for products still waiting in the store to be handed over: tests
    // read the balance right after a restart, without running on themselves.
    static void StartGame() {
        SceneObject::Create("Managers").AddComponent<TimersManager>();
        SceneObject::Create("Store").AddComponent<PurchasesManager>();
        Run(0.1);
    }
    // The process ends at once: only what is on the disk is left.
    static void KillAndStartAgain() {
        Frame::Reset();
        StartGame();
    }

    // The answer is the name of a button in the store's dialog. What FindObject returns is used
    // without a check, so tests that expect no dialog call BuyProduct themselves.
    static void Buy(const std::string& id, const char* answer = "store_confirm") {
        PurchasesManager::BuyProduct(*PurchasesManager::Get(id));
        Scenes::FindObject(answer)->GetComponent<Button>()->Invoke();
        RunFrame();
    }
    static UniversalInapp& Universal(const std::string& id) { return dynamic_cast<UniversalInapp&>(*PurchasesManager::Get(id)); }
    static int Gems() { return BalanceNode::Data().Gems; }
};

// Notes the keys of products delivered after it was created. They are kept as text, so nothing
// depends on how long the event's product lives.
struct Heard : Tracked {
    std::vector<std::string> keys;
    Heard() { EventsController::Subscribe<&Heard::Hear>(this); }
    void Hear(const InAppPurchaseEvent& event) { keys.push_back(event.product->PurchaseKey()); }
};

}  // namespace

// Ended 1 second into a delay of 5, the purchase is paid but not delivered, so the first restart
// has to bring it and the second must not repeat it.
TEST_F(PurchasesTest, PaidGemsArriveOnceWheneverTheGameEnds) {
    const int gems = Gems();
    StandIn::Set("store", StandIn::Mood::Ok, 5);
    Buy("gems_prod_1");
    Run(1);
    EXPECT_EQ(Gems(), gems);

    KillAndStartAgain();
    EXPECT_EQ(Gems(), gems + 40) << "the first gems come double";
    KillAndStartAgain();
    EXPECT_EQ(Gems(), gems + 40);

    // The pack holds 20 gems: the first purchase gave 2 * 20 = 40, this one gives the plain 20,
    // which makes 60.
    Buy("gems_prod_1");
    Run(0.1);
    EXPECT_EQ(Gems(), gems + 60);
    EXPECT_EQ(PurchasesNode::Data().PurchasesCount, 2);
    KillAndStartAgain();
    EXPECT_EQ(Gems(), gems + 60);
}

// Paid hours need the right time, and the cloud's copy may take the profile's place. But a sign-in can take for ever.
TEST_F(PurchasesTest, TheStoreDeliversOnceClockAndCloudAreReady) {
    const int gems = Gems();
    StandIn::Set("store", StandIn::Mood::Ok, 5);
    Buy("big_bundle");
    // The restart is spelled out because clock, sign-in and cloud must be set up between the reset
    // and the start of the managers.
    Frame::Reset();
    DeviceTime::Set(DateTime(2026, 12, 22, 12, 0, 0), 1000, TimeSpan(-8, 0, 0));
    NetworkTime::TrustDevice();
    StandIn::Set("time", StandIn::Mood::Ok, 3);
    StandIn::Set("sign-in", StandIn::Mood::Silent);
    StoredSettings::SetInt("PlayGamesFirebaseLoggedIn", 1);
    SceneObject& managers = SceneObject::Create("More managers");
    managers.AddComponent<TimeHelper>();
    managers.AddComponent<CloudSaveController>();
    StartGame();
    FirebaseStorageManager::Instance().Initialize();
    // The clock answers after 3 seconds but the sign-in stays silent, so after 10 seconds the
    // bundle is still held back. By 21 seconds the wait for the sign-in has ended without an
    // answer, and the bundle arrives with 2 * 300 gems.
    Run(10);
    EXPECT_EQ(Gems(), gems);
    Run(11);
    EXPECT_EQ(Gems(), gems + 600);
    EXPECT_NEAR(ImmortalityNode::ImmortalLeftTime().Seconds(), 6 * 3600, 5);
    EXPECT_EQ(PurchasesManager::GetPrice("gems_prod_1"), 1.99f);
}

TEST_F(PurchasesTest, ADeliveryThatTheStoreRepeatsGivesNothingMore) {
    const int gems = Gems();
    StandIn::Set("store", StandIn::Mood::Ok, 5);
    Buy("gems_prod_2");
    // The store notes under this key that a product is paid and not yet handed over. It has to be
    // read before the run, since the handover removes it.
    const std::string key = "StandInStorePaid_gems_prod_2", transaction = StoredSettings::GetString(key);
    Run(6);
    StoredSettings::SetString(key, transaction);  // the game ended before the store heard that it was handed over
    RunFrame();
    KillAndStartAgain();
    // The same transaction came again, but the profile already holds it. The key must be gone all
    // the same, otherwise the store would repeat the delivery at the next start.
    EXPECT_EQ(Gems(), gems + 120);
    EXPECT_FALSE(StoredSettings::Has(key));
}

TEST_F(PurchasesTest, WhatCouldNotBeSavedIsGivenAtTheNextStart) {
    const int gems = Gems();
    const std::string save = ProfileManager::GetSavePath();
    std::filesystem::remove(save);
    // A folder takes the place of the save file, and the one inside keeps it from being empty, so
    // it can't simply be removed or replaced by a file.
    std::filesystem::create_directories(save + "/in the way");
    Universal("offer_1").SetGemsInapp(30);
    Buy("offer_1");
    Run(0.1);
    EXPECT_EQ(Gems(), gems + 30);
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("can't write")));
    // Up to here the gems exist only in memory. With the path clear, the first restart gets them
    // from the store again and saves them; the second shows that they aren't given twice.
    std::filesystem::remove_all(save);
    for (int start = 0; start < 2; start++) {
        KillAndStartAgain();
        EXPECT_EQ(Gems(), gems + 30);
    }
}

TEST_F(PurchasesTest, NobodyPaysForWhatTheFullPhoneWouldForget) {
    const std::string inTheWay = Application::PersistentDataPath() + "/settings.json.new";
    // The folder bears the name of the file that new settings are written to. What offer_1 stands
    // for can't be stored then, so the purchase must stop before the player can pay.
    std::filesystem::create_directory(inTheWay);
    Universal("offer_1").SetGemsInapp(30);
    PurchasesManager::BuyProduct(*PurchasesManager::Get("offer_1"));
    EXPECT_FALSE(Scenes::FindObject("store_confirm"));
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("can't write")));
    std::filesystem::remove(inTheWay);
    PurchasesManager::BuyProduct(*PurchasesManager::Get("offer_1"));
    EXPECT_TRUE(Scenes::FindObject("store_confirm"));
}

TEST_F(PurchasesTest, NothingIsGivenOrLostIfNothingWasPaid) {
    const int gems = Gems();
    Buy("gems_prod_1", "store_cancel");
    StandIn::Set("store", StandIn::Mood::Fail);
    Buy("gems_prod_1");
    Run(0.1);
    StandIn::Set("store", StandIn::Mood::Ok);
    KillAndStartAgain();
    EXPECT_EQ(Gems(), gems);
    EXPECT_FALSE(BalanceNode::Data().IsClaimedGemMultiplyPurchase);
    EXPECT_EQ(PurchasesNode::Data().PurchasesCount, 0);
    EXPECT_TRUE(Store::CanBuy("gems_prod_1"));
}

TEST_F(PurchasesTest, AStoreThatDoesNotAnswerDeliversAtTheNextStart) {
    const int gems = Gems();
    StandIn::Set("store", StandIn::Mood::Silent);
    Buy("gems_prod_1");
    Run(61);
    EXPECT_EQ(Gems(), gems);
    PurchasesManager::BuyProduct(*PurchasesManager::Get("gems_prod_1"));
    EXPECT_FALSE(Scenes::FindObject("store_confirm")) << "paid twice";
    StandIn::Set("store", StandIn::Mood::Ok);
    KillAndStartAgain();
    EXPECT_EQ(Gems(), gems + 40);
}

TEST_F(PurchasesTest, WhoStartsWithoutAConnectionFindsTheStoreOpenOnceItIsBack) {
    Application::SetInternet(false);
    StandIn::Set("store", StandIn::Mood::Fail);
    KillAndStartAgain();
    // Cut off again, so that the five seconds pass without a connection whatever the restart did
    // to the setting. Afterwards only the connection changes, so the manager has to try the store
    // again by itself.
    Application::SetInternet(false);
    Run(5);
    EXPECT_FALSE(PurchasesManager::IsInitialized());
    Application::SetInternet(true);
    Run(2);
    EXPECT_TRUE(PurchasesManager::IsForSale("gems_prod_1"));
}

// One product of the store sells many things: what counts is what stood there when the player pressed buy.
TEST_F(PurchasesTest, AUniversalProductGivesWhatThePlayerChose) {
    const int tokens = BalanceNode::Data().Tokens, gems = Gems();
    StandIn::Set("store", StandIn::Mood::Ok, 1);
    Universal("offer_1").SetInspectorInapp(HotelName::Island);
    Buy("offer_1");
    Universal("offer_1").SetGemsInapp(500);  // another screen opened meanwhile
    Heard heard;
    Run(1.1);
    EXPECT_TRUE(PurchasesNode::Data().PurchasedOffInspector[HotelName::Island]);
    EXPECT_THAT(heard.keys, testing::ElementsAre("Inspector_Island"));

    // Nobody sets the token again after the restart, so what lift_token stands for has to come
    // from the disk.
    Universal("lift_token").SetTokenInapp();
    Buy("lift_token");
    KillAndStartAgain();
    EXPECT_EQ(BalanceNode::Data().Tokens, tokens + 1);
    EXPECT_EQ(Gems(), gems);
}

// Meanwhile another profile with an empty one may have taken over.
TEST_F(PurchasesTest, ThePiggyBankGivesWhatWasOnItsButton) {
    const int gems = Gems();
    StandIn::Set("store", StandIn::Mood::Ok, 1);
    MoneyBoxNode::Data().moneyBoxGemCount = 40;
    Buy("money_box");
    MoneyBoxNode::Data().moneyBoxGemCount = 0;
    // The emptied bank goes to the disk before the kill, otherwise the restart might load the 40
    // again and prove nothing.
    MoneyBoxNode::Save();
    ProfileManager::Save(true);
    KillAndStartAgain();
    Run(1);
    EXPECT_EQ(Gems(), gems + 40);
}

TEST_F(PurchasesTest, ALookForThePermanentHotelArrivesWithoutItsScreen) {
    StandIn::Set("store", StandIn::Mood::Ok, 1);
    Universal("offer_1").SetPermanentHotelDecorationInapp(0, 1, 2, "offer_1");
    Buy("offer_1");
    for (int start = 0; start < 2; start++) {
        KillAndStartAgain();
        const PermanentHotelZoneSaveToken& hall = *DecorationsNode::GetPermanentHotelZoneById(0);
        EXPECT_EQ(hall.crownsAmount, 2);
        EXPECT_TRUE(hall.DecorationsData[1].SkinsData[2].isOwned);
        EXPECT_EQ(hall.DecorationsData[1].choosedSkin, 2);
    }
}

TEST_F(PurchasesTest, WhatNobodyCanGiveWaitsInTheStore) {
    StandIn::Set("store", StandIn::Mood::Ok, 1);
    Universal("offer_2").SetGemsInapp(10);
    Buy("offer_2");
    // Without this entry there is no telling what was paid for. It has to go after Buy, which
    // writes it, and before the delivery a second later.
    StoredSettings::Delete("PurchaseTarget_offer_2");
    Run(1.1);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Nobody knows what offer_2 gives")));
    EXPECT_TRUE(Store::Find("offer_2")->IsPaid());
    EXPECT_EQ(PurchasesNode::Data().PurchasesCount, 0);
}

TEST_F(PurchasesTest, ABundleGivesAllItHoldsWithoutAShop) {
    const int gems = Gems(), candies = BoostersNode::GetBoosterCount(BoosterType::Candies), wands = BoostersNode::GetBoosterCount(BoosterType::Wand);
    Buy("big_bundle", "store_cancel");
    EXPECT_EQ(AnalyticsNode::Data().PurchasedGems, 0);
    Buy("big_bundle");
    Run(0.1);
    // The bundle's 300 gems are doubled as a first purchase, while the analytics count the plain
    // 300.
    EXPECT_EQ(Gems(), gems + 600);
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Candies), candies + 6);
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Wand), wands + 6);
    EXPECT_NEAR(ImmortalityNode::ImmortalLeftTime().Seconds(), 6 * 3600, 5);
    EXPECT_EQ(AnalyticsNode::Data().PurchasedGems, 300);
}

TEST_F(PurchasesTest, OnlyGemsAreAFirstPurchase) {
    const int gold = BalanceNode::Data().Coins;
    Buy("gold_prod_1");
    Run(0.1);
    EXPECT_EQ(BalanceNode::Data().Coins, gold + 1000);
    EXPECT_FALSE(BalanceNode::Data().IsMadeFirstPurchase);
    EXPECT_EQ(BalanceNode::Data().IsMadePurchaseBefore30Level, 1);
    Buy("gems_prod_1");
    Run(0.1);
    EXPECT_TRUE(BalanceNode::Data().IsMadeFirstPurchase);
}

TEST_F(PurchasesTest, PricesComeFromTheStoreOnceItAnswers) {
    EXPECT_EQ(PurchasesManager::GetPriceString(*PurchasesManager::Get("gems_prod_1")), "1.99<nbsp>USD");
    EXPECT_EQ(PurchasesManager::GetCurrencyCode(), "USD");
    EXPECT_FLOAT_EQ(PurchasesManager::GetPrice("unknown"), 5.99f);

    Frame::Reset();
    // Set after the reset and before the start, so that the managers meet a failing store from the
    // beginning and get neither price nor currency.
    StandIn::Set("store", StandIn::Mood::Fail);
    StartGame();
    const IProduct& product = *PurchasesManager::Get("gems_prod_1");
    EXPECT_EQ(PurchasesManager::GetPriceString(product), "Buy");
    EXPECT_EQ(PurchasesManager::GetCurrencyCode(), "");
    PurchasesManager::BuyProduct(product);
    EXPECT_FALSE(Scenes::FindObject("store_confirm"));
}

// Each product of the tables can be bought, and is there once.
TEST_F(PurchasesTest, TheStoreHasAllThatTheTablesSell) {
    std::vector<std::string> ids;
    for (const RealMoneyInapp& row : InappConfigManager::Main().RealInApps) ids.push_back(row.ShopId);
    for (const BundleInApp& row : InappConfigManager::Main().Bundles) ids.push_back(row.ShopId);
    for (const std::string& id : ids) {
        EXPECT_TRUE(Store::CanBuy(id)) << id;
        EXPECT_EQ(std::ranges::count(ids, id), 1) << id;
    }
}
