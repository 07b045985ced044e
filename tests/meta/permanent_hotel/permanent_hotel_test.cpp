// The player's own hotel: its zones and decorations, the ways to their looks, and the gifts for crowns.

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/cheats/cheats_utils.h"
#include "meta/menu/menu_world.h"
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"
#include "meta/permanent_hotel/progress_bar_calculator.h"
#include "meta/purchases_manager.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "services/max_controller.h"

namespace {

// A player who has come far, and knows the house.
class PermanentHotelTest : public WorldTest {
protected:
    // The managers and the store exist before the scene is loaded. The house is unlocked and its
    // lesson finished, so a test can press freely, and the three balances begin at zero.
    PermanentHotelTest() {
        SceneObject::Create("managers").AddComponent<UIManager>();
        SceneObject::Create("store").AddComponent<PurchasesManager>();
        CheatsUtils::SetLevel(HotelName::ForestLake, LevelDifficulty::Starting, 40);
        DecorationsNode::Data().PermanentHotelUnlocked = DecorationsNode::Data().PermanentHotelMainTutorCompleted = true;
        for (const ResourceType type : {ResourceType::Gold, ResourceType::Gems, ResourceType::Keys}) SetWallet(type, 0);
        Open();
    }

    // Loads the scene anew, so it also serves to check what the profile keeps and what is decided
    // at loading.
    static void Open() {
        Scenes::Load("Hotel_Permanent");
        Run(0.1);
    }
    // Adds the difference, which may be negative: going from 25 to 0 adds -25.
    static void SetWallet(ResourceType type, int count) { BalanceNode::AddResource(count - BalanceNode::GetResourceCount(type), type); }
    static int Owned(ResourceType type) { return BalanceNode::GetResourceCount(type); }

    // A copy of a template, by its number, as a hasty finger taps it.
    static SceneObject& Copy(const std::string& pool, int number) {
        // Children that are switched off or don't come from the pool are passed over, so the
        // numbers count just the copies in use, in the order of the children. A number that is too
        // high throws.
        std::vector<SceneObject*> copies;
        for (SceneObject* child : Scenes::FindObject(pool)->Children())
            if (child->IsActiveSelf() && child->GetComponent<ObjectPool::IPooled>()) copies.push_back(child);
        return *copies.at(static_cast<std::size_t>(number));
    }
    // Presses twice with no frame between, so each test that buys this way also checks that the
    // second press costs nothing.
    static void Press(const SceneObject& object, const char* button) {
        for (int i = 0; i < 2; i++) object.Find(button)->GetComponent<Button>()->Invoke();
    }
    // Calls the button directly, without asking whether a finger could reach it; Tap is the one
    // that goes through the input.
    static void Touch(const SceneObject& object) { object.GetComponent<Button>()->Invoke(); }
    // On its picture.
    static void Tap(const SceneObject& object) {
        // The picture's centre is turned into a point of the screen, and the touch begins and ends
        // there with a frame between, as the input needs to see both.
        Input::TouchBegins(0, View::Interface().WorldToScreen(object.Find("bubble/icon")->Rect()->WorldCenter()));
        RunFrame();
        Input::TouchEnds(0);
        RunFrame();
    }

    static void EnterHall() {
        Touch(Copy("zones", 0));
        Press(Copy("zones", 0), "enter");
        Run(0.6);
    }
    // Goes all the way to the looks of the hall's first thing. It works with an empty wallet
    // because this thing costs no keys.
    static void OpenRug() {
        EnterHall();
        Scenes::FindObject("look")->GetComponent<Button>()->Invoke();
        Run(0.5);
        Press(Copy("spots", 0), "buy_below");
        Run(0.6);
    }
    // The look's panel; the first look has number 1.
    static SceneObject& Panel(int look) { return Copy("styles", look - 1); }

    static const PermanentZoneConfig& Hall() { return *PermanentHotelConfig::Instance().AllZones().front(); }
    // Gives the config itself, so a test can change how a look is paid for. It has to do so before
    // the looks are opened.
    static PermanentZoneConfig::DecorationSet& Look(int look) {
        return PermanentHotelConfig::Instance().AllZones().front()->Zone.DecorationData.front().DecorationSets[static_cast<std::size_t>(look)];
    }
    static const DecorationsTypeData& Rug() { return *DecorationsNode::GetPermanentHotelDecorationById(0, 0); }
    // Index 0 is the thing without a chosen look, so look 1 has index 1 here and in the config,
    // though its panel is copy 0.
    static bool HasLook(int look) { return Rug().SkinsData.at(static_cast<std::size_t>(look)).isOwned; }
    static int Crowns() { return DecorationsNode::GetCrownsAmount(Hall().Zone); }
    // The picture in the room, not the choice in the profile; while a look is being tried the two
    // differ.
    static std::string Shown() { return Scenes::FindObject("ZoneItem_Id:0")->Find("picture")->GetComponent<Image>()->sprite->Name(); }
};

// The button to the house sits in the menu of the ordinary hotel, so this fixture opens that one.
class PermanentHotelButtonTest : public MenuWorldTest {
protected:
    PermanentHotelButtonTest() : MenuWorldTest(20) {}

    static bool Sees(const char* part) { return Scenes::FindObject("grand_hotel")->Find(part)->IsActive(); }
};

}  // namespace

TEST_F(PermanentHotelButtonTest, LeadsThereWhoKnowsTheHouseAndSaysWhatKeysCanBuy) {
    EXPECT_FALSE(Sees("view"));
    DecorationsNode::Data().IsOldUser = true;
    // Brings the profile in line with the config, before the first thing's entry is used.
    DecorationsNode::UpdatePermanentHotelDataSet(PermanentHotelConfig::Instance());
    DecorationsNode::GetPermanentHotelDecorationById(0, 0)->isPurchased = true;  // it cost nothing
    EventsController::Fire(Game_Clear{true});
    EXPECT_TRUE(Sees("view"));
    EXPECT_FALSE(Sees("view/mark"));
    // The cheapest thing still for sale costs 5 keys, so the mark is there with 5 and goes with 4.
    // The free thing was marked as bought, or there would be something to get without keys.
    BalanceNode::AddResource(5, ResourceType::Keys);
    EXPECT_TRUE(Sees("view/mark"));
    BalanceNode::RemoveResource(1, ResourceType::Keys);
    EXPECT_FALSE(Sees("view/mark"));
}

TEST_F(PermanentHotelTest, KeysBuyEachZoneAndThingOnce) {
    SetWallet(ResourceType::Keys, 60);
    const SceneObject& restaurant = *Scenes::FindObject("stage_2")->Find("wings/restaurant");
    EXPECT_TRUE(restaurant.Child("asleep")->IsActive());
    // The zone costs 25 keys, so 60 become 35 despite the double press.
    Press(Copy("zones", 1), "plate/buy");
    Run(1);
    EXPECT_FALSE(restaurant.Child("asleep")->IsActive()) << "outside one sees what is open";
    EXPECT_EQ(Owned(ResourceType::Keys), 35);
    EXPECT_TRUE(DecorationsNode::GetPermanentHotelZoneById(1)->isOwned);
    // 35 keys are too few for this zone, and it must stay closed.
    Press(Copy("zones", 4), "plate/buy");  // costs more
    EXPECT_FALSE(DecorationsNode::GetPermanentHotelZoneById(4)->isOwned);

    EnterHall();
    Scenes::FindObject("look")->GetComponent<Button>()->Invoke();
    Run(0.5);
    Press(Copy("spots", 1), "buy_below");
    // The thing costs 5 keys, and again the second press takes none.
    EXPECT_EQ(Owned(ResourceType::Keys), 30);
    EXPECT_TRUE(DecorationsNode::GetPermanentHotelDecorationById(0, 1)->isPurchased);
}

TEST_F(PermanentHotelTest, OnlyPricesSellAndWhatDoesNotAnswerDoesNotClickEither) {
    int clicks = 0;
    // Counts the taps that a button really answered. Buttons that the test invokes directly don't
    // pass here, which is why the count is just 1 at the end.
    Pointing::Tapping().Add(Bind(nullptr, [&](const Selectable&) { clicks++; }));
    SetWallet(ResourceType::Keys, 60);
    Tap(Copy("zones", 1));
    EnterHall();
    Scenes::FindObject("look")->GetComponent<Button>()->Invoke();
    Run(1);
    // The thing isn't bought yet, so a tap on its picture neither sells it nor clicks; that is for
    // the price button.
    Tap(Copy("spots", 1));
    EXPECT_EQ(Owned(ResourceType::Keys), 60);
    EXPECT_EQ(clicks, 0);

    Press(Copy("spots", 1), "buy_below");
    Run(1);
    Scenes::FindObject("leave_styles")->GetComponent<Button>()->Invoke();
    Run(1);
    // Now it is bought, and the same tap opens its looks.
    Tap(Copy("spots", 1));
    EXPECT_EQ(clicks, 1);
}

TEST_F(PermanentHotelTest, WhatWasBoughtStaysOpenIfOthersGetItLater) {
    DecorationsNode::GetPermanentHotelDecorationById(0, 0)->isPurchased = true;
    // Moves the condition for this thing to a hotel the player hasn't reached. As it is bought
    // already, its looks must open all the same.
    PermanentHotelConfig::Instance().AllZones().front()->Zone.DecorationData.front().LevelOpen._locationName = HotelName::Submarine;
    EnterHall();
    Scenes::FindObject("look")->GetComponent<Button>()->Invoke();
    Run(1);
    Tap(Copy("spots", 0));
    EXPECT_TRUE(Scenes::FindObject("leave_styles")->IsActive());
}

TEST_F(PermanentHotelTest, TheHouseWakesWithTheHall) {
    const auto isSeen = [](const char* stage) { return Scenes::FindObject(stage)->IsActive(); };
    EXPECT_TRUE(isSeen("stage_2"));
    // Gives the first look to everything in the hall. The stage of the house is chosen when the
    // scene is loaded, so each change is followed by Open.
    for (std::size_t thing = 0; thing < Hall().Zone.DecorationData.size(); thing++)
        DecorationsNode::GetPermanentHotelDecorationById(0, static_cast<int>(thing))->SkinsData[1].isOwned = true;
    Open();
    EXPECT_TRUE(isSeen("stage_3"));
    DecorationsNode::Data().PermanentHotelUnlocked = false;
    Open();
    EXPECT_TRUE(isSeen("stage_1"));
}

TEST_F(PermanentHotelTest, ATriedLookGoesAgainAndABoughtOneStays) {
    SetWallet(ResourceType::Gold, 200);
    OpenRug();
    // One touch on the panel only tries the look on: the room shows it, while the profile keeps
    // index 0. Leaving brings the old picture back at once.
    Touch(Panel(3));
    EXPECT_EQ(Shown(), "rug_3");
    EXPECT_EQ(Rug().choosedSkin, 0);
    Scenes::FindObject("leave_styles")->GetComponent<Button>()->Invoke();
    EXPECT_EQ(Shown(), "rug_0");

    Run(0.5);
    Touch(Copy("spots", 0));
    Press(Panel(2), "buy");
    // Look 2 costs 150 gold, so 50 of the 200 are left.
    EXPECT_EQ(Owned(ResourceType::Gold), 50);
    Open();
    // After loading again, the bought look must come from the profile.
    EnterHall();
    EXPECT_EQ(Shown(), "rug_2");
}

TEST_F(PermanentHotelTest, TheLastGemIsSpentOnce) {
    SetWallet(ResourceType::Gems, 3);
    OpenRug();
    // Look 3 costs 3 gems and brings 3 crowns. The second press finds the look owned, so it
    // neither asks for gems again nor opens the shop.
    Press(Panel(3), "buy");
    EXPECT_EQ(Owned(ResourceType::Gems), 0);
    EXPECT_EQ(Crowns(), 3);
    const DecorationsNode::ZoneConfig& hall = Hall().Zone;
    // Obtaining a look twice is refused and adds no crowns, whichever way the second one was paid
    // for.
    EXPECT_FALSE(DecorationsNode::ObtainPermanentHotelSkin(hall, hall.DecorationData.front(), 3));  // a purchase that comes late
    EXPECT_EQ(Crowns(), 3);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    // There is no gold, so the press leads to the shop and the look stays unowned.
    Press(Panel(2), "buy");
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
    EXPECT_FALSE(HasLook(2));
}

TEST_F(PermanentHotelTest, AVideoPaysForALookEvenIfThePlayerHasLeftIt) {
    // The ads need their settings before the controller is created, and they start with the event
    // below.
    AdsConfigManager::Main().MaxSettings = {Application::Identifier(), "", "film", "film"};
    MaxController::Instance();
    RunFrame();
    EventsController::Fire(BehaviorsInitializedEvent{});
    Run(0.1);
    // The way of paying is changed before the looks are opened, so that the panel is built with
    // it.
    Look(2).Resource = ResourceType::Ads;
    OpenRug();
    Panel(2).Find("buy")->GetComponent<Button>()->Invoke();
    // The player leaves while the video is still on its way; eight seconds later the look must be
    // owned, counted and put on.
    Scenes::FindObject("leave_styles")->GetComponent<Button>()->Invoke();
    Run(8);
    EXPECT_TRUE(HasLook(2));
    EXPECT_EQ(Crowns(), 2);
    EXPECT_EQ(Shown(), "rug_2");
}

TEST_F(PermanentHotelTest, MoneyPaysForALookOnce) {
    Look(2).Resource = ResourceType::DirectedInapp;
    Look(2).InappId = "offer_1";
    OpenRug();
    // The same look is tried twice. A cancelled payment gives nothing and leaves the button
    // usable, so the second round can start from the same state and pay.
    for (const char* answer : {"store_cancel", "store_confirm"}) {
        EXPECT_FALSE(HasLook(2));
        Panel(2).Find("buy")->GetComponent<Button>()->Invoke();
        Run(0.1);
        Scenes::FindObject(answer)->GetComponent<Button>()->Invoke();
        Run(0.1);
    }
    EXPECT_TRUE(HasLook(2));
    EXPECT_EQ(Crowns(), 2);
    // The purchase is counted once in the settings.
    EXPECT_EQ(StoredSettings::GetInt("BoughtInappDecor"), 1);
    Run(4);
    EXPECT_EQ(Shown(), "rug_2");
}

// The three looks bring 1 + 2 + 3 = 6 crowns, which is enough for the gifts at 3 and at 6. They
// also use up the 150 gold and 3 gems, so what is in the wallet later comes from the gifts.
TEST_F(PermanentHotelTest, EachGiftForCrownsIsGivenOnceAndInOrder) {
    SetWallet(ResourceType::Gold, 150);
    SetWallet(ResourceType::Gems, 3);
    OpenRug();
    Touch(Panel(1));  // a free one is taken by a tap on it
    Press(Panel(2), "buy");
    Press(Panel(3), "buy");
    EXPECT_EQ(Crowns(), 6);
    const auto takeGift = [] {
        // Waits up to six seconds for the box to come, then a second more before it is touched.
        Until([] { return UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow); }, 6);
        Run(1);
        SceneObject& chest = *Scenes::FindObject("box_unlock(Clone)");
        // The number of crowns changes while a gift is open. That must neither give the same gift
        // again nor skip the next one.
        DecorationsNode::AddCrowns(Hall().Zone, 1);  // a video that was slow to begin has paid for a further look
        Input::TouchBegins(0, {640, 300});
        RunFrame();
        Input::TouchEnds(0);
        Run(3);
        Press(chest, "obtain");
        Run(0.3);
    };
    takeGift();  // for 3 crowns
    EXPECT_EQ(Owned(ResourceType::Gems), 1);
    EXPECT_EQ(Owned(ResourceType::Gold), 0);
    // The gem is still one, so the second box holds the second gift: 150 gold.
    takeGift();  // for 6
    EXPECT_EQ(Owned(ResourceType::Gems), 1);
    EXPECT_EQ(Owned(ResourceType::Gold), 150);
    // Time enough for a third box to come, if there were one. The blocker must be gone as well, or
    // the house would take no more touches.
    Run(5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_FALSE(Scenes::FindObject("permanent_hotel")->Find("blocker")->IsActive());
}

TEST(ProgressBarCalculatorTest, TheWayBetweenTwoGiftsIsEven) {
    const auto gift = [](int crowns, int percent) {
        PermanentHotelConfig::GiftSettings settings;
        settings.CrownCount = crowns;
        settings.positionOnBarPercent = percent;
        return settings;
    };
    ProgressBarCalculator bar;
    // Without any gifts the bar is full.
    EXPECT_EQ(bar.CalculateProgress(0), 1);
    // The share grows evenly between neighbours. 20 crowns are halfway from 10 to 30, so the share
    // is halfway from 0.2 to 0.5, which is 0.35; 45 lies halfway from 30 to 60 and gives 0.75.
    // Beyond the last gift it stays at 1.
    bar.InitProgressParts({gift(10, 20), gift(30, 50), gift(60, 100)});
    for (const auto& [crowns, share] : std::map<int, float>{{0, 0}, {10, 0.2f}, {20, 0.35f}, {45, 0.75f}, {60, 1}, {70, 1}})
        EXPECT_FLOAT_EQ(bar.CalculateProgress(crowns), share) << crowns;
    // A first gift at 0 crowns leaves no way before it to divide, so the share is simply its own
    // place, 10 percent.
    bar.InitProgressParts({gift(0, 10), gift(10, 100)});  // nothing is divided by zero
    EXPECT_FLOAT_EQ(bar.CalculateProgress(0), 0.1f);
}
