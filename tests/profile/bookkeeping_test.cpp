/*
 * Checks the small records a profile keeps: events that tell only of changes, rewards given once,
 * keys worked out from earlier progress, counted sessions and the file of a split test. The tests
 * write straight into the static data of the nodes, call the node, and read the outcome from the
 * balance, the stored settings or the disk.
 */
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "events/records/profile_events.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/encryption_manager.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "profile/tests_node.h"

class BookkeepingTest : public ProfileTest {};

TEST_F(BookkeepingTest, SettingsTellOnlyChanges) {
    const Heard<MusicChangedEvent> heard;
    // Music is on in a fresh profile, so this changes nothing and must stay silent.
    SettingsNode::SetMusicOn(true);
    EXPECT_TRUE(heard.events.empty());
    SettingsNode::SetMusicOn(false);
    EXPECT_FALSE(heard.events.at(0).Enabled);
}

TEST_F(BookkeepingTest, OnlyTheFirstSignInIsRewarded) {
    SettingsNode::SetAppleConnected();
    SettingsNode::SetFacebookConnected();
    SettingsNode::SetAppleConnected();
    // A fresh profile has 20 gems and the reward is 15. Paid for Apple and for Facebook, it would
    // come to 50.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), 35);
}

TEST_F(BookkeepingTest, KeysOfOlderPlayersComeFromTheirLevels) {
    GlobalConfigManager::Main().KeysPerLevel = 5;
    // The first two levels bring no keys: (3 - 2) * 5 = 5 and (10 - 2) * 5 = 40. The second result
    // is 40 and not 45, so a conversion replaces the balance instead of adding to it.
    for (const auto& [passed, keys] : std::map<int, int>{{2, 0}, {3, 5}, {10, 40}}) {
        SettingsNode::Data().PermanentKeysConverted = false;
        ProgressNode::Data().LevelsPassedOfDifficulty[LevelDifficulty::Starting] = passed;
        SettingsNode::ConvertKeys();
        EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Keys), keys) << passed;
    }
    // The flag is still set from the last round, so 100 levels change nothing until it is cleared
    // below.
    ProgressNode::Data().LevelsPassedOfDifficulty[LevelDifficulty::Starting] = 100;
    SettingsNode::ConvertKeys();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Keys), 40);

    // What they have bought in the permanent hotel is paid.
    const PermanentHotelConfigLite::ZoneData& zone = PermanentHotelConfigLite::Instance().zonesData.at(1);
    PermanentHotelZoneSaveToken& bought = DecorationsNode::Data().PermanentHotelDecorationsData.emplace_back();
    bought.id = zone.zoneId;
    bought.isOwned = true;
    // Two decorations, of which the first alone is purchased: the price of the second must not be
    // taken off.
    bought.DecorationsData.resize(2);
    bought.DecorationsData[0].isPurchased = true;
    bought.DecorationsData[1].id = 1;
    SettingsNode::Data().PermanentKeysConverted = false;
    SettingsNode::ConvertKeys();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Keys), 5 * 98 - zone.zoneKeysPrice - zone.decorations[0].decorationKeysPrice);
}

TEST_F(BookkeepingTest, ANewPlayersFirstDayIsCounted) {
    // Two rounds check the first and the second start; the Restart that ends the second round is
    // the third start, which writes the key.
    for (int start = 1; start < 3; start++) {
        EXPECT_FALSE(StoredSettings::Has("Session_3_d0"));
        Restart();
    }
    EXPECT_TRUE(StoredSettings::Has("Session_3_d0"));
    EXPECT_EQ(AnalyticsNode::Data().FirstLaunchTime, Start);
    Restart(TimeSpan(24, 0, 0));
    EXPECT_FALSE(AnalyticsNode::Data().IsFirstDayRewardsEventAvailable);

    // An older flag in the stored settings is taken over when it is first asked for, and its key
    // is removed.
    StoredSettings::SetInt("PlayerRatedGame", 1);
    EXPECT_TRUE(AnalyticsNode::PlayerRatedGamePref());
    EXPECT_FALSE(StoredSettings::Has("PlayerRatedGame"));
    // Asking also notes the event: the first call says it is new, the second that it is known.
    EXPECT_FALSE(AnalyticsNode::CheckForEvent("step"));
    EXPECT_TRUE(AnalyticsNode::CheckForEvent("step"));
}

TEST_F(BookkeepingTest, ASplitTestsFileIsWrittenFromTheProfile) {
    TestsNode::UpdateTestData({"PetGum", "B_pwall", true, true});
    // The same name again replaces the earlier entry, so the file shows C_norm and not B_pwall.
    TestsNode::UpdateTestData({"PetGum", "C_norm", true, false, true, 2});
    TestsNode::CreateTestFile(*TestsNode::GetTestDataByName("PetGum"));
    EXPECT_EQ(EncryptionManager::EncryptDecryptString(*Files::Read(folder + "/PetGum.json")),
              R"({"isTesting":true,"analyticsEnabled":false,"variant":"C_norm","isNew":true,"testForeverApplied":false,"variantsVersion":2.0})");
    // A name that leads out of the folder must not produce a file there.
    TestsNode::CreateTestFile({"../PetGum", "", false, false});
    EXPECT_FALSE(Files::Exists(folder + "/../PetGum.json"));
}
