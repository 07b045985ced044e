/*
 * Checks lists of bound callbacks: which bindings count as the same, what becomes of them when
 * their owner is destroyed, and what happens when a list changes during its own run. Speaker and
 * LoudSpeaker write down what they hear, which shows both the order of the calls and the override
 * that was reached.
 */
#include "engine/core/callbacks.h"
#include "world.h"

namespace {

class Speaker : public Tracked {
public:
    std::vector<std::string> said;
    virtual void Hear(int number) { said.push_back("base " + std::to_string(number)); }
    void Nothing() { said.push_back("nothing"); }
    void Named(std::string name, int number) { said.push_back(name + " " + std::to_string(number)); }
};
class LoudSpeaker : public Speaker {
public:
    void Hear(int number) override { said.push_back("loud " + std::to_string(number)); }
};

int counted = 0;
void Count(int by, int number) { counted += by * number; }

}  // namespace

TEST(BindTest, AMethodAndItsOverrideAreOne) {
    LoudSpeaker speaker;
    Callbacks<int> callbacks;
    // Hear is virtual, so this and the next binding both reach the override and say "loud 3". They
    // also count as equal, which the removals below rely on.
    callbacks.Add(Bind<&Speaker::Hear>(&speaker));
    callbacks.Add(Bind<&LoudSpeaker::Hear>(&speaker));
    // A method may take fewer arguments than the call passes; the 3 is dropped here.
    callbacks.Add(Bind<&Speaker::Nothing>(&speaker));
    // Bound arguments come before those of the call: Named("Ann", 3), and below Count(10, 3),
    // which adds 30.
    callbacks.Add(Bind<&Speaker::Named>(&speaker, std::string("Ann")));
    callbacks.Add(Bind<&Count>(10));
    callbacks(3);
    EXPECT_THAT(speaker.said, testing::ElementsAre("loud 3", "loud 3", "nothing", "Ann 3"));
    EXPECT_EQ(counted, 30);
    // Takes out only one of the two equal entries, so the list still has the other until the
    // second removal.
    callbacks.Remove(Bind<&Speaker::Hear>(&speaker));
    EXPECT_TRUE(callbacks.Has(Bind<&LoudSpeaker::Hear>(&speaker)));
    callbacks.Remove(Bind<&Speaker::Hear>(&speaker));
    EXPECT_FALSE(callbacks.Has(Bind<&LoudSpeaker::Hear>(&speaker)));
}

TEST(BindTest, NothingHappensOnceTheOwnerIsGone) {
    Callbacks<> callbacks;
    int calls = 0;
    {
        Speaker speaker;
        callbacks.Add(Bind<&Speaker::Nothing>(&speaker));
        callbacks.Add(Bind(&speaker, [&] { calls++; }));
        callbacks();
    }
    // The speaker is destroyed by now. Both entries must be skipped, as Nothing would write into
    // an object that is gone; calls stays at 1 from the run inside the block.
    callbacks();
    EXPECT_EQ(calls, 1);
}

TEST(BindTest, AListMayChangeWhileItRuns) {
    Speaker speaker;
    Callbacks<> callbacks;
    int calls = 0;
    // Declared ahead of its value, so that the lambda can refer to the very callback that it
    // removes.
    Action<> self;
    self = Bind(&speaker, [&] {
        calls++;
        callbacks.Remove(self);
        callbacks.Add(Bind<&Speaker::Nothing>(&speaker));
    });
    callbacks.Add(self);
    callbacks();
    // What is added during a run is not called until the next one.
    EXPECT_THAT(speaker.said, testing::IsEmpty());
    callbacks();
    // The callback removed itself in the first run, so the second calls only Nothing, which was
    // added once.
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(speaker.said.size(), 1u);
}
