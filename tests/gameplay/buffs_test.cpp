/*
 * Checks how buffs are summed, from the bare arithmetic up to the clothes that staff wear.
 * CharactersBuffs and BuffStat are tested alone, without a hotel. The skin tests then read prices
 * from a room upgrade after BuffController or SkinsManager has changed the buffs, and make sure
 * that taking a buff away restores the earlier value.
 */
#include "engine/core/scenes.h"
#include "framework/config/skins_config.h"
#include "gameplay/buff_controller.h"
#include "gameplay/characters_buffs.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "profile/progress_node.h"
#include "profile/skins_manager.h"
#include "stations/hotel_world.h"

TEST(BuffsTest, BuffsOfAllRolesAddToThoseOfOne) {
    CharactersBuffs buffs;
    buffs.Stat(HotelPosition::All).ChangeAddedValue(1);
    buffs.Stat(HotelPosition::Hostess).ChangeAddedValue(2);
    buffs.Stat(HotelPosition::All).AddMultiplier(2);
    buffs.Stat(HotelPosition::Hostess).AddMultiplier(1.5f);
    // Additions are summed, 1 + 2 = 3, and multipliers are multiplied, 2 * 1.5 = 3. The player has
    // no entry of its own and gets just the values for all, 1 and 2.
    EXPECT_EQ(buffs.GetFinalValueForCharacter(HotelPosition::Hostess), 3);
    EXPECT_EQ(buffs.GetFinalMultiplierForCharacter(HotelPosition::Hostess), 3);
    EXPECT_EQ(buffs.GetFinalValueForCharacter(HotelPosition::Player), 1);
    EXPECT_EQ(buffs.GetFinalMultiplierForCharacter(HotelPosition::Player), 2);
}

TEST(BuffsTest, ABuffLeavesNothingBehind) {
    BuffStat stat;
    stat.ChangeAddedValue(5);
    stat.AddMultiplier(1.5f);
    // The addition comes before the multiplier: (3 + 5) * 1.5 = 12.
    EXPECT_EQ(stat.ApplyBuffTo(3), 12);
    stat.AddMultiplier(0);
    EXPECT_EQ(stat.ApplyBuffTo(3), 0);
    // A product that has become 0 can't be divided back, so removing the zero must bring back the
    // 1.5 that was there before it.
    stat.RemoveMultiplier(0);
    stat.ChangeAddedValue(-5);
    stat.RemoveMultiplier(1.5f);
    EXPECT_EQ(stat.ApplyBuffTo(3), 3);
}

class SkinBuffsTest : public HotelWorldTest {
protected:
    SkinBuffsTest() : HotelWorldTest(8) {}

    static int RoomGold() { return dynamic_cast<HotelServiceUpgrade*>(FindUpgrade(HotelUpgradeType::GuestRoom, 0))->GetGoldCheckOut(0); }
};

TEST_F(SkinBuffsTest, AddUpAndAreTakenBackWhole) {
    auto& room = *dynamic_cast<HotelServiceUpgrade*>(FindUpgrade(HotelUpgradeType::GuestRoom, 0));
    room.upgradeLevels[0].serviceGoldValue = 10;
    const BuffData first{"first", true, {}, BuffType::ServiceGold, {"2", "1.5", "GuestRoom", ""}};
    const BuffData second{"second", true, {}, BuffType::ServiceGold, {"", "2", "GuestRoom", "0"}};
    const BuffData elsewhere{"elsewhere", false, HotelName::Island, BuffType::ServiceGold, {"5", "", "GuestRoom", "0"}};
    BuffController buffs;
    for (const BuffData& buff : {first, second, elsewhere}) buffs.AddActiveBuff(buff);
    // (10 + 2) * 1.5 * 2 = 36. The buff for Island adds nothing in this hotel.
    EXPECT_EQ(room.GetServiceGold(0), 36);
    buffs.AddActiveBuff(second);
    // The same name again is an error and isn't counted, so one removal is enough to come down to
    // 12 * 1.5 = 18.
    EXPECT_EQ(TakeErrors().size(), 1u);
    buffs.RemoveActiveBuff("second");
    EXPECT_EQ(room.GetServiceGold(0), 18);

    // Also if the player is on his way to another hotel by then.
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    buffs.RemoveEquipedSkinsBuffs();
    EXPECT_EQ(room.GetServiceGold(0), 10);
}

TEST_F(SkinBuffsTest, ClothesCountFromTheMomentThatTheyAreWorn) {
    const int gold = RoomGold();
    SkinsManager::OpenSkin("Hostess", "Black");
    EXPECT_EQ(RoomGold(), gold + 1);
    SkinsManager::OpenSkin("Hostess", "Underwater");
    // The new clothes replace the old, whose 1 gold is gone, and bring a longer wait instead.
    EXPECT_EQ(RoomGold(), gold);
    EXPECT_EQ(Request::WaitingRequestBuffs.GetFinalValueForCharacter(HotelPosition::Hostess), 1.5f);
    Scenes::FindObject("MainTree")->Destroy();  // the hotel is left
    RunFrame();
    EXPECT_EQ(Request::WaitingRequestBuffs.GetFinalValueForCharacter(HotelPosition::Hostess), 0);
}
