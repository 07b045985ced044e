/*
 * Checks the map on which the player sees the hotels, takes their gold and travels. The tests
 * alter a hotel's settings or its record in the profile, let time pass, open the map and tap the
 * tiles. What they then compare is the face of a tile, the wallet, the mark on the menu's map
 * button and whether the map is closing.
 */
#include "meta/menu/locations_map_window.h"

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "framework/levels/level_config_manager.h"
#include "meta/menu/locations_map_button_ui.h"
#include "meta/menu/locations_map_element.h"
#include "meta/menu/menu_world.h"
#include "profile/node_timers.h"

class LocationsMapTest : public MenuWorldTest {
protected:
    LocationsMapTest() : MenuWorldTest(12) {
        ProgressNode::CheckLocationsForUnlock();
        // An empty wallet makes Gold() equal to the income that was taken.
        SetWallet(0, 0);
    }
    static LocationSettings& Settings(HotelName hotel) { return *LevelConfigManager::Instance()->GetLocationInfoByName(hotel); }
    static LocationsDataContainer& Record(HotelName hotel) { return *ProgressNode::GetLocationDataByName(hotel); }
    // Goes through the map, so Open has to come first. Scrolling there also yields the hotel's
    // element.
    static SceneObject& Tile(HotelName hotel) { return map->ScrollTo(hotel).Object(); }
    static void Open() {
        map = UIManager::Show<LocationsMapWindow>();
        Run(0.5);
    }
    static std::string Said(const SceneObject& tile, const std::string& path) { return tile.Find(path)->GetComponent<Text>()->GetText(); }
    // Which of its faces a hotel shows.
    static std::string Face(HotelName hotel) {
        for (const char* face : {"open", "locked", "soon"})
            if (Tile(hotel).Find(face)->IsActive()) return face;
        // An empty name matches none of the faces the tests expect.
        return "";
    }
    static bool IsMarked() { return Scenes::FindObject("hotel_menu")->Find("places/map/view/mark")->IsActiveSelf(); }

    // Set by Open and, being static, kept from one test to the next. Each test that uses tiles has
    // to open its own map.
    inline static LocationsMapWindow* map = nullptr;
};

TEST_F(LocationsMapTest, ShowsAllHotelsAsFarAsTheyAreOpen) {
    // A hotel that is there but not reached.
    LocationSettings& island = Settings(HotelName::Island);
    island.IsComingSoon = false;
    // The island opens at level 14 of WestRoad. The player is at 12, so it stays locked.
    island.LocationUnlockProgress = {HotelName::WestRoad, LevelDifficulty::Starting, 14};
    island.Difficulties = {Settings(HotelName::WestRoad).Difficulties.front()};
    Settings(HotelName::Submarine).IsComingSoon = true;
    Open();
    EXPECT_EQ(Face(HotelName::WestRoad), "open");
    EXPECT_EQ(Face(HotelName::Island), "locked");
    EXPECT_EQ(Face(HotelName::Submarine), "soon");
    const int levels = LevelConfigManager::Instance()->GetMaxAmountOfLevelInLocationWithCurrendDifficulty(ProgressNode::GameProgressStats());
    // At level 12 eleven levels are won, hence the 11.
    EXPECT_EQ(Said(Tile(HotelName::WestRoad), "open/progress/levels"), "11/" + std::to_string(levels));
    EXPECT_EQ(Said(Tile(HotelName::Submarine), "soon/card/name"), "Pearl Deep");

    // Even with gold waiting there, a tap on a hotel that isn't open must neither pay it nor take
    // the player along.
    Record(HotelName::Island).IncomeReady = true;
    for (const HotelName hotel : {HotelName::Island, HotelName::Submarine, HotelName::WestRoad}) Tile(hotel).GetComponent<Button>()->Invoke();
    EXPECT_EQ(Gold(), 0);
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
}

TEST_F(LocationsMapTest, AHotelsGoldIsTakenBeforeOneGoesThere) {
    ProgressNode::StartIncomeTimer(HotelName::WestRoad);
    EXPECT_FALSE(IsMarked());
    // Leaves one hour on the timer, which works only while the income takes longer than 60
    // minutes. The label has then just begun to count down from an hour.
    Pass(TimeSpan::FromMinutes(Settings(HotelName::WestRoad).GoldIncomeTimeMinutes - 60));
    Open();
    EXPECT_EQ(Said(Tile(HotelName::WestRoad), "open/income/timer/time"), "59:58");
    Pass(TimeSpan::FromMinutes(60));
    EXPECT_TRUE(IsMarked());
    EXPECT_TRUE(Tile(HotelName::WestRoad).Find("open/income/ready")->IsActive());

    // This tap only takes the gold: it clears the mark and starts the timer for the next income,
    // but doesn't travel.
    Tile(HotelName::WestRoad).GetComponent<Button>()->Invoke();
    EXPECT_EQ(Gold(), Settings(HotelName::WestRoad).GoldIncome);
    EXPECT_FALSE(IsMarked());
    EXPECT_TRUE(Record(HotelName::WestRoad).IncomeTimer);
    Tile(HotelName::WestRoad).GetComponent<Button>()->Invoke();  // to be sure
    // A second tap right after the first must have no effect, or a hasty player would leave the
    // map while taking his gold. A second later the same tap does leave, and pays nothing more.
    EXPECT_FALSE(map->IsLeaving());
    Run(1);
    Tile(HotelName::WestRoad).GetComponent<Button>()->Invoke();  // the player is there already
    EXPECT_TRUE(map->IsLeaving());
    EXPECT_EQ(Gold(), Settings(HotelName::WestRoad).GoldIncome);
}

TEST_F(LocationsMapTest, TheMenuLeadsThereOnceItIsOpen) {
    const SceneObject& button = *Scenes::FindObject("hotel_menu")->Find("places/map/view");
    EXPECT_TRUE(button.IsActive());
    // One level beyond the player's 12. The button goes by the new limit when its check is run, so
    // the test calls that itself.
    GlobalConfigManager::Main().LocationsUnlockLevel.OverrideLevelInHardness(13);
    Scenes::FindFirst<LocationsMapButtonUI>()->CheckForLocationsUnlocked();
    EXPECT_FALSE(button.IsActive());
}
