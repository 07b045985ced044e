/*
 * Checks how a component's routines start, wait, stop and fail, by having them write words into a
 * list. StartRoutine runs a routine up to its first wait before it returns; after that, Run or
 * RunFrame carries it on. A test starts a routine, lets time pass and compares the words. Said
 * hands the list over and leaves it empty, so a comparison sees just what was added since the one
 * before.
 */
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "world.h"

namespace {

class Walker : public Component {
public:
    std::vector<std::string> said;
    RoutineHandle handle;
    bool open = false;

    Routine Walk() {
        said.push_back("begins");
        co_await Step("left", 0.5);
        // A wait of 0 seconds still holds the routine up: at 0.5 s just "left" has been said, and
        // "right" comes in a later frame.
        co_await Step("right", 0);
        said.push_back("ends");
    }
    Routine Step(std::string foot, double seconds) {
        co_await Seconds(seconds);
        said.push_back(foot);
    }
    Routine StopsItself() {
        // This wait lets StartRoutine return and the test store the handle before Stop uses it.
        co_await NextFrame();
        handle.Stop();
        said.push_back("still here");
        co_await NextFrame();
        said.push_back("never");
    }
    Routine AtTheDoor() {
        co_await Until([this] { return open; });
        said.push_back("in");
    }
    Routine Fails() {
        co_await AtTheDoor();
        throw std::runtime_error("fell over");
    }
    Routine AsksTheWrongQuestion() {
        // The first question needs four words in the list. Once the test has emptied it, at(3)
        // throws std::out_of_range, so the error arises while the routine waits.
        co_await Until([this] { return said.at(3) == "in"; });
        said.push_back("never");
    }
    Routine OnTwoClocks() {
        co_await RealSeconds(1);
        said.push_back("real");
        co_await Seconds(1);
        said.push_back("game");
    }
    Routine After(RoutineHandle other) {
        co_await Finished(other);
        said.push_back("after");
    }

    DESCRIBE(Walker, (Component), ())
};
REGISTER(Walker);

}  // namespace

class RoutineTest : public WorldTest {
protected:
    Walker& walker = SceneObject::Create("walker").AddComponent<Walker>();

    std::vector<std::string> Said() { return std::exchange(walker.said, {}); }
};

TEST_F(RoutineTest, BeginsAtOnceAndWaitsForOthers) {
    const RoutineHandle walk = walker.StartRoutine(walker.Walk());
    EXPECT_THAT(Said(), testing::ElementsAre("begins"));
    walker.StartRoutine(walker.After(walk));
    Run(0.45);
    EXPECT_THAT(Said(), testing::IsEmpty());
    Run(0.05);
    EXPECT_THAT(Said(), testing::ElementsAre("left"));
    EXPECT_TRUE(walk.IsRunning());
    Run(0.05);
    EXPECT_THAT(Said(), testing::ElementsAre("right", "ends", "after"));
    EXPECT_FALSE(walk.IsRunning());
    // A handle that was given a routine stays true after its end, unlike IsRunning.
    EXPECT_TRUE(walk);
}

TEST_F(RoutineTest, ConditionsThatHoldCostNoFrame) {
    walker.open = true;
    walker.StartRoutine(walker.AtTheDoor());
    EXPECT_THAT(Said(), testing::ElementsAre("in"));
    walker.open = false;
    walker.StartRoutine(walker.AtTheDoor());
    RunFrame();
    EXPECT_THAT(Said(), testing::IsEmpty());
    walker.open = true;
    RunFrame();
    EXPECT_THAT(Said(), testing::ElementsAre("in"));
}

TEST_F(RoutineTest, StopsFromInsideAtItsNextWait) {
    walker.handle = walker.StartRoutine(walker.StopsItself());
    Run(0.1);
    EXPECT_THAT(Said(), testing::ElementsAre("still here"));
    EXPECT_FALSE(walker.handle.IsRunning());
    // Stopping a routine that has already ended must do no harm.
    walker.handle.Stop();
}

TEST_F(RoutineTest, AnErrorEndsOnlyItsRoutine) {
    walker.open = true;
    walker.StartRoutine(walker.Fails());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("walker: Walker: fell over"));
    walker.StartRoutine(walker.Walk());
    EXPECT_THAT(Said(), testing::ElementsAre("in", "begins"));

    walker.said.assign(4, "out");
    const RoutineHandle asks = walker.StartRoutine(walker.AsksTheWrongQuestion());
    walker.said.clear();
    Run(0.6);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::StartsWith("walker: Walker: vector")));
    EXPECT_FALSE(asks.IsRunning());
    EXPECT_THAT(Said(), testing::ElementsAre("left", "right", "ends")) << "the others go on";
}

TEST_F(RoutineTest, GameTimeStandsStillInAPause) {
    walker.StartRoutine(walker.OnTwoClocks());
    Clock::SetScale(0);
    // The real second passes within 1.1 s. The game second then begins at scale 0 and gains
    // nothing, even over two more seconds.
    Run(1.1);
    EXPECT_THAT(Said(), testing::ElementsAre("real"));
    Run(2);
    EXPECT_THAT(Said(), testing::IsEmpty());
    Clock::SetScale(1);
    Run(1.1);
    EXPECT_THAT(Said(), testing::ElementsAre("game"));
}

TEST_F(RoutineTest, NothingStartsOnAnInactiveObject) {
    walker.Object().SetActive(false);
    // The handle is false, and not even the words before the first wait are said.
    EXPECT_FALSE(walker.StartRoutine(walker.Walk()));
    EXPECT_THAT(Said(), testing::IsEmpty());
}
