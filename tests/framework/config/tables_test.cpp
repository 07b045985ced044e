/*
 * Checks the game's own tables against one another and against the enums, pictures, sounds and
 * windows that they go with. The first test finds the tables through the list of registered types;
 * the next ones look up rows by key or walk from one table into another. Some loops over the data
 * could pass by finding nothing, so a count or a check for emptiness stands beside them. The last
 * two tests put values of their own into the loaded tables and check what is worked out from them.
 */
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/enums.h"
#include "engine/core/templates.h"
#include "engine/core/type.h"
#include "engine/draw/picture.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/config/rows.h"
#include "framework/config/self_loading_config.h"
#include "framework/config/skins_config.h"
#include "framework/config/special_offers_config.h"
#include "framework/levels/goals_config.h"
#include "framework/services/audio_config.h"
#include "framework/services/game_prefs.h"
#include "meta/rewards/daily_login_window.h"
#include "world.h"

class TablesTest : public WorldTest {};

// Every table of the game can be read, with every picture it names, and is there.
TEST_F(TablesTest, AllAreSound) {
    int tables = 0;
    for (const Type* type : Type::All()) {
        // Left out are types that can't be created, the bare base class, and tables made for
        // tests, such as TestDishManager, which are registered too but are no part of the game's
        // data.
        if (!type->create || type == &TypeOf<AbstractGameConfig>() || type->name.starts_with("Test")) continue;
        if (!type->Is(TypeOf<SheetParserContainer>()) && !type->Is(TypeOf<AbstractGameConfig>())) continue;
        EXPECT_TRUE(LoadTable(TablePath(*type), *type, *type)) << type->name;
        tables++;
    }
    // Without this the test would pass if no table were registered.
    EXPECT_GE(tables, 18);
}

// Rows that the game asks for by their key.
TEST_F(TablesTest, HaveTheRowsThatTheGameReliesOn) {
    for (const LevelGoalType goal : EnumValues<LevelGoalType>())
        EXPECT_TRUE(goal == LevelGoalType::None || GoalsConfigManager::Get(goal)) << EnumName(goal);
    // Unknown needs no row, and the || stops before GetInfo is asked for it. For the others a row
    // isn't enough: the .ogg that it names has to exist too.
    for (const SoundType sound : EnumValues<SoundType>())
        EXPECT_TRUE(sound == SoundType::Unknown || Resources::Find(AudioConfigManager::Instance()->GetInfo(sound)->ResourcesPath, ".ogg")) << EnumName(sound);
    for (const ResourceType coin : {ResourceType::Gold, ResourceType::Silver, ResourceType::EventGold}) {
        const ResourceConfig::Resource* resource = ResourceConfigManager::Get(coin);
        ASSERT_TRUE(resource) << EnumName(coin);
        EXPECT_NE(resource->LinkedGoalToResource, LevelGoalType::None) << EnumName(coin);
        EXPECT_TRUE(Picture::Icon(resource->TMPAtlasKey)) << EnumName(coin);
    }
    // A wheel needs at least one sector that has a weight and isn't the jackpot.
    for (const auto& location : FortuneWheelConfigManager::Main().LocationsRewards)
        EXPECT_TRUE(std::ranges::any_of(location.Rewards, [](const auto& sector) { return sector.Weight > 0 && !sector.IsJackpot; }));
    // The loop above would pass if there were no locations at all.
    EXPECT_FALSE(FortuneWheelConfigManager::Main().LocationsRewards.empty());
    for (const GameEventName name : GameEventsConfigManager::Main().EventsOrderPool)
        EXPECT_GT(GameEventsConfigManager::Instance()->GetLevelCountInEvent(name), 0) << EnumName(name);
    EXPECT_EQ(DailyLoginConfigManager::Main().DailyLogins.size(), Instantiate("windows/daily_login").GetComponentsInChildren<DailyLoginItem>(true).size())
        << "a gift needs its place in data/templates/windows/daily_login.json";
}

// Outfits and upgrades that come with an offer.
TEST_F(TablesTest, NobodyNamesAnOfferThatIsntThere) {
    // A set, as several outfits and levels may name the same offer. The names are sought among the
    // offers for hotels, so one that stands in the table of events would not be found.
    std::set<std::string> named;
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs)
        for (const SkinData& skin : character.skins) named.insert(skin.skinObtainWay.offerNames.begin(), skin.skinObtainWay.offerNames.end());
    for (const HotelName hotel : EnumValues<HotelName>()) {
        const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Of(hotel);
        if (!upgrades) continue;
        for (const HotelUpgradeBase* upgrade : upgrades->setOfUpgradesForHotel)
            for (int level = 0; level < upgrade->GetMaxLevel(); level++) named.insert(upgrade->GetLevel(level).linkedOfferId);
    }
    named.erase("");
    EXPECT_GE(named.size(), 4u);
    for (const std::string& offer : named) EXPECT_TRUE(FindRow(SpecialOfferConfigManager::Instance()->Items(), &SpecialOfferConfig::Id, offer)) << offer;
}

TEST_F(TablesTest, LiveEventsGiveOutfitsThatHangInTheWardrobe) {
    // The outfit has to belong to the character that the gift is for. The alternative one is
    // looked at just when the gift says that it has one.
    const auto hangs = [](const SkinGiftSettings& gift, const std::string& name) { return SkinsConfig::Instance().GetSkinData(gift.CharacterName, name) != nullptr; };
    for (const GameEventsConfig::EventConfig& event : GameEventsConfigManager::Main().EventsConfig)
        for (const ChapterSettings& chapter : event.EventChapters)
            for (const GiftSettings& chest : chapter.Gifts)
                for (const SkinGiftSettings& gift : chest.Skins)
                    EXPECT_TRUE(hangs(gift, gift.SkinName) && (!gift.HaveAlternativeReward || hangs(gift, gift.AlternativeSkinName)))
                        << EnumName(event.EventName) << ": " << gift.CharacterName;
}

TEST_F(TablesTest, LiveEventsCountTheirLevels) {
    auto& event = GameEventsConfigManager::Main().EventsConfig.at(0);
    // The real chapters are replaced by three of 3, 4 and 5 levels, 12 in all, so the numbers
    // below don't depend on the game's data.
    event.EventChapters.assign(3, {});
    for (const std::size_t chapter : {0, 1, 2}) event.EventChapters[chapter].Levels.resize(chapter + 3);
    const GameEventsConfigManager& events = *GameEventsConfigManager::Instance();
    EXPECT_EQ(events.GetLevelCountInEvent(event.EventName), 12);
    // Counts the levels before this one: 3 + 4 in chapters 0 and 1, and level 0 of chapter 2.
    EXPECT_EQ(events.GetAmountOfLevelInEvent(event.EventName, {0, LevelDifficulty::Starting, 2, 1, 0}), 8);
    EXPECT_TRUE(events.GetLastLevelInEvent(event.EventName).IsSameLevel({0, LevelDifficulty::Starting, 2, 4, 0}));
    // Chapters are counted from zero, so 3 is past the end and gives null.
    EXPECT_EQ(events.FindChapterInfo(event.EventName, {0, LevelDifficulty::Starting, 3, 0, 0}), nullptr);
    EXPECT_EQ(events.GetEventConfig(GameEventName::None), nullptr);
}

TEST_F(TablesTest, CloudFoldersFollowThePlatform) {
    GlobalConfig& config = GlobalConfigManager::Main();
    // The folder is put before the name as it stands, so it needs its own slash at the end.
    config.Android_ConfigFilepath = "android/";
    config.Android_DEVConfigFilepath = "android-dev/";
    config.IOS_ConfigFilepath = "ios/";
    EXPECT_EQ(GlobalConfigManager::GetPlatformConfigFilePath("x"), "android/x");
    GamePrefs::SetUseDevConfigTests(true);
    EXPECT_EQ(GlobalConfigManager::GetPlatformConfigFilePath("x"), "android-dev/x");
    StoredSettings::SetInt("UseDevConfigTests", 2);
    Application::SetPlatform(Platform::Ios);
    EXPECT_EQ(GlobalConfigManager::GetPlatformConfigFilePath("x"), "ios/x");
}
