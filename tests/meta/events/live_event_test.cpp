/*
 * Follows a weekly live event from its announcement to the payout, with the clock moved on by
 * Pass() and the game's own windows and buttons in use. The fixture sets the timetable so that the
 * event is announced but not yet begun; a test that needs it running passes 23 hours and then
 * enters it, by the window or through GameEventsNode. Inside, the same hotel shows other
 * resources, upgrades and progress, and many checks are about keeping those apart from the hotel's
 * own. The state lies in GameEventsNode, and the menu's button, the wallet and the event window
 * are read to see whether they follow it.
 */
#include <algorithm>

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "events/records/meta_events.h"
#include "framework/config/game_events_config.h"
#include "framework/layout/text_icons.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_rules.h"
#include "framework/time/time_helper.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/events/game_event_window.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/menu_world.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "profile/at_event_level_data.h"
#include "profile/game_events_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_node.h"
#include "profile/upgrades_node.h"
#include "session/level_rewards.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/gift_text.h"

namespace {

// The first hotel, where the harvest fair takes place each week.
class LiveEventTest : public MenuWorldTest {
protected:
    LiveEventTest() : MenuWorldTest(20) {
        // The clock starts 23 hours before day 3, 11:00. That lies within the 24 hours of
        // preparation, so the event is already announced. The Run() at the end takes a little off,
        // hence the "22 h 59m" on the button.
        GameEventsConfig& table = GameEventsConfigManager::Main();
        table.EventsOrderPool = {GameEventName::SecondEvent};
        table.eventPreparationTimeHours = 24;
        table.eventStartDay = 3, table.eventStartHours = 11;  // tomorrow
        table.eventEndDay = 5, table.eventEndHours = 20;
        GameEventsNode::CheckForConfigUpdates();
        Offer(GameEventsGroup::B_reward_common);
        Run(1.1);
    }

    // Puts the player into a group of the split test, then has the node check again whether events
    // are unlocked for him.
    static void Offer(GameEventsGroup group) {
        auto& test = *BehaviorsManager::GetBehavior<GameEventsBehavior>();
        test.isTesting = test.Enabled = true;
        test.CurrentVariant = static_cast<int>(group);
        GameEventsNode::CheckForEventsUnlocked();
    }
    static std::string Label() { return Says("hotel_menu/event/view/label"); }
    static bool IsMarked() { return Scenes::FindObject("hotel_menu")->Find("event/view/mark")->IsActive(); }
    // The part before the first '/' names an object in the scene, the rest is a path below it, so
    // the path needs at least one '/'. A button that isn't interactable is left alone, as a finger
    // would find it, and a test can press one to show that nothing happens.
    static void Press(const std::string& path) {
        Button* button = Scenes::FindObject(path.substr(0, path.find('/')))->Find(path.substr(path.find('/') + 1))->GetComponent<Button>();
        if (button->IsInteractable()) button->Invoke();
        Run(1);
    }
    static bool IsDressed() { return Scenes::FindObject("harvest fair")->Child("dressing")->IsActive(); }
    static DateTime LastRunEnd() { return GameEventsNode::GetDataForEvent(GameEventName::SecondEvent)->lastRunEnd; }
    static bool IsShown(const std::string& widget) { return Scenes::FindObject("wallet")->Child(widget)->IsActive(); }
};

}  // namespace

TEST_F(LiveEventTest, ThePlayerHearsOfItGoesThereAndComesBack) {
    EXPECT_EQ(Label(), "22 h 59m");
    Press("hotel_menu/event");
    EXPECT_EQ(Says("game_event(Clone)/welcome/time"), "Starts in 22 h 59m");
    EXPECT_EQ(Says("game_event(Clone)/welcome/gifts/count"), "x6");
    // The event hasn't begun, so this press must not take the player in.
    Press("game_event(Clone)/go");
    EXPECT_FALSE(GameEventsNode::IsInsideEvent());

    // The window stays open over the start and has to change its text by itself.
    Pass(TimeSpan(23, 0, 0));  // it begins while he reads
    EXPECT_EQ(Says("game_event(Clone)/welcome/time"), "0 of 15 levels");
    EXPECT_TRUE(IsMarked() && !IsDressed());
    Press("game_event(Clone)/go");
    ASSERT_TRUE(GameEventsNode::IsInsideEvent());
    EXPECT_TRUE(IsDressed() && IsShown("event_lives") && IsShown("event_gold"));
    EXPECT_FALSE(IsShown("lives") || IsShown("gold"));
    // From day 3, 11:00 to day 5, 20:00 it is 2 days and 9 hours. A few moments of that are gone,
    // and the rest is cut to full hours.
    EXPECT_EQ(Says("event_end/time"), "2 d 8h");
    EXPECT_EQ(Label(), "Go back");
    const LevelStartWindow* levelStart = UIManager::Show<LevelStartWindow>();
    Run(0.5);
    const SceneObject* booster = levelStart->Object().Find("boosters/ZavivUdivez");
    EXPECT_TRUE(booster && booster->IsActive()) << "it helps here too";
    UIManager::ForceHideAll();

    Press("hotel_menu/event");
    EXPECT_FALSE(GameEventsNode::IsInsideEvent() || IsDressed() || IsShown("event_gold") || IsMarked());
    Press("hotel_menu/event");  // at once, as he knows what it is about
    EXPECT_TRUE(GameEventsNode::IsInsideEvent());
    GameEventsNode::ReturnToMainLocation();
    Run(0.3);
    EXPECT_FALSE(MenuUIController::Instance()->IsReadyForTaps()) << "a double tap would take him there again";
}

TEST_F(LiveEventTest, WhatItsLevelsPayStaysInIt) {
    Pass(TimeSpan(23, 0, 0));
    GameEventsNode::GoToEventLocation();
    SetWallet(10, 0);
    // The reward is given as plain gold. Being inside the event is what turns it into event gold,
    // and the text of a gift has to follow with the icon.
    const LevelEarnings earned{.gold = 80};
    LevelRewards::GiveGold(earned, false);
    EXPECT_EQ(Gold(), 10);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::EventGold), 80);
    GiftSettings gift;
    gift.Coins = 150;
    EXPECT_EQ(GiftContentText(gift), TextIcons::GetIconCode(ResourceType::EventGold) + " 150");
}

TEST_F(LiveEventTest, AfterwardsItsGoldBecomesGold) {
    Pass(TimeSpan(23, 0, 0));
    GameEventsNode::GoToEventLocation();
    GameEventsNode::CompleteLevel();
    // In seconds: 5400 are the "1 h 30 min" looked for on the last prize below.
    GameEventsNode::LastGameEventData()->collectedRewards->collectedInfLives = 5400;
    GameEventsNode::Data().currentEventRewardSettings->Skins = {{"Owner", "Honeymoon", false, ""}};
    GameEventsNode::Data().currentEventRewardSettings->Active = true;  // he never opens it
    SetWallet(10, 0);
    BalanceNode::AddResource(333, ResourceType::EventGold);
    // Six days and one hour lead from day 3, 11:00 to noon on the day before the next start. So
    // the old run is over, the next is 23 hours away, and the button counts down from "22 h 59m"
    // again once the old one is settled.
    Pass(TimeSpan(6, 1, 0, 0));  // the next one is announced
    EXPECT_EQ(Says("event_end/time"), "Finished");
    Press("hotel_menu/event");
    GameEventsNode::ReturnToMainLocation();
    UIManager::Show<GameEventWindow>();
    Run(1);
    EXPECT_EQ(Says("game_event(Clone)/levels/count"), "1 of 15 levels");
    const auto& prizes = Scenes::FindObject("game_event(Clone)")->Find("finished/rewards")->Children();
    // The skin from the unopened gift is already the player's here, before the button that settles
    // the event is pressed.
    EXPECT_EQ(SkinsNode::GetSkinCondition("Owner", "Honeymoon"), SkinConditionType::Unlocked);
    EXPECT_NE(prizes.back()->Child("amount")->GetComponent<Text>()->GetText().find("1 h 30 min"), std::string::npos);
    // Event gold is changed at two to one and rounded down: 333 gives 166, and with the 10 from
    // before the player ends up with 176.
    EXPECT_TRUE(Says("game_event(Clone)/conversion/gold").starts_with("166"));
    // Without a close button, the way out shown here is the one that pays the gold over.
    EXPECT_FALSE(Scenes::FindObject("game_event(Clone)")->Child("close")->IsActive());
    Press("game_event(Clone)/go");
    EXPECT_EQ(Gold(), 176);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::EventGold), 0);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_EQ(Label(), "22 h 59m");
    EXPECT_EQ(LastRunEnd().Format("HH:mm"), "20:00") << "other devices bring no results of it any more";
}

// The game was closed before the last chest came.
TEST_F(LiveEventTest, WhoeverHasWonItAllAndPlaysOnGetsTheLastChest) {
    Pass(TimeSpan(23, 0, 0));
    GameEventsNode::GoToEventLocation();
    while (!GameEventsNode::IsLevelsEndedInEvent()) GameEventsNode::CompleteLevel();
    // Taken after the event's levels are won, to show that pressing play gives the chest and
    // leaves the hotel's own progress as it was.
    const std::string own = ProgressNode::GameProgressStats().ToString();
    Press("hotel_menu/play");
    Run(3);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow));
    EXPECT_TRUE(GameEventsNode::CanShowEventCompleteWindow());
    EXPECT_EQ(ProgressNode::GameProgressStats().ToString(), own);
    EXPECT_GT(LastRunEnd(), TimeHelper::Now());
}

TEST_F(LiveEventTest, BetweenTwoOfThemItsButtonOnlyCountsDown) {
    // With only 2 hours of preparation, an event 23 hours away isn't announced yet: the button
    // shows the time, but a press opens nothing.
    GameEventsConfigManager::Main().eventPreparationTimeHours = 2;
    GameEventsNode::SetGameEventStateWithCheats(GameEventName::SecondEvent, EventState::Pending);
    EXPECT_EQ(Label(), "22 h 59m");
    Press("hotel_menu/event");
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(LiveEventTest, NobodySeesItsButtonWhereItIsNotOffered) {
    Offer(GameEventsGroup::A_no_event);
    EventsController::Fire(InsideEventStateChanged{});
    EXPECT_EQ(Label(), "");
}

TEST_F(LiveEventTest, ItsOfferNeedsNoneOfTheHotel) {
    SceneObject::Create("store").AddComponent<PurchasesManager>();
    Pass(TimeSpan(23, 0, 0));
    GameEventsNode::GoToEventLocation();
    Run(1);
    // The offer is activated and given its time before the mediator is told to show it. The event
    // fired last stands for a scene that has just loaded, the moment at which the window is to
    // come up.
    PurchasesNode::SetOfferActivated("harvest_basket", OfferShowReasons::Forced);
    PurchasesNode::EnableOfferForTime("harvest_basket", 600);
    SpecialOffersMediator::SetNewTimeOfferToShow(SpecialOffersMediator::GetOfferById("harvest_basket"));
    EventsController::Fire(AfterSceneLoadedEvent{});
    Run(1);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SpecialOfferWindow));
}

TEST_F(LiveEventTest, OffersCanNameItsLevels) {
    Pass(TimeSpan(23, 0, 0));
    GameEventsNode::GoToEventLocation();
    // Six wins make level 7 the current one. Open by progress are the current level and those
    // before it, so 2 is open without being current, and 8 is neither.
    for (int won = 0; won < 6; won++) GameEventsNode::CompleteLevel();
    const auto at = [](GameEventName event, int level) { return AtEventLevelData{event, HotelName::WestRoad, level}; };
    EXPECT_TRUE(at(GameEventName::SecondEvent, 7).IsCurrentLevel() && at(GameEventName::SecondEvent, 7).IsOpenByProgress());
    EXPECT_TRUE(at(GameEventName::SecondEvent, 2).IsOpenByProgress());
    EXPECT_FALSE(at(GameEventName::SecondEvent, 2).IsCurrentLevel() || at(GameEventName::SecondEvent, 8).IsOpenByProgress());
}

// The hotel itself holds the event: what was bought there isn't the hotel's.
TEST_F(LiveEventTest, ItsUpgradesAreSeenOnlyInside) {
    Pass(TimeSpan(23, 0, 0));
    // Looks the station up anew at each call, as the level shown differs inside and outside. The
    // scene must have a drink generator, since the result of find() is used without a test for the
    // end.
    const auto drinks = [] {
        const auto stations = Scenes::FindAllInScene<GeneratorUpgradeController>();
        return (*std::ranges::find(stations, HotelUpgradeType::DrinkGenerator, &GeneratorUpgradeController::upgradeType))->Level();
    };
    const int own = drinks();
    GameEventsNode::GoToEventLocation();
    for (int bought = 0; bought < 2; bought++) GameEventsNode::LevelUpEventUpgrade(GameEventName::SecondEvent, HotelUpgradeType::DrinkGenerator, 0);
    GameEventsNode::ReturnToMainLocation();
    EXPECT_EQ(drinks(), own);
    // The hotel's own difficulty is raised while outside. The event must still show the 2 levels
    // bought in it.
    ProgressNode::GameProgressStats().Difficulty = LevelDifficulty::Normal;
    GameEventsNode::GoToEventLocation();
    EXPECT_EQ(drinks(), 2);
    // Two and nine would make 11, but the level stops at 3. The data is asked for under WestRoad,
    // and inside the event that gives the event's record.
    for (int bought = 0; bought < 9; bought++) GameEventsNode::LevelUpEventUpgrade(GameEventName::SecondEvent, HotelUpgradeType::DrinkGenerator, 0);
    const UpgradeSaveToken& best = *UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0);
    EXPECT_EQ(best.level, 3);  // harder rounds sell more, but nothing for event gold
    EXPECT_FALSE(UpgradesNode::CanBuyUpgrade(*FindUpgrade(HotelUpgradeType::DrinkGenerator, 0), best, true));
}
