/*
 * Asks which hotel follows the present one and what the player is offered there: a move, a notice
 * that levels are still to come, harder rounds or another game. The tests bend the shared location
 * settings and progress, open the windows or call ShowWhatComesNext, and press the button that
 * should lead on. The last ones look at the words for new hotels and at parts of a hotel that
 * appear with progress.
 */
#include "ui/next_hotel.h"

#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/scenes_manager.h"
#include "gameplay/characters/location_config.h"
#include "meta/menu/menu_world.h"
#include "ui/level_lockers.h"
#include "ui/location_open_window.h"
#include "ui/no_levels_window.h"

namespace {

class NextHotelTest : public MenuWorldTest {
protected:
    NextHotelTest() : MenuWorldTest(4) {}

    // Island follows WestRoad here. Its main scene must be one that can be loaded, since moving in
    // goes there.
    static void SetComingSoon(bool isSoon) {
        LocationSettings& island = *LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::Island);
        island.IsComingSoon = isSoon;
        island.LocationMainScene = "StartScreen";  // any that exists
    }
    static Button* Go() { return Scenes::FindObject("go")->GetComponent<Button>(); }
};

}  // namespace

TEST_F(NextHotelTest, OnlyAFinishedHotelCanBeMovedInto) {
    SetComingSoon(true);
    UIManager::Show<NoLevelsWindow>();
    RunFrame();
    // While the next hotel is unfinished, this window hides its button; the other one keeps it,
    // but pressing it merely closes the window.
    EXPECT_FALSE(Go()->Object().IsActive());
    UIManager::ForceHideAll();
    Run(0.5);
    UIManager::Show<LocationOpenWindow>();
    RunFrame();
    EXPECT_EQ(Says("location_open(Clone)/tab/text"), "New levels are on their way!");
    Go()->Invoke();
    Run(0.5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);

    SetComingSoon(false);
    // Needed from here on, as the move below changes the scene.
    SceneObject::Create("scenes").AddComponent<ScenesManager>();
    UIManager::Show<LocationOpenWindow>();
    RunFrame();
    EXPECT_EQ(Says("location_open(Clone)/tab/text"), "Sun, sand and a new hotel!");
    UIManager::ForceHideAll();
    Run(0.5);
    UIManager::Show<NoLevelsWindow>();
    RunFrame();
    Go()->Invoke();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::Island);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(NextHotelTest, TheLastHotelHasNone) {
    LocationConfig::Instance()->hotelName = LevelConfigManager::Main().Locations.back().Name;
    EXPECT_FALSE(FindNextHotel());
    UIManager::Show<NoLevelsWindow>();
    // Both windows are open at once, so each button is looked up under its own window and not with
    // Go(), which finds just one.
    UIManager::Show<LocationOpenWindow>();
    RunFrame();
    EXPECT_FALSE(Scenes::FindObject("no_levels(Clone)")->Find("go")->IsActive());
    Scenes::FindObject("location_open(Clone)")->Find("tab/go")->GetComponent<Button>()->Invoke();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    LocationConfig::Instance()->hotelName = HotelName::WestRoad;
}

TEST_F(NextHotelTest, AfterTheLastHotelHarderRoundsComeBeforeAnotherGame) {
    SceneObject::Create("scenes").AddComponent<ScenesManager>();
    const HotelName last = LevelConfigManager::Main().Locations.back().Name;
    // A hotel counts as won once its progress has reached its last level.
    const auto winAll = [](HotelName hotel) {
        *ProgressNode::GetLocationDataByName(hotel)->LocationProgress = LevelConfigManager::Instance()->GetLastLevel(hotel);
    };
    // WestRoad alone stays unwon, so it is the one to which the harder rounds lead.
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations)
        if (hotel.Name != HotelName::WestRoad) winAll(hotel.Name);
    ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true;
    ProgressNode::SilentlyChangeLocation(last);

    ShowWhatComesNext();
    RunFrame();
    EXPECT_EQ(Says("no_levels(Clone)/text"), "Harder days are waiting for you. They pay silver!");
    UIManager::ForceHideAll();
    Run(0.5);
    // With the last hotel as the present one, the same call tells the end of the story.
    LocationConfig::Instance()->hotelName = last;
    ShowWhatComesNext();
    RunFrame();
    EXPECT_EQ(Says("no_levels(Clone)/header/title"), "Room nine") << "the story ends there";
    LocationConfig::Instance()->hotelName = HotelName::WestRoad;
    Go()->Invoke();
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);

    winAll(HotelName::WestRoad);  // where the others lie ahead, but are won
    ShowWhatComesNext();
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::CrossPromoWindow));
}

TEST_F(NextHotelTest, EachHotelHasWordsToAnnounceIt) {
    const std::vector<LocationSettings>& hotels = LevelConfigManager::Main().Locations;
    // Starts at 1, as the first hotel follows no other and needs no announcement.
    for (std::size_t i = 1; i < hotels.size(); i++) EXPECT_TRUE(Localization::Has("LocationOpenWindow/NewHotel" + EnumName(hotels[i].Name) + "Desc")) << EnumName(hotels[i].Name);
}

TEST_F(NextHotelTest, PartsOfTheHotelAppearWithProgress) {
    // The progress is set before the part exists, and one frame lets its locker decide.
    const auto isThere = [](auto set, GameProgressStats progress) {
        ProgressNode::GameProgressStats() = progress;
        SceneObject& object = SceneObject::Create("part");
        set(object);
        RunFrame();
        return object.IsActive();
    };
    using enum LevelDifficulty;
    const auto fromLevel = [](int level) { return [=](SceneObject& part) { part.AddComponent<LevelLocker>().UnlockOnLevel = level; }; };
    EXPECT_TRUE(isThere(fromLevel(0), {0, Starting, 0, 0, 0}));
    EXPECT_FALSE(isThere(fromLevel(3), {0, Starting, 0, 2, 2}));
    EXPECT_TRUE(isThere(fromLevel(3), {0, Starting, 0, 3, 3}));

    // Chapter 2 is 1 in the progress, which counts from 0. In that chapter the fourth number
    // decides: 2 is below 3 and keeps the part hidden, 5 shows it. Normal difficulty or a later
    // chapter shows it even at 0.
    const auto secondChapter = [](SceneObject& part) {
        auto& locker = part.AddComponent<LevelLocationLocker>();
        locker._lockOnChapter = 2;
        locker._lockBeforeLevel = 3;
    };
    EXPECT_FALSE(isThere(secondChapter, {0, Starting, 1, 2, 8}));
    EXPECT_TRUE(isThere(secondChapter, {0, Starting, 1, 5, 11}));
    EXPECT_TRUE(isThere(secondChapter, {0, Normal, 0, 0, 15}));
    EXPECT_TRUE(isThere(secondChapter, {0, Starting, 3, 0, 20}));
}
