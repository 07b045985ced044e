/*
 * Checks how a character's outfit is paid for: with gold, with gems, or through the store of the
 * device. BuySkin is run on prices just above and well below what the wallet holds, and
 * GetTargetString is asked for the price text on each platform.
 */
#include "meta/skins/skin_shop.h"

#include "engine/base/application.h"
#include "framework/config/skins_config.h"
#include "meta/menu/menu_world.h"
#include "meta/purchases_manager.h"
#include "profile/skins_node.h"

class SkinShopTest : public MenuWorldTest {
protected:
    SkinShopTest() : MenuWorldTest(6) {}
};

TEST_F(SkinShopTest, AnOutfitCostsWhatItSays) {
    struct Case {
        std::size_t skin;
        SkinObtainWayType money;
        int price, gold, gems;  // and what is left of them
        bool isBought;
    };
    using enum SkinObtainWayType;
    const CharacterSkinConfig& character = SkinsConfig::Instance().characterSkinConfigs.front();
    // The first two cost one more than there is, 501 of 500 gold and 21 of 20 gems: nothing is
    // taken and the shop opens. The others leave 500 - 120 = 380 gold and 20 - 5 = 15 gems.
    for (const Case& c : {Case{1, BuyForGold, 501, 500, 20, false}, Case{1, BuyForGems, 21, 500, 20, false}, Case{1, BuyForGold, 120, 380, 20, true},
                          Case{2, BuyForGems, 5, 500, 15, true}}) {
        SetWallet(500, 20);
        // A copy, so the changed price doesn't reach the shared config.
        SkinData skin = character.skins.at(c.skin);
        skin.skinObtainWay.skinObtainWayType = c.money;
        // Both amounts are the same, so the type alone decides which money is taken.
        skin.skinObtainWay.goldAmount = skin.skinObtainWay.crystalsAmount = c.price;
        BuySkin(character.characterName, skin);
        EXPECT_EQ(Gold(), c.gold);
        EXPECT_EQ(Gems(), c.gems);
        EXPECT_EQ(SkinsNode::IsCurrentSkin(character.characterName, skin.skinName), c.isBought);
        EXPECT_EQ(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow), !c.isBought);
        // Closes the shop, or the next case would find it open.
        UIManager::ForceHideAll();
        Run(0.5);
    }
}

TEST_F(SkinShopTest, ForRealMoneyTheStoreOfTheDeviceSellsIt) {
    SceneObject::Create("store").AddComponent<PurchasesManager>();
    Run(0.1);
    SkinObtainWayData way;
    way.skinObtainWayType = SkinObtainWayType::BuyForReal;
    way.androidProductId = "offer_1";
    way.iosProductId = "offer_2";
    for (const auto& [platform, price] : {std::pair{Platform::Ios, "4.99<nbsp>USD"}, {Platform::Android, "0.99<nbsp>USD"}}) {
        Application::SetPlatform(platform);
        EXPECT_EQ(GetTargetString(way), price);
    }
}
