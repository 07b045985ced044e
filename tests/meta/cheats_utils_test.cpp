/*
 * Jumps a player's profile to a chosen hotel, difficulty and level with CheatsUtils::SetLevel()
 * and reads back through ProgressNode what that left behind: the position, the counts of won
 * levels, and which hotels are selected and open.
 */
#include "meta/cheats/cheats_utils.h"

#include "profile/profile_world.h"
#include "profile/progress_node.h"

class CheatsUtilsTest : public ProfileTest {
protected:
    static std::string Position(HotelName hotel) { return ProgressNode::GetLocationDataByName(hotel)->LocationProgress->ToString(); }
    static int Won(LevelDifficulty difficulty) { return ProgressNode::Data().LevelsPassedOfDifficulty[difficulty]; }
};

TEST_F(CheatsUtilsTest, AllBeforeALevelCountsAsWon) {
    EXPECT_TRUE(CheatsUtils::SetLevel(HotelName::Island, LevelDifficulty::Normal, 2));
    Restart();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::Island);
    EXPECT_EQ(ProgressNode::GameProgressStats().ToString(), GameProgressStats(1, LevelDifficulty::Normal, 0, 1, 8).ToString());
    EXPECT_EQ(Position(HotelName::WestRoad), GameProgressStats(0, LevelDifficulty::Starting, 2, 0, 7).ToString());
    EXPECT_TRUE(ProgressNode::IsTutorialEventCompleted("WestRoadOpen"));
    // A Starting round has 7 levels and both hotels count as through with it: 7 + 7 = 14. Level 2
    // of Normal leaves only level 1 won there, so the total is 15.
    EXPECT_EQ(Won(LevelDifficulty::Starting), 14);
    EXPECT_EQ(Won(LevelDifficulty::Normal), 1);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 15);
}

TEST_F(CheatsUtilsTest, ANewPlayerCanStartAnywhere) {
    CheatsUtils::SetLevel(HotelName::WestRoad, LevelDifficulty::Starting, 3);
    Restart();
    EXPECT_EQ(ProgressNode::GameProgressStats().ToString(), GameProgressStats(0, LevelDifficulty::Starting, 0, 2, 2).ToString());
}

TEST_F(CheatsUtilsTest, OneCanGoBack) {
    CheatsUtils::SetLevel(HotelName::Island, LevelDifficulty::Starting, 3);
    EXPECT_TRUE(CheatsUtils::SetLevel(HotelName::WestRoad, LevelDifficulty::Starting, 6));
    EXPECT_EQ(ProgressNode::GameProgressStats().ToString(), GameProgressStats(0, LevelDifficulty::Starting, 1, 0, 5).ToString());
    // Going back takes wins only from the hotel that is set: level 6 leaves 5 in WestRoad, and
    // Island keeps the 2 before its level 3.
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 7);
    EXPECT_TRUE(ProgressNode::GetLocationDataByName(HotelName::Island)->LocationUnlocked);
}

TEST_F(CheatsUtilsTest, ALevelThatIsntThereOnlyOpensItsHotel) {
    // Level 8 is one past the round's 7.
    EXPECT_FALSE(CheatsUtils::SetLevel(HotelName::Island, LevelDifficulty::Starting, 8));
    EXPECT_TRUE(ProgressNode::GetLocationDataByName(HotelName::Island)->LocationUnlocked);
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
}
