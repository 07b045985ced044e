/*
 * These tests check which log files are left when the log manager starts, and what it writes with
 * file logs on or off. Four older files lie in the folder beforehand, and the clock is fixed so
 * that names and lines can be compared exactly.
 */
#include "framework/services/game_log_manager.h"

#include "engine/base/date_time.h"
#include "engine/base/files.h"
#include "framework/util/helper.h"
#include "profile/settings_node.h"
#include "world.h"

class GameLogManagerTest : public WorldTest {
protected:
    GameLogManagerTest() {
        // The device is one hour ahead, so the file is named 13.00.00 while its lines say
        // 12:00:00.
        DeviceTime::Set(DateTime(2026, 12, 22, 12, 0, 0), 0, TimeSpan::FromHours(1));
        for (const char* name : {"2026.12.20", "2027.01.01", "2027.01.02", "2027.01.03"}) Files::Write(Path(name), "older");
    }

    static std::string Path(const std::string& time) { return Helper::GetOurLogsSavesPath() + "/GameLog-" + time + ".txt"; }
    static std::size_t CountFiles() { return Files::List(Helper::GetOurLogsSavesPath()).size(); }
};

TEST_F(GameLogManagerTest, ThisRunsLogStaysWithTheNewestOthers) {
    SettingsNode::SetFileLogsOn(true);
    auto& log = SceneObject::Create("Log").AddComponent<GameLogManager>();
    // This run's file and two others make three. By its name it is older than those of 2027, yet
    // it stays.
    EXPECT_EQ(CountFiles(), 3u);
    log.Log("Store", "open");
    EXPECT_EQ(log.GetCurrentSessionLog(), "12/22/2026 12:00:00 : GameLogManager inited\n12/22/2026 12:00:00 : [Store] : open\n");
    log.Log("Store", "closed");
    EXPECT_THAT(log.GetCurrentSessionLog(), testing::EndsWith("[Store] : closed\n"));
    EXPECT_TRUE(Files::Exists(Path("2026.12.22.13.00.00")));
    EXPECT_TRUE(Files::Exists(Path("2027.01.03")));
}

// Without file logs no file is added, but the oldest of the four still goes.
TEST_F(GameLogManagerTest, NobodyHasToKeepOne) {
    auto& log = SceneObject::Create("Log").AddComponent<GameLogManager>();
    log.Log("Store", "open");
    EXPECT_EQ(log.GetCurrentSessionLog(), "");
    EXPECT_EQ(CountFiles(), 3u);
    EXPECT_FALSE(Files::Exists(Path("2026.12.20")));
}
