/*
 * Builds upgrades in memory and checks the figures worked out from their levels: times, gold, open
 * levels and what the next level changes. Levels are counted from zero in upgradeLevels, so a test
 * sizes that list before it asks for one. The last test puts several upgrades into one set and
 * finds them again by type and number.
 */
#include "framework/config/hotel_upgrade.h"

#include "framework/config/resource_config.h"
#include "world.h"

class HotelUpgradeTest : public WorldTest {};

// Halves go to the even hundredth, of the number as a float holds it.
TEST_F(HotelUpgradeTest, TimesAreRoundedToHundredths) {
    HotelGeneratorUpgrade kettle;
    kettle.upgradeLevels.resize(1);
    // 0.125 and 0.375 are exact halves in a float, so they go to 0.12 and 0.38. 2.345f lies a
    // little above its half and 1.005f a little below, hence 2.35 and 1.0.
    for (const auto& [seconds, read] : std::map<float, float>{{0.125f, 0.12f}, {0.375f, 0.38f}, {2.345f, 2.35f}, {1.005f, 1.0f}}) {
        kettle.upgradeLevels[0].productionTime = seconds;
        EXPECT_EQ(kettle.GetProductionTime(0), read) << seconds;
    }
}

TEST_F(HotelUpgradeTest, GoldIsBuffedAndRoundedDown) {
    HotelItemUpgrade tea;
    tea.upgradeLevels.resize(1);
    tea.upgradeLevels[0].goldValue = 7;
    tea.upgradeLevels[0].infoForEvents[GameEventName::FirstEvent].goldValue = 100;  // counts inside the event only
    BuffStat& buff = tea.itemBuffs.goldValue;
    buff.ChangeAddedValue(0.5f);
    buff.AddMultiplier(1.5f);
    EXPECT_EQ(tea.GetGoldValue(0), 11);
    buff.RemoveMultiplier(1.5f);
    buff.ChangeAddedValue(-8);
    // With 0.5 and -8 added up the gold is -0.5: rounding down gives -1, where a cast to int would
    // give 0.
    EXPECT_EQ(tea.GetGoldValue(0), -1);
}

TEST_F(HotelUpgradeTest, LevelsOpenWithTheDifficulty) {
    HotelServiceUpgrade desk;
    desk.upgradeLevels.resize(3);
    desk.upgradeLevels[1].showUpgradeAtDifficulty = LevelDifficulty::Normal;
    // Level 1 is closed here but level 2 is open, so open levels are counted; stopping at the
    // closed one would give 1.
    EXPECT_EQ(desk.GetMaxLevelInDifficulty(LevelDifficulty::Starting), 2);
    EXPECT_EQ(desk.GetMaxLevelInDifficulty(LevelDifficulty::Hard), 3);
    EXPECT_THROW(desk.GetPrice(3, false), std::out_of_range);

    ResourceConfigManager::ReloadMainCoinResource();
    desk.upgradeLevels[1].serviceCapacity = 2;
    const UpgradeDiffParamsSetup next = desk.GetUpgradeParamsInfo(0).back();
    EXPECT_EQ(next.paramImage, ParamImage::Capacity);
    EXPECT_EQ(next.paramOldValue, 0);
    EXPECT_EQ(next.paramNewValue, 2);
    for (const UpgradeDiffParamsSetup& last : desk.GetUpgradeParamsInfo(2)) EXPECT_EQ(last.paramOldValue, last.paramNewValue);
}

TEST_F(HotelUpgradeTest, ASetFindsItsUpgradesByTypeAndNumber) {
    HotelItemUpgrade first, second;
    first.upgradeType = second.upgradeType = HotelUpgradeType::DrinkItem;
    first.upgradeNumberId = 1;
    HotelServiceUpgrade desk;
    HotelUpgradesAsset set;
    set.setOfUpgradesForHotel = {&first, &desk, &second};
    // second keeps its default number, which is found as 0.
    EXPECT_EQ(set.GetUpgradeConfigByType(HotelUpgradeType::DrinkItem, 0), &second);
    EXPECT_EQ(set.GetUpgradeConfigByType(HotelUpgradeType::DrinkItem, 1), &first);
    EXPECT_EQ(set.GetUpgradeConfigByType(HotelUpgradeType::DrinkItem, 2), nullptr);
    EXPECT_THAT(set.GetItemUpgrades(), testing::ElementsAre(&first, &second));
}
