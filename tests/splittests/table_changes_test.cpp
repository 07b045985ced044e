// What groups of players get instead of the usual levels, prices and times, and that it is gone when their test is over.

#include "engine/core/scenes.h"
#include "framework/config/hotel_decorations.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/special_offers_config.h"
#include "framework/levels/catalogue_variants.h"
#include "profile/progress_node.h"
#include "splittests/split_test_world.h"
#include "tables/table.h"

// The tables under test are shared and changed in place. The tests therefore note a value under
// the control group, switch to another group, and switch back to see the old value return.
class TableChangesTest : public SplitTestWorld {
protected:
    // Gives the chapter enough entries for the indexes used below. An index is one less than the
    // level's number, so levels[16] is level 17.
    TableChangesTest() { levels.resize(40); }

    // Put only assigns the group. Behaviours that change a hotel's own assets get their chance
    // here, so this has to come between Put and reading such an asset.
    static void Enter(HotelName hotel) {
        for (const auto& test : BehaviorsManager::All()) test->OnHotelOpened(hotel);
    }
    static const HotelUpgradesAsset& Asset(HotelName hotel) { return *Assets::Load<HotelUpgradesAsset>("upgrades/" + EnumName(hotel)); }
    // All numbers of its upgrades.
    static Json Upgrades(HotelName hotel) {
        // Entering the hotel first lets the current group's changes reach the asset. The three
        // kinds of upgrade are then listed in a fixed order, so two results can be compared as a
        // whole.
        Enter(hotel);
        const HotelUpgradesAsset& upgrades = Asset(hotel);
        Json all = Json::array();
        for (HotelItemUpgrade* upgrade : upgrades.GetItemUpgrades()) all.push_back(WhatDiffers(upgrade->upgradeLevels));
        for (HotelGeneratorUpgrade* upgrade : upgrades.GetGeneratorUpgrades()) all.push_back(WhatDiffers(upgrade->upgradeLevels));
        for (HotelServiceUpgrade* upgrade : upgrades.GetServiceUpgrade()) all.push_back(WhatDiffers(upgrade->upgradeLevels));
        return all;
    }

    // A reference into the live table, so whatever a split test writes there is seen without
    // fetching it again.
    std::vector<LevelSettings>& levels = LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels;
};

TEST_F(TableChangesTest, TheNewBalanceIsGoneWithItsGroup) {
    BoosterConfigManager::Main().Boosters.resize(1);
    BoosterConfig::BoosterInfo& wand = BoosterConfigManager::Main().Boosters[0];
    wand.Key = BoosterType::Wand;
    wand.UnlockLevel._levelInHardness = 30;  // as somebody has tuned it
    for (const HotelName hotel : {HotelName::WestRoad, HotelName::Island, HotelName::ForestLake}) {
        // The round before ended inside B_newbalance, so each one starts by going back to the
        // control group. Otherwise the second hotel's usual numbers would be measured with the new
        // balance on.
        Put<NewBalanceBehavior>("A_default");
        const Json usual = Upgrades(hotel);
        Put<NewBalanceBehavior>("B_newbalance");
        EXPECT_EQ(wand.UnlockLevel._levelInHardness, 22);
        const Json cheap = Upgrades(hotel);
        EXPECT_NE(usual, cheap);
        // The player goes straight from taking part to not being new, so the changes already made
        // have to be undone, down to the tuned 30 and not some built-in level.
        Put<NewBalanceBehavior>("B_newbalance", false);  // only new players get it
        EXPECT_EQ(wand.UnlockLevel._levelInHardness, 30);
        EXPECT_EQ(Upgrades(hotel), usual);
        // Coming back must give exactly the first cheap numbers. Reductions applied on top of each
        // other would show up here.
        Put<NewBalanceBehavior>("B_newbalance");
        EXPECT_EQ(Upgrades(hotel), cheap);
    }
}

// The shorter hotels of the new balance leave nothing closed for good.
TEST_F(TableChangesTest, WhatOpensWithALevelThatIsLeftOutOpensAtTheEnd) {
    LevelConfigManager& catalogue = *LevelConfigManager::Instance();
    // An assertion that stops the test, because everything below reads the catalogue of this
    // variant. A_default has no variant and gives nullopt, which must not be dereferenced like
    // this.
    ASSERT_TRUE(catalogue.ParseLevelConfig(*MakeCatalogueVariant("NewBalanceBehavior/B_newbalance")));
    EXPECT_EQ(LevelConfigManager::Main().Version, "B_newbalance");
    EXPECT_EQ(MakeCatalogueVariant("NewBalanceBehavior/A_default"), std::nullopt);
    for (const auto& [hotel, count] : std::map<HotelName, int>{{HotelName::WestRoad, 25}, {HotelName::Island, 45}, {HotelName::ForestLake, 45}})
        EXPECT_EQ(LevelCount(catalogue.GetLocationInfoByName(hotel)->Difficulties.front().Chapters), count);
    // Level 38 doesn't exist in a West Road of 25 levels, so progress alone could never reach it.
    // The second condition is the one that unlocks the next hotel.
    const AtLevelData lastBooster{HotelName::WestRoad, LevelDifficulty::Starting, 38}, nextHotel = catalogue.GetLocations()[1].LocationUnlockProgress;
    LocationsDataContainer& hotel = *ProgressNode::GetLocationDataByName(HotelName::WestRoad);
    hotel.LocationUnlocked = true;
    *hotel.LocationProgress = catalogue.GetLevelByNumberInDifficulty(HotelName::WestRoad, LevelDifficulty::Starting, 25);
    // On level 25, the last one, the hotel isn't finished yet and both stay closed.
    EXPECT_FALSE(lastBooster.IsOpenByProgress(false) || nextHotel.IsOpenByProgress(false));
    *hotel.LocationProgress = catalogue.GetLevelByNumberInDifficulty(HotelName::WestRoad, LevelDifficulty::Starting, 26);
    // Number 26 is one past the last level, which stands for a finished hotel. Now both open,
    // though level 38 was never reached.
    EXPECT_TRUE(lastBooster.IsOpenByProgress(false) && nextHotel.IsOpenByProgress(false));
}

TEST_F(TableChangesTest, OffersComeEarlierInShorterHotels) {
    // Reads the parameter afresh on each call, as Put changes it in the config. It is kept as
    // text, hence the conversions below. The name hides the fixture's levels within this test.
    const auto levels = [] { return SpecialOfferConfigManager::Instance()->GetById("inspector_1")->OfferInfo.OfferShowFormuleParams[0].Param2; };
    Put<NewBalanceBehavior>("A_default");
    const std::string usual = levels();
    Put<NewBalanceBehavior>("B_newbalance");
    EXPECT_EQ(levels(), std::to_string(LevelsBeforeOffer(std::stoi(usual))));
    // Makes sure that the number really changed; the comparison above would also hold if
    // LevelsBeforeOffer returned its argument.
    EXPECT_NE(levels(), usual);
    Put<NewBalanceBehavior>("A_default");
    EXPECT_EQ(levels(), usual);
}

TEST_F(TableChangesTest, DecorationsForGoldOpenAsTheyDid) {
    std::vector<DecorationType>& decorations = HotelDecorations::Of(HotelName::WestRoad)->decorationData;
    // All six decorations start out alike, so differences after the switch can only come from
    // their position. The first set keeps the default resource, and the second costs gems.
    decorations.assign(6, {});
    for (DecorationType& decoration : decorations) {
        decoration.DecorationSets.resize(2);
        decoration.DecorationSets[0].LevelOpen = 3;
        decoration.DecorationSets[1].LevelOpen = 14;
        decoration.DecorationSets[1].Resource = ResourceType::Gems;
    }
    Put<NewBalanceBehavior>("B_newbalance");
    Enter(HotelName::WestRoad);
    EXPECT_EQ(decorations[0].DecorationSets[0].LevelOpen, 3);
    EXPECT_EQ(decorations[0].DecorationSets[1].LevelOpen, 10);
    // The same old level, 14, becomes 10 for the first decoration and 22 for the sixth, while the
    // set that doesn't cost gems stays at 3.
    EXPECT_EQ(decorations[5].DecorationSets[1].LevelOpen, 22);
    Put<NewBalanceBehavior>("A_default");
    Enter(HotelName::WestRoad);
    EXPECT_EQ(decorations[0].DecorationSets[1].LevelOpen, 14);
}

TEST_F(TableChangesTest, AnotherFirstHotelHasItsSceneItsNameAndItsLessons) {
    auto& test = Put<AlternativeHotelBehavior>("A_default");
    // Copied as a string, so it still holds the usual scene after C_lux has overwritten the table.
    const std::string scene = LevelConfigManager::Main().Locations[0].LocationMainScene;
    EXPECT_EQ(test.GetSceneName(), "Hotel_01");
    EXPECT_EQ(levels[1].BetweenLevelTutorBehavior, "");
    Put<AlternativeHotelBehavior>("C_lux");
    EXPECT_EQ(LevelConfigManager::Main().Locations[0].LocationMainScene, "Hotel_01_Alternative");
    // The name alone would prove little: the scene it leads to has to exist as well.
    EXPECT_TRUE(Scenes::Exists(test.GetSceneName()));
    EXPECT_EQ(test.GetLocalizationName(), "LocationsTab/GoldenCrown");
    EXPECT_EQ(levels[1].BetweenLevelTutorBehavior, "LUX_TEST_Tutor_01_02_Soda");
    EXPECT_EQ(SpecialOfferConfigManager::Instance()->GetById("inspector_1")->OfferInfo.LocalizeKeyDescription, "OfferWindowTab/InspectorText3");
    Put<AlternativeHotelBehavior>("A_default");
    EXPECT_EQ(LevelConfigManager::Main().Locations[0].LocationMainScene, scene);
    EXPECT_EQ(levels[1].BetweenLevelTutorBehavior, "");
    EXPECT_NE(SpecialOfferConfigManager::Instance()->GetById("inspector_1")->OfferInfo.LocalizeKeyDescription, "OfferWindowTab/InspectorText3");
}

TEST_F(TableChangesTest, RoomsAreCleanedAtOnceByTheRulesOfTheGroup) {
    // A price set in the hotel's table before Put must come through in the group's settings, while
    // the limits of 5 and 2 come with the group. The player isn't new here and still gets them.
    LevelConfigManager::Main().Locations[0].InstantCleaning.GemPricePerClean = 7;
    auto& test = Put<InstantCleaningBehavior>("C_2_active_request", false);
    EXPECT_EQ(levels[16].TutorBehavior, "Level_17_Fast_Clean");
    EXPECT_EQ(test.GetSettings().GemPricePerClean, 7);
    EXPECT_EQ(test.GetSettings().MaxCleaningsPerLevel, 5);
    EXPECT_EQ(test.GetSettings().MinimumCountOfNotCheckIneRequests, 2);
    Put<InstantCleaningBehavior>("A_no_cleaning", false);
    EXPECT_EQ(levels[16].TutorBehavior, "");
    EXPECT_FALSE(test.GetSettings().IsEnabled);
}

TEST_F(TableChangesTest, ATestThatIsOverCouldComeBack) {
    EXPECT_EQ(BehaviorsManager::GetBehavior<LevelTestDecember21Behavior>(), nullptr);
    LevelTestDecember21Behavior test;
    // This behaviour isn't registered, so Put<Test>() would dereference null, and Enter doesn't
    // reach it. It is created by hand, needs a name because Put builds the save file's path from
    // it, and is told directly which hotel opens.
    test.Name = "LevelTestDecember21";
    const Json usual = Upgrades(HotelName::WestRoad);
    Put(test, "B_upgrades");
    test.OnHotelOpened(HotelName::WestRoad);
    EXPECT_EQ(Asset(HotelName::WestRoad).GetItemUpgrades()[0]->upgradeLevels[1].defaultPrice[0].Value, 300);
    Put(test, "C_levels");
    test.OnHotelOpened(HotelName::WestRoad);
    // Moving from B_upgrades to C_levels has to give back the upgrade prices before the level
    // changes count.
    EXPECT_EQ(Upgrades(HotelName::WestRoad), usual);
    EXPECT_EQ(levels[4].GoalTargetValue, 48);
    EXPECT_EQ(levels[19].LevelBehavior, "LTDecember21_Level_20");
    Put(test, "A_default");
    // The level's goal goes back from 48 to 0 with Put alone, without the hotel being opened
    // again.
    EXPECT_EQ(levels[4].GoalTargetValue, 0);
}
