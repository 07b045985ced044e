/*
 * Drives weekend events through their states by moving the device's clock, and checks what the
 * player sees, keeps and is paid. The fixture writes one short event into the shared table; Offer
 * switches the feature on, and Join goes on from there through preparation and start until the
 * player is inside. Pass lets time go by in a running game, while Restart moves the clock and
 * starts the game anew, so the same dates can be reached in both ways. The run that is current or
 * awaited and the last one, whose results may still wait, are looked at separately, since they can
 * be different records of the same event.
 */
#include "profile/game_events_node.h"

#include <set>

#include "engine/core/enums.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/services/scenes_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/time_helper.h"
#include "profile/balance_node.h"
#include "profile/event_calendar.h"
#include "profile/lives_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/upgrades_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

// From Friday 18:00 to Sunday 20:00, announced a day before. Tests begin on a Tuesday at noon.
class GameEventsTest : public ProfileTest {
protected:
    GameEventsTest() {
        GameEventsConfig& table = GameEventsConfigManager::Main();
        // The order of the real table is kept before it is replaced below by a single event.
        order = table.EventsOrderPool;
        table.eventPreparationTimeHours = 24;
        // Days count from Sunday as 0, so the end day is smaller than the start day and the run
        // crosses the end of the week.
        table.eventStartDay = 5, table.eventStartHours = 18;
        table.eventEndDay = 0, table.eventEndHours = 20;
        GameEventsConfig::EventConfig event;
        event.EventName = First;
        event.EventLocation = HotelName::WestRoad;
        event.maxLevelToStart = {HotelName::None};
        event.IsRepeatable = true;
        event.EventGoldConvertCoeff = 0.5f;
        // Two chapters of two levels make four levels in all, which the tests count through.
        event.EventChapters.resize(2);
        for (ChapterSettings& chapter : event.EventChapters) chapter.Levels.resize(2);
        GiftSettings gift;
        // The chest is due after one completed level of the first chapter.
        gift.Level = 1;
        gift.Coins = 50;
        gift.Gems = 4;
        event.EventChapters[0].Gifts = {gift};
        table.EventsConfig = {event};
        table.EventsOrderPool = {First};
        // The node is told of the table once it is complete; AddEvent does the same after its
        // change.
        GameEventsNode::CheckForConfigUpdates();
        // The chest's 50 coins become 50 * 3 = 150 event gold.
        LevelConfigManager::Main().Locations[0].EventGoldMultiply = 3;
        ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true;
    }

    // One like the first, on the same days.
    static void AddEvent(GameEventName name) {
        // This is a copy, so the new name does not touch the first event.
        GameEventsConfig::EventConfig event = GameEventsConfigManager::Main().EventsConfig[0];
        event.EventName = name;
        GameEventsConfigManager::Main().EventsConfig.push_back(event);
        GameEventsNode::CheckForConfigUpdates();
    }
    static void Offer() {
        auto& test = *BehaviorsManager::GetBehavior<GameEventsBehavior>();
        test.isTesting = test.Enabled = true;
        test.CurrentVariant = static_cast<int>(GameEventsGroup::B_reward_common);
        // The check comes last, because it has to find the test enabled and its group chosen.
        GameEventsNode::CheckForEventsUnlocked();
    }
    // Turns a date into the span from now, so the date should lie ahead.
    void PassUntil(DateTime time) { Pass(time - TimeHelper::Now()); }
    // Offers the event and enters it on Saturday.
    void Join() {
        // The clock stops at the preparation and at the start on its way, so that the event goes
        // through its states in order in a running game.
        Offer();
        PassUntil(Thursday);
        PassUntil(Friday);
        PassUntil(Saturday);
        GameEventsNode::GoToEventLocation();
        // A failed assertion leaves this helper alone; the test that called it goes on.
        ASSERT_TRUE(GameEventsNode::IsInsideEvent());
    }

    static EventState State() { return GameEventsNode::GetDataForEvent(First)->eventState; }
    static int Count(ResourceType type) { return BalanceNode::GetResourceCount(type); }

    std::vector<GameEventName> order;  // in which players have them
    static constexpr GameEventName First = GameEventName::FirstEvent;
    // Three of the moments lie one second past a limit: preparation has just begun, the run has
    // just begun, the run has just ended. Saturday noon is well inside the run.
    inline static const DateTime Thursday{2026, 12, 24, 18, 0, 1}, Friday{2026, 12, 25, 18, 0, 1}, Saturday{2026, 12, 26, 12}, Sunday{2026, 12, 27, 20, 0, 1};
};

TEST_F(GameEventsTest, TheCalendarKnowsTheDaysOfTheWeek) {
    using namespace event_calendar;
    const GameEventsConfig& table = GameEventsConfigManager::Main();
    // The first hour of a period belongs to it and the last limit does not: on Friday at 18:00
    // preparation gives way to the start, and on Sunday at 20:00 the event is already over.
    const struct {
        DateTime now;
        bool start, prepare;
    } rows[] = {
        {{2026, 12, 24, 17}, false, false}, {{2026, 12, 24, 18}, false, true}, {{2026, 12, 25, 17}, false, true}, {{2026, 12, 25, 18}, true, false},
        {{2026, 12, 26, 3}, true, false},   {{2026, 12, 27, 19}, true, false}, {{2026, 12, 27, 20}, false, false}, {{2026, 12, 28, 3}, false, false},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(IsSuitableDateToStartEvent(table, row.now), row.start) << row.now.ToString();
        EXPECT_EQ(IsSuitableDateToPrepareEvent(table, row.now), row.prepare) << row.now.ToString();
    }
    // The 25th is itself a Friday, so the next one is a week later, at the same time of day.
    EXPECT_EQ(GetNextWeekday({2026, 12, 25, 7}, 5), DateTime(2027, 1, 1, 7));
    // With an hour given, the same day still counts while that hour lies ahead. At exactly 18:00
    // the result is a week later, so a timer set from it cannot have a length of zero.
    EXPECT_EQ(Next({2026, 12, 25, 7}, 5, 18), DateTime(2026, 12, 25, 18));
    EXPECT_EQ(Next({2026, 12, 25, 18}, 5, 18), DateTime(2027, 1, 1, 18));
}

TEST_F(GameEventsTest, NobodyHearsOfEventsThatAreNotOffered) {
    // The listener is there before the first check, so a change of state at once would be heard as
    // well.
    const Heard<GameEventStateChangedEvent> heard;
    GameEventsNode::CheckForEventsUnlocked();
    // Eight days from Tuesday noon take in a whole weekend, with preparation, start and end.
    Pass(TimeSpan(8, 0, 0, 0));
    EXPECT_EQ(GameEventsNode::CurrentGameEventData(), nullptr);
    EXPECT_EQ(GameEventsNode::LastGameEventData(), nullptr);
    GameEventsNode::GoToEventLocation();
    EXPECT_FALSE(GameEventsNode::IsInsideEvent() || GameSessionMediator::IsInEvent());
    EXPECT_TRUE(heard.events.empty());
}

// Offers look back as the game starts, when the player is outside.
TEST_F(GameEventsTest, OutsideTheEventItsOffersStillKnowWhenTheyCame) {
    Join();
    // The offer is noted while the player is inside, and its time is asked for after he has left.
    PurchasesNode::SetOfferActivated("basket", OfferShowReasons::CloseUpgradesWithoutBuy);
    GameEventsNode::ReturnToMainLocation();
    EXPECT_TRUE(PurchasesNode::GetOfferActivatedTime("basket"));
}

TEST_F(GameEventsTest, AnEventThatAWrongCalendarHasEndedGoesOn) {
    Join();
    GameEventsNode::CompleteLevel();
    GameEventsNode::ReturnToMainLocation();
    // Two days past the end the clock is wrong, but the run is closed all the same and its level
    // is put aside with the results.
    PassUntil(Sunday.AddDays(2));
    EXPECT_NE(State(), EventState::InProgress);
    // The span is negative: the clock goes back to Saturday at 13:00, when the run should be on.
    Restart(Saturday + TimeSpan(1, 0, 0) - TimeHelper::Now());
    EXPECT_EQ(State(), EventState::InProgress);
    // The level won before the wrong ending is back in the running event, and its results are
    // withdrawn until the real end.
    EXPECT_EQ(GameEventsNode::GetDataForEvent(First)->eventProgress->LocationTotalLevel, 1);
    EXPECT_FALSE(GameEventsNode::CanShowEventCompleteWindow());
    PassUntil(Sunday);
    EXPECT_NE(State(), EventState::InProgress);
    EXPECT_TRUE(GameEventsNode::CanShowEventCompleteWindow());
}

TEST_F(GameEventsTest, ADamagedSaveOfAWrongCalendarStopsNoStart) {
    Join();
    GameEventsNode::ReturnToMainLocation();
    PassUntil(Sunday.AddDays(2));
    // The events are gone from the save, while the node's other fields still speak of a run that
    // has ended. The start on Saturday has to cope with that mixture.
    GameEventsNode::Data().eventsData.clear();
    GameEventsNode::Save();
    Restart(Saturday - TimeHelper::Now());
    EXPECT_TRUE(GameEventsNode::CanShowEventCompleteWindow());
}

// The game is open all the time, or starts anew at each of these moments.
TEST_F(GameEventsTest, AWeekGoesFromWaitingToTheNextEvent) {
    for (const bool isClosed : {false, true}) {
        SCOPED_TRACE(isClosed);
        // The second round is moved by 14 days, so that its moments lie ahead of the Sunday on
        // which the first round stops.
        const TimeSpan weeks(isClosed ? 14 : 0, 0, 0, 0);
        // Both ways lead to the same moment: one through a running game and its timers, the other
        // through a start that has to work out the state from the date.
        const auto reach = [&](DateTime time) { isClosed ? Restart(time + weeks - TimeHelper::Now()) : PassUntil(time + weeks); };
        Offer();
        reach(Thursday - TimeSpan(1, 0, 0));
        EXPECT_EQ(State(), EventState::Pending);
        reach(Thursday);
        EXPECT_EQ(State(), EventState::Preparing);
        // An event that is being prepared is announced but not yet the active one.
        EXPECT_EQ(GameEventsNode::Data().currentActiveEventName, GameEventName::None);
        reach(Friday);
        EXPECT_EQ(State(), EventState::InProgress);
        EXPECT_EQ(GameEventsNode::Data().currentActiveEventName, First);
        EXPECT_EQ(GameEventsNode::LastGameEventData(), GameEventsNode::CurrentGameEventData());
        reach(Sunday - TimeSpan(0, 1, 0));
        EXPECT_EQ(State(), EventState::InProgress);
        reach(Sunday);
        EXPECT_EQ(State(), EventState::Pending);
        EXPECT_FALSE(GameEventsNode::CanShowEventCompleteWindow());  // nobody was there
        // The run came and went without a visit, so it is not counted.
        EXPECT_EQ(GameEventsNode::GetDataForEvent(First)->eventCounter, 0);
    }
}

// While the game is open on the day before, one event ends waiting and the next is announced; whoever only comes at weekends
// plays the one that waited.
TEST_F(GameEventsTest, EverybodyMeetsAllEventsInTurn) {
    // The real order comes back, and the events that the fixture's table lacks are added to it.
    GameEventsConfigManager::Main().EventsOrderPool = order;
    for (const GameEventName name : order)
        if (name != First) AddEvent(name);
    Offer();
    // The week is not set back between the two rounds, since the calendar runs on from the first
    // into the second.
    int week = 0;
    for (const bool comesDaily : {true, false}) {
        std::set<GameEventName> played;
        // There are as many weeks as events, so one event that came twice would leave another out
        // of the set.
        for (std::size_t i = 0; i < order.size(); i++, week++) {
            const TimeSpan weeks(7 * week, 0, 0, 0);
            if (comesDaily) PassUntil(Thursday + weeks);
            Restart(Saturday + weeks - TimeHelper::Now());
            played.insert(GameEventsNode::Data().currentActiveEventName);
            // The game stays open until the run ends, so that the next week begins with a new
            // choice.
            PassUntil(Sunday + weeks);
        }
        EXPECT_THAT(played, testing::UnorderedElementsAreArray(order)) << (comesDaily ? "each day" : "only at weekends");
    }
}

// Whoever comes late still takes part, on the last day until that evening.
TEST_F(GameEventsTest, AnEventThatBeganWhileTheGameWasClosedLastsAsLongAsForOthers) {
    Offer();
    GameEventsNode::GetDataForEvent(First)->lastRunEnd = Sunday.AddDays(28);  // seen by a clock that was ahead
    GameEventsNode::Save();
    // The game starts on Sunday at 15:00, five hours before the end, without having seen the
    // preparation or the start.
    Restart(Sunday - TimeSpan(5, 0, 0) - TimeHelper::Now());
    EXPECT_EQ(State(), EventState::InProgress);
    // The end noted by the fast clock lies four weeks ahead. Left there, it would make the run
    // that is on now look like one already over.
    EXPECT_LT(GameEventsNode::GetDataForEvent(First)->lastRunEnd, TimeHelper::Now()) << "what other devices win in this one counts";
    // The run still ends on Sunday evening and does not get the full length of a weekend from its
    // late start.
    PassUntil(Sunday);
    EXPECT_EQ(State(), EventState::Pending);
}

// The phone was put aside in the middle of the event. On the tablet it is over, and the next run or another event is awaited:
// the player wasn't there, or has won less and seen the results.
TEST_F(GameEventsTest, ARunOfAnotherDeviceBringsItsResultsOnce) {
    GameEventsConfig& table = GameEventsConfigManager::Main();
    AddEvent(GameEventName::SecondEvent);
    // The nodes are written out first, then the profile is returned as a copy, which later play
    // does not change.
    const auto save = [] { return NodeRecord::SaveAll(), ProfileManager::Data(); };
    const auto win = [] {
        GameEventsNode::GoToEventLocation();
        GameEventsNode::CompleteLevel();
        BalanceNode::AddResource(100, ResourceType::EventGold);
        GameEventsNode::ReturnToMainLocation();
    };
    Offer();
    const ProfileData tuesday = save();
    for (const GameEventName next : {First, GameEventName::SecondEvent}) {
        for (const bool wasThere : {false, true}) {
            SCOPED_TRACE(EnumName(next) + (wasThere ? " there" : " not there"));
            table.EventsOrderPool = {First, First, next, next};
            // The clock and the profile go back to Tuesday together, so that each of the four
            // cases starts from the same point.
            DeviceTime::Shift(Start - TimeHelper::Now());
            ProfileManager::SetData(tuesday);
            // Stopping on each day takes the event through preparation into its run.
            for (const DateTime day : {Thursday, Friday, Saturday}) Restart(day - TimeHelper::Now());
            if (wasThere) win();
            // The tablet is copied before the last win and the phone after it. If the player was
            // there, the tablet has one level and the phone two; if not, the tablet has none and
            // the phone one.
            const ProfileData tablet = save();
            win();
            const ProfileData phone = save();

            ProfileManager::SetData(tablet);
            Restart(Sunday - TimeHelper::Now());
            EXPECT_EQ(GameEventsNode::CurrentGameEventData()->eventName, next);
            EXPECT_EQ(GameEventsNode::CanShowEventCompleteWindow(), wasThere);
            // The tablet's results are closed before the phone is met, so what the window shows
            // afterwards can come from the phone alone.
            GameEventsNode::SetLastEventUserCompleted();
            // The same phone is joined twice. It brings news the first time if the tablet's player
            // had missed the run, and none the second time, when the results have been seen.
            for (const bool isNews : {!wasThere, false}) {
                ProfileManager::Join(phone);
                Restart();
                EXPECT_EQ(GameEventsNode::CanShowEventCompleteWindow(), isNews);
                EXPECT_EQ(Count(ResourceType::EventGold), isNews ? 100 : 0);
                // The phone's levels belong to the run that is over and must not count in the one
                // that is awaited.
                EXPECT_EQ(GameEventsNode::CurrentGameEventData()->eventProgress->LocationTotalLevel, 0);
                GameEventsNode::SetLastEventUserCompleted();
            }
        }
    }
}

// Older versions noted the end of a run only once its event was awaited again.
TEST_F(GameEventsTest, ResultsThatWereSeenBeforeAnUpdateDoNotComeAgain) {
    AddEvent(GameEventName::SecondEvent);
    // The table names both events, so that the first is awaited, then replaced by the second, and
    // awaited again by the end of the two absences.
    GameEventsConfigManager::Main().EventsOrderPool = {First, First, GameEventName::SecondEvent, GameEventName::SecondEvent};
    Join();
    GameEventsNode::CompleteLevel();
    GameEventsNode::ReturnToMainLocation();
    NodeRecord::SaveAll();
    const ProfileData phone = ProfileManager::Data();
    PassUntil(Sunday);
    GameEventsNode::SetLastEventUserCompleted();
    // An empty end stands for a profile in which the results were seen but the end of the run was
    // not noted.
    GameEventsNode::GetDataForEvent(First)->lastRunEnd = {};
    GameEventsNode::Save();
    for (const int days : {8, 15}) Restart(Sunday.AddDays(days) - TimeHelper::Now());  // away while the other event was on
    ASSERT_EQ(GameEventsNode::CurrentGameEventData()->eventName, First);
    // The phone still holds the run in progress with one level, which would look like unseen
    // results if nothing told that this run is over.
    ProfileManager::Join(phone);
    Restart();
    EXPECT_FALSE(GameEventsNode::CanShowEventCompleteWindow());
}

TEST_F(GameEventsTest, NothingKeepsAnEventForMonths) {
    DeviceTime::Shift(TimeSpan(300, 0, 0, 0));  // a clock that is wrong
    Offer();
    // The event's timer was set while the clock was 300 days ahead. Taken as it stands after the
    // way back, it would keep the event waiting for about that long.
    Restart(TimeSpan(-300, 0, 0, 0));
    EXPECT_LE(GameEventsNode::Data().eventStatesTimer->LeftTime(), TimeSpan(7, 0, 0, 0));
}

TEST_F(GameEventsTest, TheEventHasItsOwnLevelsLivesAndGold) {
    Join();
    // The hotel's own balances are taken after entering, to show that play inside leaves its lives
    // and gold alone.
    const int lives = LivesNode::Lives(), gold = Count(ResourceType::Gold), gems = Count(ResourceType::Gems);
    GameSessionMediator::DropLive();
    EXPECT_EQ(LivesNode::EventLives(), 2);
    // Winning gives the lost life back, to the event's lives and not to the hotel's.
    GameEventsNode::CompleteLevel();
    EXPECT_EQ(LivesNode::EventLives(), 3);
    EXPECT_EQ(LivesNode::Lives(), lives);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 0);
    EXPECT_EQ(GameSessionMediator::GetCurrentSessionLevelPassed(), 1);

    ASSERT_TRUE(GameEventsNode::IsEventRewardTime());
    GameEventsNode::GainReward();
    // The second call finds the chest already taken: gold stays at 150 and the gems grow by 4
    // once. Gems go straight to the usual balance, while coins become event gold.
    GameEventsNode::GainReward();
    EXPECT_EQ(Count(ResourceType::EventGold), 150);
    EXPECT_EQ(Count(ResourceType::Gold), gold);
    EXPECT_EQ(Count(ResourceType::Gems), gems + 4);
    EXPECT_EQ(GameEventsNode::LastGameEventData()->collectedRewards->collectedGems, 4);

    GameEventsNode::CompleteLevel();
    // Chapters count from 0, so two levels of two lead into chapter 1.
    EXPECT_EQ(GameSessionMediator::GetCurrentSessionProgress().ChapterNumber, 1);
    GameEventsNode::CompleteLevel();
    // Three of the four levels are done. This question is already answered with yes, while the two
    // below wait for the fourth level, and the check between them must not end the run yet.
    EXPECT_TRUE(GameEventsNode::IsLastEventFullyCompleted());
    GameEventsNode::CheckCurrentEventLevelsPassed();
    EXPECT_EQ(State(), EventState::InProgress);
    EXPECT_FALSE(GameEventsNode::IsLevelsEndedInEvent());
    EXPECT_FALSE(GameEventsNode::IsLevelsEndedInEventChapter());
    GameEventsNode::CompleteLevel();
    EXPECT_TRUE(GameEventsNode::IsLevelsEndedInEvent());
    EXPECT_TRUE(GameEventsNode::IsLevelsEndedInEventChapter());
    // With the fourth level done, the same check ends the run before Sunday and offers the
    // results.
    GameEventsNode::CheckCurrentEventLevelsPassed();
    EXPECT_TRUE(GameEventsNode::CanShowEventCompleteWindow());
    EXPECT_EQ(State(), EventState::Pending);  // until next week
}

TEST_F(GameEventsTest, WhoIsInsideWhenTheEventEndsPlaysOnAndSeesItsResults) {
    Join();
    GameEventsNode::CompleteLevel();
    GameEventsNode::GetEventUpgradesData(First)->push_back({HotelUpgradeType::DrinkGenerator, 0, 2, nullptr, false});
    BalanceNode::AddResource(7, ResourceType::EventGold);
    PassUntil(Sunday);
    EXPECT_EQ(State(), EventState::Pending);
    // The awaited run starts at 0 while the session keeps the level of the run being played, so
    // the two must not share one record.
    EXPECT_EQ(GameEventsNode::GetDataForEvent(First)->eventProgress->LocationTotalLevel, 0);
    EXPECT_EQ(GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel, 1);
    ASSERT_TRUE(UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0));
    // This level is won after the end and still counts in the results, which show 2 below.
    GameEventsNode::CompleteLevel();

    GameEventsNode::ReturnToMainLocation();
    EXPECT_FALSE(GameSessionMediator::IsInEvent());
    GameEventsNode::GoToEventLocation();  // its window was left open
    EXPECT_FALSE(GameSessionMediator::IsInEvent());
    // The results have to survive a restart near the next run, since the player has not closed
    // them yet.
    Restart(TimeSpan(5, 0, 0, 0));  // the next event is about to begin, and the results still wait
    ASSERT_TRUE(GameEventsNode::CanShowEventCompleteWindow());
    EXPECT_EQ(GameEventsNode::LastGameEventData()->eventProgress->LocationTotalLevel, 2);
    // The 7 gold and the chest's 50 * 3 = 150 make 157; half of that is 78.5, cut to 78.
    EXPECT_EQ(GameEventsNode::GetConvertedAmountFromEvent(), 78);  // half of it, and of what the chest gave

    const int gold = Count(ResourceType::Gold);
    GameEventsNode::SetLastEventUserCompleted();
    // A second call pays nothing more.
    GameEventsNode::SetLastEventUserCompleted();
    EXPECT_EQ(Count(ResourceType::Gold), gold + 78);
    EXPECT_EQ(Count(ResourceType::EventGold), 0);
    // Once the results are closed, there is no older run left to show.
    EXPECT_EQ(GameEventsNode::LastGameEventData(), GameEventsNode::CurrentGameEventData());
}

TEST_F(GameEventsTest, ThePlayerComesBackToHisHotel) {
    SceneObject::Create("Scenes").AddComponent<ScenesManager>();
    // The event is moved to another hotel before Join, so that entering it really changes the
    // player's location.
    GameEventsConfigManager::Main().EventsConfig[0].EventLocation = HotelName::Island;
    const Heard<HotelLeft> left;
    Join();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::Island);
    GameEventsNode::ReturnToMainLocation();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_EQ(GameEventsNode::Data().cameFromLocation, HotelName::None);
    // One hotel is left on the way in and one on the way back.
    EXPECT_EQ(left.events.size(), 2u);
    GameEventsNode::GoToEventLocation();
    // Entering the same run twice counts as one.
    EXPECT_EQ(GameEventsNode::LastGameEventData()->eventCounter, 1);

    // The game starts again.
    GameEventsNode::BeginOutsideEvent();
    // The player was inside as the game began again, and is taken back to the hotel he came from.
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_FALSE(GameEventsNode::IsInsideEvent() || GameSessionMediator::IsInEvent());
}

// The event took place in the hotel where the player was. He has moved on since.
TEST_F(GameEventsTest, NoOldEventCallsThePlayerBack) {
    SceneObject::Create("Scenes").AddComponent<ScenesManager>();
    Join();
    GameEventsNode::ReturnToMainLocation();
    ProgressNode::ChangeLocation(HotelName::Island, false);
    // The hotel he came from must be forgotten once he has returned, or this start would take him
    // from the island to the old one.
    GameEventsNode::BeginOutsideEvent();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::Island);
}

// The hotel itself holds the event. What was bought for either of them arrives there, whatever is open by then.
TEST_F(GameEventsTest, UpgradesOfTheEventAreNotTheHotels) {
    HotelGeneratorUpgrade drinks;
    drinks.upgradeType = HotelUpgradeType::DrinkGenerator;
    // Levels go from 0 to 3. The last is tied to Normal difficulty, and the third call further
    // down leaves the event's upgrade at 2.
    drinks.upgradeLevels.resize(4);
    drinks.upgradeLevels[1].deliveryTimeMinutes = 60;
    drinks.upgradeLevels[3].showUpgradeAtDifficulty = LevelDifficulty::Normal;
    auto upgrades = std::make_unique<HotelUpgradesAsset>();
    upgrades->hotelName = HotelName::WestRoad;
    // The asset holds a pointer to the local upgrade, which therefore has to live as long as the
    // test uses it.
    upgrades->setOfUpgradesForHotel = {&drinks};
    // The node reads the asset before it is moved into the store on the next line, after which the
    // pointer is empty.
    UpgradesNode::CheckForConfigUpdates(HotelName::WestRoad, *upgrades);
    Assets::Add(std::move(upgrades), "upgrades/WestRoad");
    // The same question gives the event's level inside and the hotel's level outside, though both
    // are in one hotel.
    const auto level = [] { return UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0)->level; };

    Join();
    // The purchase carries the event and the number of its run, which tell later whether that run
    // is still the one it was made for.
    const UpgradeGrant paid{HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0, 2, First, GameEventsNode::LastGameEventData()->eventCounter};
    for (const int expected : {1, 2, 2}) {
        GameEventsNode::LevelUpEventUpgrade(First, HotelUpgradeType::DrinkGenerator, 0);
        EXPECT_EQ(level(), expected);
    }
    GameEventsNode::ReturnToMainLocation();
    EXPECT_EQ(level(), 0);

    // The delivery is started for the hotel, takes its 60 minutes while the player is inside, and
    // is received there. The event's level stays 2, and the hotel's becomes 1.
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkGenerator, 0);
    GameEventsNode::GoToEventLocation();
    Pass(TimeSpan(1, 0, 0));
    EXPECT_TRUE(UpgradesNode::HaveAnyReadyDelivery(HotelName::WestRoad));
    UpgradesNode::ReceiveDeliveredUpgrades(HotelName::WestRoad, true);
    EXPECT_EQ(level(), 2);
    GameEventsNode::ReturnToMainLocation();
    EXPECT_EQ(level(), 1);

    GameEventsNode::GetEventUpgradesData(First)->clear();  // as if it had been bought on another device
    // Granted from outside, the purchase goes to the event: the hotel stays at 1, and 2 is found
    // inside.
    UpgradesNode::Grant(paid);
    EXPECT_EQ(level(), 1);
    GameEventsNode::GoToEventLocation();
    EXPECT_EQ(level(), 2);
    GameEventsNode::ReturnToMainLocation();
    PassUntil(Sunday);
    GameEventsNode::SetLastEventUserCompleted();
    UpgradesNode::Grant(paid);  // the next run begins with nothing
    EXPECT_TRUE(GameEventsNode::GetEventUpgradesData(First)->empty());
}
