// The lake: fish over a fire.

#include "gameplay/operation/custom_playable_entity_over_time.h"
#include "stations/hotel_world.h"
#include "stations/items/expirable_item_generator.h"

class SpitTest : public HotelWorldTest {
protected:
    SpitTest() : HotelWorldTest(48, HotelName::ForestLake) {}

    ExpirableItemGenerator& spit = At<ExpirableItemGenerator>("spit");
    CustomPlayableEntityOverTime& crank = At<CustomPlayableEntityOverTime>("crank");
    Employee& veruvo = *Employee::Find(HotelPosition::Pellarin);
};

// Three waits of 25 seconds make 75, far more than the 31 that burn the fish further down, so it
// lasts only if each turn of the crank starts its time again.
TEST_F(SpitTest, FishBurnsUnlessSomebodyTurnsIt) {
    HotelPlayer::StartLevel();
    Run(1.2);
    EXPECT_TRUE(Work(spit));
    EXPECT_TRUE(veruvo.HaveAnyItem({"StickFish"}));
    for (int turn = 0; turn < 3; turn++) {
        Run(25);
        EXPECT_TRUE(Work(crank));
    }
    EXPECT_FALSE(spit.IsExpired());
    Run(31);
    EXPECT_TRUE(spit.IsExpired());
    EXPECT_FALSE(Work(crank));  // too late
    EXPECT_THAT(Hints(), testing::ElementsAre("StickFish"));

    // The first fish is still in his hands, so a count of 1 means the burnt one gave him nothing.
    // The next go brings a fresh fish, hence 2.
    EXPECT_TRUE(Work(spit));  // he scrapes it off
    EXPECT_EQ(veruvo.HowManyItems(), 1);
    EXPECT_TRUE(Work(spit));
    EXPECT_EQ(veruvo.HowManyItems(), 2);
}
