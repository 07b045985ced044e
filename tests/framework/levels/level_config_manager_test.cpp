/*
 * These tests check how a catalogue of hotels, difficulties, chapters and levels is searched,
 * counted, walked through and replaced. Most of them work on a small catalogue built in memory and
 * registered as the game's own, so the manager under test is also the one that Main() returns.
 * Positions count from 0 while level numbers count from 1, and a position just past the end has a
 * meaning of its own. The last two tests parse JSON, which has to replace the catalogue as a whole
 * or leave it alone.
 */
#include "framework/levels/level_config_manager.h"

#include "engine/core/text.h"
#include "world.h"

namespace {

// Names count from 1 but indices from 0, so index 11 is "Level_12". Each chapter starts again at
// "Level_1", so a name alone doesn't tell the chapter.
ChapterSettings Chapter(int levels) {
    ChapterSettings chapter;
    for (int i = 1; i <= levels; i++) {
        LevelSettings level;
        level.LevelScene = "Hotel_01";
        level.LevelBehavior = "Level_" + std::to_string(i);
        chapter.Levels.push_back(level);
    }
    return chapter;
}

// The place in the outer list becomes the difficulty, and each number is the level count of one
// chapter. {{10, 12}, {3}} gives two Starting chapters and one Normal chapter.
LocationSettings Hotel(HotelName name, const std::string& scene, std::vector<std::vector<int>> difficulties) {
    LocationSettings hotel;
    hotel.Name = name;
    hotel.LocationMainScene = scene;
    for (std::size_t i = 0; i < difficulties.size(); i++) {
        DifficultyChapters block{static_cast<LevelDifficulty>(i), {}};
        for (const int levels : difficulties[i]) block.Chapters.push_back(Chapter(levels));
        hotel.Difficulties.push_back(block);
    }
    return hotel;
}

const LevelDifficulty Starting = LevelDifficulty::Starting, Normal = LevelDifficulty::Normal;

}  // namespace

// Two hotels: 10 and 12 levels and then 3 harder ones; and one with 2 levels.
class LevelConfigManagerTest : public WorldTest {
protected:
    LevelConfigManagerTest() {
        manager.GetLocations() = {Hotel(HotelName::WestRoad, "Hotel_01", {{10, 12}, {3}}), Hotel(HotelName::Island, "Hotel_02", {{2}})};
    }

    // Runs before the constructor's body, which fills the table. Assets takes ownership, and the
    // reference stays good because moving the unique_ptr doesn't move the table itself.
    LevelConfigManager& manager = [] () -> LevelConfigManager& {
        auto table = std::make_unique<LevelConfigManager>();
        LevelConfigManager& made = *table;
        Assets::Add(std::move(table), "Configs/LevelConfigManager");
        return made;
    }();
};

TEST_F(LevelConfigManagerTest, FindsWhatAPositionNames) {
    EXPECT_EQ(manager.GetLocationIndex(HotelName::Island), 1);
    EXPECT_EQ(manager.GetLocationIndex(HotelName::Castle), -1);
    EXPECT_EQ(manager.GetLocationInfoBySceneName("Hotel_02")->Name, HotelName::Island);
    // The scene's name must match in full; a mere beginning of it finds nothing.
    EXPECT_EQ(manager.GetLocationInfoBySceneName("Hotel_0"), nullptr);
    EXPECT_EQ(manager.FindLevelInfo({0, Starting, 1, 11, 0})->LevelBehavior, "Level_12");
    // Each position leaves the catalogue in one place: a chapter or level one past the last, a
    // difficulty the second hotel lacks, or a negative index. All give null and not the nearest
    // level.
    for (const GameProgressStats& nowhere : {GameProgressStats(0, Normal, 1, 0, 0), GameProgressStats(0, Starting, 1, 12, 0), GameProgressStats(1, Normal, 0, 0, 0),
                                             GameProgressStats(-1, Starting, 0, 0, 0), GameProgressStats(0, Starting, 0, -1, 0)})
        EXPECT_EQ(manager.FindLevelInfo(nowhere), nullptr) << nowhere.ToString();
}

TEST_F(LevelConfigManagerTest, CountsLevels) {
    EXPECT_EQ(manager.GetMaxAmountOfLevelInLocationWithCurrendDifficulty({0, Starting, 0, 0, 0}), 22);
    // The 10 levels of chapter 0 and the 3 before index 3 make 13. Chapter 2 is one past the last,
    // so the next line gets all 10 + 12.
    EXPECT_EQ(manager.GetAmountOfLevelInLocationWithCurrendDifficulty({0, Starting, 1, 3, 0}), 13);
    EXPECT_EQ(manager.GetAmountOfLevelInLocationWithCurrendDifficulty({0, Starting, 2, 0, 0}), 22);

    // Numbers run on through the chapters of one difficulty. Number 11 is 1 after the first
    // chapter's 10 are taken off, hence index 0 of chapter 1.
    const auto expectLevel = [&](int number, int chapter, int level) {
        const GameProgressStats position = manager.GetLevelByNumberInDifficulty(HotelName::WestRoad, Starting, number);
        EXPECT_TRUE(position.IsSameLevel({0, Starting, chapter, level, 0})) << number << ": " << position.ToString();
    };
    expectLevel(1, 0, 0);
    expectLevel(11, 1, 0);
    expectLevel(22, 1, 11);
    // Numbers outside 1 to 22 are not clamped. They land in chapter 2, past the last one, with all
    // 22 levels and one more taken off: 23 gives 0, and 0 gives -23.
    expectLevel(23, 2, 0);
    expectLevel(0, 2, -23);

    // The result is a boundary and not a playable level: the island's levels have indices 0 and 1,
    // and this is 2. A player has finished the hotel once his position is greater.
    const GameProgressStats last = manager.GetLastLevel(HotelName::Island);
    EXPECT_TRUE(last.IsSameLevel({1, Starting, 0, 2, 0}));
    EXPECT_LT(GameProgressStats(1, Starting, 0, 1, 0), last);  // the last level, not yet won
    EXPECT_GT(GameProgressStats(1, Starting, 1, 0, 0), last);  // won
    EXPECT_GT(manager.GetLastLevel(HotelName::Castle), last);  // a hotel that isn't there never ends
    EXPECT_GT(manager.GetLevelByNumberInDifficulty(HotelName::Castle, Starting, 1), last);
}

// Winning moves on by one level and carries over into the next chapter, then into the next
// difficulty. Where neither is left, the position goes to the chapter after the last, which is
// greater than GetLastLevel. Without a win, a position that is still valid stays, and one past its
// chapter's end is moved on: index 10 of a chapter with 10 levels becomes the start of the next.
TEST_F(LevelConfigManagerTest, AWonLevelLeadsToTheNext) {
    struct Case {
        GameProgressStats from;
        bool won;
        GameProgressStats to;
    };
    for (const Case& step : {Case{{0, Starting, 0, 3, 0}, true, {0, Starting, 0, 4, 0}},
                             Case{{0, Starting, 0, 9, 0}, true, {0, Starting, 1, 0, 0}},
                             Case{{0, Starting, 1, 11, 0}, true, {0, Normal, 0, 0, 0}},
                             Case{{1, Starting, 0, 1, 0}, true, {1, Starting, 1, 0, 0}},   // the hotel's end
                             Case{{0, Starting, 0, 10, 0}, false, {0, Starting, 1, 0, 0}},  // the chapter has become shorter
                             Case{{0, Starting, 0, 3, 0}, false, {0, Starting, 0, 3, 0}}}) {
        // IncreaseProgress changes the position in place, so it gets a copy and step.from stays
        // whole for the message.
        GameProgressStats position = step.from;
        position.IncreaseProgress(*manager.FindLocationInfo(position), step.won);
        EXPECT_TRUE(position.IsSameLevel(step.to)) << step.from.ToString() << " became " << position.ToString();
    }
}

TEST_F(LevelConfigManagerTest, AnotherCatalogueReplacesTheWholeAndKeepsPatches) {
    // Taken before the parse and read after it, so the old records have to outlive their
    // replacement.
    LevelSettings& before = *manager.FindLevelInfo({0, Starting, 0, 0, 0});
    // The storyline is chosen before the new catalogue comes and isn't applied again by the test.
    // The new level must still get "Family", the name for group 1, and not "Love".
    manager.ApplyStorylineData(StorylineGroup::B_family);
    ASSERT_TRUE(manager.ParseLevelConfig(R"({"_type": 1, "_localInstance": {"Version": "Two", "FromTheFuture": 1, "Locations": [{
        "Name": 1, "LocationMainScene": "Hotel_01", "Difficulties": [{"Chapters": [{"Levels": [{"LevelScene": "Hotel_01", "LevelBehavior": "New",
        "StorylineInfo": {"TutorBehaviorStory": [{"storylineGroup": 1, "behaviorName": "Family"}, {"storylineGroup": 2, "behaviorName": "Love"}]}}]}]}]}]}})"));
    EXPECT_EQ(LevelConfigManager::Main().Version, "Two");
    const LevelSettings& level = *manager.FindLevelInfo({0, Starting, 0, 0, 0});
    EXPECT_EQ(level.LevelBehavior, "New");
    EXPECT_EQ(level.TutorBehavior, "Family");
    // The text doesn't mention this field, so it keeps its default. The unknown "FromTheFuture"
    // doesn't stop the parse either.
    EXPECT_TRUE(level.CanDoubleReward);
    EXPECT_EQ(before.LevelBehavior, "Level_1");  // who still holds the old record may read it
}

TEST_F(LevelConfigManagerTest, AnUnsoundCatalogueChangesNothing) {
    const std::string level = R"({"LevelScene": "Hotel_01", "LevelBehavior": "L"})";
    const auto withLevel = [](const std::string& text) {
        return R"({"_localInstance": {"Locations": [{"LocationMainScene": "Hotel_01", "Difficulties": [{"Chapters": [{"Levels": [)" + text + "]}]}]}]}}";
    };
    // A good catalogue goes in first, and its level "L" must still be found after each refusal.
    ASSERT_TRUE(manager.ParseLevelConfig(withLevel(level)));
    // Besides pages and cut text, these are well-formed JSON that makes no usable catalogue: no
    // hotels, a chapter without levels, a scene name that climbs out of its folder, a number where
    // a name belongs, or cleaning switched on with nothing more said.
    for (const std::string& text : {std::string("<html>Please sign in to this network</html>"), std::string("{}"), std::string(R"({"_localInstance": {"Locations": []}})"),
                                    withLevel(""), withLevel(R"({"LevelScene": "../../saves", "LevelBehavior": "L"})"), withLevel(level).substr(0, 80),
                                    withLevel(R"({"LevelScene": 5, "LevelBehavior": "L"})"),
                                    ReplaceAll(withLevel(level), "\"Difficulties\"", R"("InstantCleaning": {"IsEnabled": true}, "Difficulties")")}) {
        // Emptied for each text, so that a line found afterwards was written about this one.
        lines.clear();
        EXPECT_FALSE(manager.ParseLevelConfig(text)) << text;
        EXPECT_FALSE(lines.empty()) << text;
        EXPECT_EQ(manager.FindLevelInfo({0, Starting, 0, 0, 0})->LevelBehavior, "L");
    }
}
