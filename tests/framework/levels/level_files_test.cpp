/*
 * These tests check the level files that come with the game and the reader that takes them in. The
 * first ones compare the files with the tables they are made from, look for things a hotel or live
 * event lacks, and read each level that the catalogue or an event names. The later ones feed
 * LevelFile with texts of their own: plain, ciphered, short of references or spoiled. ReadBuilt
 * and Read are used where the text should be sound, while ReadDownloaded refuses a bad text with a
 * logged reason.
 */
#include <algorithm>
#include <filesystem>

#include "engine/base/files.h"
#include "engine/core/enums.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/trees/tree_asset.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/request_config.h"
#include "profile/encryption_manager.h"
#include "session/level_file.h"
#include "session/scriptable_object_container.h"
#include "tables/hotel_check.h"
#include "tables/writers.h"
#include "world.h"

class LevelFilesTest : public WorldTest {
protected:
    LevelFilesTest() { configs._configsArray = {"requests", "guests"}; }

    // Names in a level file are looked up here, so each read is given this container. It exists
    // before the constructor's body names its arrays.
    ScriptableObjectContainer& configs = SceneObject::Create("configs").AddComponent<ScriptableObjectContainer>();
};

TEST_F(LevelFilesTest, AreWhatTheTablesSay) {
    // The tables are built in memory and compared with the stored files. A table changed without
    // running the tool shows up here under its path.
    for (const auto& [path, text] : WriteTables()) EXPECT_EQ(Resources::ReadText(path), text) << "data/" << path << ": run tools/write_tables";
}

TEST_F(LevelFilesTest, FitTheirHotels) { EXPECT_THAT(CheckHotels(), testing::IsEmpty()); }

// The lantern week moves to a hotel that isn't prepared for it.
TEST_F(LevelFilesTest, WhatALiveEventLacksIsNamed) {
    // Mirrors the data folder with links, so that the test can put changed files in its own
    // folder. A relative target would be resolved from the link's place, hence the absolute path.
    for (const std::string& path : Resources::List("", "")) {
        const std::filesystem::path link = folder + "/data/" + path;
        std::filesystem::create_directories(link.parent_path());
        std::filesystem::create_symlink(std::filesystem::absolute(Resources::Root()) / path, link);
    }
    // Kept under a name, because the iterator and the scene below refer into it.
    const std::vector<LocationSettings> hotels = ReadHotels().Locations;
    // Picks the first playable hotel whose upgrades never mention EventGold, so nothing there is
    // priced for an event.
    const auto hotel = std::ranges::find_if(hotels, [](const LocationSettings& one) {
        return !one.Difficulties.empty() && ReadData("levels/" + one.LocationMainScene + "/upgrades.csv").find("EventGold") == std::string::npos;
    });
    // Must stop the test here, since the end iterator can't be dereferenced below.
    ASSERT_NE(hotel, hotels.end());
    const std::string& scene = hotel->LocationMainScene;
    // Everything is read before the first write, so each change starts from the shipped text.
    const std::string events = ReadData("levels/events.json"), levels = ReadData("levels/Hotel_02/FirstEvent.csv"),
                      window = ReadData("templates/windows/game_event.json");
    // Two changes in one: the event moves to the chosen hotel, and FirstEvent leaves the list of
    // those that come, which gives the complaint "never comes".
    WriteData("levels/events.json", ReplaceAll(ReplaceAll(events, "\"Island\"", "\"" + EnumName(hotel->Name) + "\""), "[\"FirstEvent\", ", "["));
    WriteData("levels/" + scene + "/FirstEvent.csv", levels);
    WriteData("templates/windows/game_event.json", ReplaceAll(window, "event_lantern_week\"}", "event_nowhere\"}"));
    // The tables are made again from the changed sources, and those that differ are written, so
    // that the check sees the change throughout.
    for (const auto& [path, text] : WriteTables())
        if (Resources::ReadText(path) != text) WriteData(path, text);
    // Other complaints may stand beside these four, but each of the four needs an entry of its
    // own.
    EXPECT_THAT(CheckHotels(), testing::IsSupersetOf({
        testing::HasSubstr("FirstEvent never comes"), testing::HasSubstr("no poster data/art/windows/event_nowhere for FirstEvent"),
        testing::HasSubstr(scene + ".json: no LiveEventGraphics dresses the hotel for FirstEvent"),
        testing::HasSubstr(scene + "/upgrades.csv: DrinkItem is there in live events only if the second row of DrinkGenerator has a price in EventGold")}));
}

TEST_F(LevelFilesTest, CanAllBePlayed) {
    const auto check = [this](const std::vector<ChapterSettings>& chapters, LevelDifficulty difficulty) {
        for (const ChapterSettings& chapter : chapters)
            for (const LevelSettings& level : chapter.Levels)
                for (const std::string& name : {level.LevelBehavior, level.TutorBehavior}) {
                    // A level needs no tutorial, so an empty name is passed over.
                    if (name.empty()) continue;
                    // Scene, difficulty and name make the path, as in
                    // "Levels/Hotel_01/Starting/Level_13". An unsound file shows itself by an
                    // exception.
                    EXPECT_NO_THROW(LevelFile::ReadBuilt("Levels/" + level.LevelScene + "/" + EnumName(difficulty) + "/" + name, configs));
                }
        for (const ChapterSettings& chapter : chapters)
            for (const LevelSettings& level : chapter.Levels) {
                // What runs between levels is the level's own behaviour and one for each
                // storyline. These are templates, so only their existence is checked.
                std::vector<std::string> between{level.BetweenLevelTutorBehavior};
                for (const StorylineBehaviorInfo& story : level.StorylineInfo.BetweenLevelTutorBehaviorStory) between.push_back(story.behaviorName);
                for (const std::string& name : between)
                    EXPECT_TRUE(name.empty() || Templates::Exists("LevelBehaviours/" + level.LevelScene + "/" + EnumName(difficulty) + "/" + name)) << name;
            }
    };
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations)
        for (const DifficultyChapters& difficulty : hotel.Difficulties) check(difficulty.Chapters, difficulty.Difficulty);
    // Event chapters carry no difficulty here; their files are looked for under Starting.
    for (const auto& event : GameEventsConfigManager::Main().EventsConfig) check(event.EventChapters, LevelDifficulty::Starting);
}

namespace {

const std::string Path = "Levels/Hotel_01/Starting/Level_13";

// Lists the requests in the order of the walk that resolves them, with a space after each, the
// last one too. Each reference must be resolved, since its name is read through it.
std::string Names(const LevelFile& level) {
    std::string names;
    level.settings->VisitRequestKinds([&](Ref<RequestConfig>& request) { names += request->Name() + " "; });
    return names;
}

}  // namespace

TEST_F(LevelFilesTest, AreReadPlainOrCiphered) {
    const std::string text = *Resources::ReadText(Path);
    // Read isn't told which form it gets, and both must give the same level.
    for (const std::string& form : {text, EncryptionManager::EncryptDecryptString(text)}) {
        const LevelFile level = LevelFile::Read(form, "test", configs);
        EXPECT_EQ(level.settings->guestsInSession, 9);
        EXPECT_EQ(Names(level), "DrinkItem_Calm FoodItem_Calm ");
        EXPECT_TRUE(level.tree->Declares("CheckInPool"));
    }
}

// The names follow the walk through the settings: each row with what comes with it, then the regular guests.
TEST_F(LevelFilesTest, ReferencesAreResolvedInOrder) {
    // The JSON lists the three groups in reverse, so the walk and not the text sets the order. The
    // first row and its additional request take the first two names, the second row takes
    // FoodItem_Calm, the later requests FoodItem_Easy, and the guest's pool CheckOut_Calm. The
    // sixth name is left over and does no harm.
    const LevelFile level = LevelFile::Read(R"({
        "sessionSetup": {
            "regularGuestsConfig": {"GuestInfos": [{"RequestsPool": [null]}]},
            "PostrequestsForSessionSettings": {"RequestsForSession": [{}]},
            "RequestsForSessionSettings": {"RequestsForSession": [{"AdditionalRequests": [{}]}, {}]}},
        "sessionSetupReferences": {"Mapping": [{"UniqGUID": "DrinkItem_Calm"}, {"UniqGUID": "DrinkItem_Easy"}, {"UniqGUID": "FoodItem_Calm"},
                                               {"UniqGUID": "FoodItem_Easy"}, {"UniqGUID": "CheckOut_Calm"}, {"UniqGUID": "one too many"}]},
        "level": {"root": {"Wait": 1}}, "objects": []})", "test", configs);
    EXPECT_EQ(Names(level), "DrinkItem_Calm DrinkItem_Easy FoodItem_Calm FoodItem_Easy CheckOut_Calm ");
    // A level may come without settings. The pointer is checked directly, because Names would read
    // through it.
    EXPECT_EQ(LevelFile::Read(R"({"sessionSetup": "", "level": {"root": {"Wait": 1}}, "objects": []})", "test", configs).settings, nullptr);
}

TEST_F(LevelFilesTest, WhatIsNotSoundIsRefused) {
    const std::string text = *Resources::ReadText(Path);
    // Each text is paired with a part of the message that must explain its refusal. Most are the
    // sound level with one thing spoiled, so the reason can't come from elsewhere.
    const struct {
        std::string text, reason;
    } cases[] = {{text.substr(0, text.size() / 2), "parse error"},
                 {"<html><body>Please sign in to this network</body></html>", "parse error"},
                 {"[1, 2]", ""},
                 {"{}", "it has no \"sessionSetup\""},
                 {ReplaceAll(text, "{\"UniqGUID\": \"FoodItem_Calm\"}", "{\"UniqGUID\": \"FoodItem_Cold\"}"), "there is no request \"FoodItem_Cold\""},
                 {ReplaceAll(text, ", {\"UniqGUID\": \"FoodItem_Calm\"}", ""), "it names too few requests"},
                 {ReplaceAll(text, "\"Couples\"]", "\"Parrots\"]"), "\"Couples\""},
                 {ReplaceAll(text, "ObserveEvent", "ObserveNothing"), "ObserveNothing"}};
    for (const auto& download : cases) {
        // Lines from the case before must not stand in for this one, as the last line is taken for
        // the refusal.
        lines.clear();
        EXPECT_FALSE(LevelFile::ReadDownloaded(download.text, Path, configs));
        EXPECT_THAT(lines.back(), testing::AllOf(testing::StartsWith("the downloaded level is refused: "), testing::HasSubstr(download.reason)));
    }
    // A field and a guest kind this version doesn't know are accepted as long as the known ones
    // remain. Above, Parrots took the place of Couples, and the level was refused over the missing
    // Couples.
    const std::string later = ReplaceAll(text, "\"guestsInSession\"", "\"parrots\": 2, \"guestsInSession\"");
    EXPECT_TRUE(LevelFile::ReadDownloaded(ReplaceAll(later, "\"Couples\"]", "\"Couples\", \"Parrots\"]"), Path, configs)) << "made for a later version";
    // The unknown config may be reported, but no other error may appear.
    EXPECT_THAT(TakeErrors(), testing::Each("ScriptableObjectContainer : Can't find config Parrots"));
}
