#include <gtest/gtest.h>

#include "gameplay/characters_buffs.h"

TEST(BuffsTest, BuffsOfAllRolesAddToThoseOfOne) {
    CharactersBuffs buffs;
    buffs.ChangeAddedValue(HotelPosition::All, 1);
    buffs.ChangeAddedValue(HotelPosition::Hostess, 2);
    buffs.AddMultiplier(HotelPosition::All, 2);
    buffs.AddMultiplier(HotelPosition::Hostess, 1.5f);
    EXPECT_EQ(buffs.GetFinalValueForCharacter(HotelPosition::Hostess), 3);
    EXPECT_EQ(buffs.GetFinalMultiplierForCharacter(HotelPosition::Hostess), 3);
    EXPECT_EQ(buffs.GetFinalValueForCharacter(HotelPosition::Player), 1);
    EXPECT_EQ(buffs.GetFinalMultiplierForCharacter(HotelPosition::Player), 2);
}

TEST(BuffsTest, ABuffLeavesNothingBehind) {
    BuffStat stat;
    stat.ChangeAddedValue(5);
    stat.AddMultiplier(1.5f);
    EXPECT_EQ(stat.ApplyBuffTo(3), 12);
    stat.AddMultiplier(0);
    EXPECT_EQ(stat.ApplyBuffTo(3), 0);
    stat.RemoveMultiplier(0);
    stat.ChangeAddedValue(-5);
    stat.RemoveMultiplier(1.5f);
    EXPECT_EQ(stat.ApplyBuffTo(3), 3);
}
