/*
 * Checks the patience clock of a request, what stretches or stops it, what waiting costs, and how
 * orders and kinds of request are handed out. The fixture feeds time to a single Request through
 * Update in fixed steps, so the clock tests need no frames. The later tests use small substitutes:
 * Kind counts the requests it creates, and WaitingGuest writes down the orders it is given. Errors
 * that are expected to be logged are collected with TakeErrors.
 */
#include "gameplay/requests/request.h"

#include "engine/trees/tree_variable.h"
#include "gameplay/characters/personality.h"
#include "gameplay/requests/picking_requests.h"
#include "gameplay/requests/requests_queue.h"
#include "profile/boosters_node.h"
#include "profile/passives_node.h"
#include "world.h"

class RequestTest : public WorldTest {
protected:
    RequestTest() {
        request.person = &person;
        // Perfect ends at 10 seconds, Normal at 20 and Bad at 30; the numbers in the tests below
        // are derived from these.
        request.requestSetup = {10, 20, 30, false};
        person.OnRequestDecay.Add(Bind(&person, [this] { decays++; }));
        request.SetCurrentState(RequestState::Available);
    }

    // In steps of a tenth of a second.
    void Wait(double seconds) {
        // Adding 0.5 rounds to the nearest step. A difference such as 7.1 - 6.9 can come out just
        // below 0.2, and plain truncation would then lose one of its two steps.
        for (int i = static_cast<int>(seconds * 10 + 0.5); i > 0; i--) request.Update(0.1f);
    }

    Personality& person = SceneObject::Create("guest").AddComponent<Personality>();
    Request request;
    int decays = 0;
};

TEST_F(RequestTest, PatienceRunsDownInStages) {
    struct Moment {
        float at;
        RequestSpeed speed;
        bool warning;
    };
    // The moments lie close to the borders. The warning is still off at 6.9 and on at 7.1, about
    // three seconds before the stage ends at 10, and it goes off again when the next stage has
    // begun.
    for (const Moment& moment : {Moment{6.9f, RequestSpeed::Perfect, false}, Moment{7.1f, RequestSpeed::Perfect, true}, Moment{10.2f, RequestSpeed::Normal, false},
                                 Moment{17.1f, RequestSpeed::Normal, true}, Moment{20.2f, RequestSpeed::Bad, false}, Moment{27.1f, RequestSpeed::Bad, true}}) {
        // The clock keeps adding up from one moment to the next, so only the difference is waited.
        Wait(moment.at - request.performingTime);
        EXPECT_EQ(request.CurrentSpeed(), moment.speed) << moment.at;
        EXPECT_EQ(request.DecayWarning(), moment.warning) << moment.at;
    }
    // By 27.1 seconds there have been three warnings and two changes of stage.
    EXPECT_EQ(decays, 5);
    // The share belongs to the current stage, not to the whole wait: (27.1 - 20) / 10 = 0.71.
    EXPECT_NEAR(request.BubbleExpirePercent(), 0.71, 0.02);
    // This leads to 29.6, still inside the last stage; the next second passes 30 and the request
    // expires.
    Wait(2.5);
    EXPECT_EQ(request.CurrentState(), RequestState::Available);
    Wait(1);
    EXPECT_EQ(request.CurrentState(), RequestState::Expired);
    request.Reset();
    // Reset doesn't turn the clock back.
    EXPECT_GT(request.performingTime, 30);
}

TEST_F(RequestTest, WhatMakesGuestsWaitLonger) {
    const auto ends = [this] {
        return std::array{request.GetTimeWithAllBonusesAplied(RequestSpeed::Perfect), request.GetTimeWithAllBonusesAplied(RequestSpeed::Normal),
                          request.GetTimeWithAllBonusesAplied(RequestSpeed::Bad)};
    };
    request.patienceBonus = 5;
    EXPECT_THAT(ends(), testing::ElementsAre(15, 25, 35));
    request.clockPassiveMultiplier = 1.5f;
    // The multiplier takes in the bonus as well: (10 + 5) * 1.5 = 22.5.
    EXPECT_THAT(ends(), testing::ElementsAre(22.5f, 37.5f, 52.5f));
    request.clockPassiveMultiplier = 1;
    Request::WaitingRequestBuffs.Stat(HotelPosition::All).ChangeAddedValue(2);
    Request::WaitingRequestBuffs.Stat(HotelPosition::Pellarin).AddMultiplier(2);
    // Added values count before the multiplier: (10 + 5 + 2) * 2 = 34, and likewise 27 * 2 and 37
    // * 2.
    EXPECT_THAT(ends(), testing::ElementsAre(34, 54, 74));
    PassivesNode::UnlockPassive(PassivesType::Clock);
    request.Initialize(person, request.requestSetup, 0, 0, nullptr, HotelPosition::Pellarin, false);
    // The field was put back to 1 above, so anything greater has to come from the unlocked
    // passive.
    EXPECT_GT(request.clockPassiveMultiplier, 1);
}

TEST_F(RequestTest, WhatStopsTheClock) {
    Wait(5);
    request.ApplySpecialFreeze(true, 4);
    Wait(2);
    EXPECT_NEAR(request.performingTime, 5, 0.01);
    // The freeze uses up its own four seconds while the patience clock stands at 5, so half of it
    // is left.
    EXPECT_NEAR(request.GetSpecialFreezeRemainingPercent(), 0.5, 0.01);
    request.ApplySpecialFreeze(false, 4);
    request.IsPaused = true;
    Wait(2);
    request.IsPaused = false;
    request.Freeze(true);
    // Far beyond the 30 seconds after which the request would expire if the clock were running.
    Wait(100);
    request.Freeze(false);
    request.SetCurrentState(RequestState::InProgress);
    Wait(2);
    EXPECT_NEAR(request.performingTime, 5, 0.01);

    request.SetCurrentState(RequestState::Available);
    request.employee = HotelPosition::Hostess;
    BoostersNode::ActivateBooster(BoosterType::RororIdoze);
    // With the booster the clock runs at a fifth of its speed: the 25 seconds that are left last
    // 125, and five seconds of waiting add only one.
    EXPECT_NEAR(request.GetRemainingTime(), 125, 0.1);
    Wait(5);
    EXPECT_NEAR(request.performingTime, 6, 0.01);
}

TEST_F(RequestTest, ASpeedThatIsSetHoldsWhileTheClockStands) {
    request.patienceBonus = 5;
    request.SetSpeedState(RequestSpeed::Normal);
    // The clock is set to where Normal begins without the bonus. With the bonus Perfect lasts
    // until 15, so a request that is Available still reads as Perfect at 10.
    EXPECT_EQ(request.performingTime, 10);
    EXPECT_EQ(request.CurrentSpeed(), RequestSpeed::Perfect);
    request.SetCurrentState(RequestState::InProgress);
    request.SetSpeedState(RequestSpeed::Normal);
    // The clock stands while the request is in progress, and the speed that was set is reported
    // instead of one worked out from the time.
    EXPECT_EQ(request.CurrentSpeed(), RequestSpeed::Normal);
}

TEST_F(RequestTest, WaitingCostsGold) {
    EXPECT_EQ(GoldAfterWaiting(37, 0), 37);
    // A quarter off 37 leaves 27.75, and the fraction is dropped; half leaves 18.5 and gives 18.
    EXPECT_EQ(GoldAfterWaiting(37, 25), 27);
    EXPECT_EQ(GoldAfterWaiting(37, 50), 18);
    // All values differ, so a goal that reads the wrong field is noticed.
    const RequestBonus bonus{27, 1, 2, 3, 4};
    EXPECT_EQ(GoalScoreOf(bonus, LevelGoalType::GetGold), 27);
    EXPECT_EQ(GoalScoreOf(bonus, LevelGoalType::CheckInColor), 4);
    EXPECT_EQ(GoalScoreOf(bonus, LevelGoalType::Served), 0);
}

namespace {

class Kind : public RequestConfig {
public:
    // The inherited name is what an order reports as its RequestId.
    explicit Kind(const std::string& itsName) { name = itsName; }
    std::shared_ptr<Request> CreateRequest(Personality&) override {
        made++;
        return std::make_shared<Request>();
    }
    int made = 0;
};

// Takes every order.
class WaitingGuest : public Tracked, public IWaitingRequestGuest {
public:
    // Kinds this guest has already had; the queue doesn't give him those again.
    std::vector<std::string> had;
    std::vector<std::string> taken;

    const std::vector<std::string>& UniqRequestsList() const override { return had; }
    bool AssignRequest(const WaitingGuestRequest& order) override {
        taken.push_back(order.RequestId());
        return true;
    }
};

}  // namespace

TEST_F(RequestTest, OrdersAreTakenInTurn) {
    RequestsQueue& queue = SceneObject::Create("queue").AddComponent<RequestsQueue>();
    // The queue publishes its two counts as global tree variables, so they are read from there:
    // guests first, then orders.
    const auto counters = [] { return std::pair(TreeVariables::Global().Get<int>("ActiveGuests"), TreeVariables::Global().Get<int>("OrdersInQueue")); };
    Kind a("A"), b("B"), extra("Extra");
    const auto order = [](Kind& kind) { return std::make_shared<const WaitingGuestRequest>(WaitingGuestRequest{&kind, {}}); };
    queue.Add(order(a));
    queue.Add(order(b));
    EXPECT_EQ(counters(), std::pair(0, 2));
    WaitingGuest first, picky, another;
    picky.had = {"B"};
    queue.Add(first);
    // The oldest order goes to the guest at once, so he never shows up in the count of waiting
    // guests.
    EXPECT_THAT(first.taken, testing::ElementsAre("A"));
    EXPECT_EQ(counters(), std::pair(0, 1));

    queue.Add(picky);  // has had what comes next
    // B is the only order left and picky has had it, so guest and order both stay waiting.
    EXPECT_EQ(counters(), std::pair(1, 1));
    bool wasTold = false;
    queue.Add(std::make_shared<const WaitingGuestRequest>(WaitingGuestRequest{&b, Bind(&person, [&] { wasTold = true; })}));
    // This second B isn't kept: its callback is called at once and the count of orders stays at 1.
    EXPECT_TRUE(wasTold);
    EXPECT_EQ(counters(), std::pair(1, 1));
    queue.Remove(picky);
    queue.extraRequests = &extra;
    queue.Add(picky);
    // With extra requests available, a guest who can't use the waiting order gets one from there
    // instead of staying in line.
    EXPECT_THAT(picky.taken, testing::ElementsAre("Extra"));

    RequestsQueue::ClearOrders();
    EXPECT_EQ(counters(), std::pair(0, 0));
    EXPECT_EQ(RequestsQueue::Get(""), &queue);
    EXPECT_EQ(RequestsQueue::Get("nowhere"), nullptr);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("OrderQueue with key nowhere doesn't exists!")));
}

TEST_F(RequestTest, PickingKinds) {
    Kind a("A"), b("B"), c("C");
    RequestsPool deck;
    deck.options = {&a, &b, &c};
    // The pool deals like a deck of cards: three draws give each kind once, in whatever order, so
    // after each round all the counts equal its number. Independent random picks would not keep to
    // that.
    for (int round = 1; round <= 4; round++) {
        for (int i = 0; i < 3; i++) deck.CreateRequest(person);
        EXPECT_THAT((std::array{a.made, b.made, c.made}), testing::Each(round));
    }
    const std::vector<RequestsPoolSetup> setups{{0, {}}, {2, {&a}}, {2, {&b}}, {5, {}}};
    // The highest level that doesn't exceed the given one wins, here 2 for level 3, and among
    // equal levels the first entry is taken.
    EXPECT_EQ(RandomRequestsUpgradeDependent::FindSetup(setups, 3), &setups[1]);
    // Below the lowest level there is no setup to find.
    EXPECT_EQ(RandomRequestsUpgradeDependent::FindSetup({{1, {}}}, 0), nullptr);

    RandomRequest nothing;
    EXPECT_EQ(nothing.CreateRequest(person), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}
