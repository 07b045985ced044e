#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/levels/level_catalogue_check.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/request_config.h"
#include "tables/writers.h"

namespace {

// A row of a table of levels. Names are those of the game's records.
struct LevelRow {
    std::string LevelBehavior;
    int chapter = 1;
    std::string note;       // what is new in it; not for the game
    std::vector<int> wins;  // first tries that should be won, in percent; for tools/play_levels
    LevelPossibleMainGoal MainGoalType = LevelPossibleMainGoal::GetGold;
    int GoalTargetValue = 0;
    bool HardLevel = false, ExpireRequestGoal = false, ItemDropGoal = false, FailedRequestGoal = false;

    int guestsInSession = 0, coupleGuestsInSession = 0;
    int couplesMinRangeSpawn = 1, couplesMaxRangeSpawn = 3;
    std::string patience;                   // the end of each request's name: "Calm"
    std::vector<std::string> wishes;        // "DrinkItem:5"
    int MinCountPerGuest = 1, MaxCountPerGuest = 1;  // of them
    std::vector<float> cooldown_min, cooldown_max;   // seconds between two guests, while 0, 1, 2... wishes are open
    bool inspectorWillCome = false;
    int inspector_minSpawnRange = 1, inspector_maxSpawnRange = 1;

    DESCRIBE(LevelRow, (), (LevelBehavior, chapter, note, wins, MainGoalType, GoalTargetValue, HardLevel, ExpireRequestGoal, ItemDropGoal, FailedRequestGoal,
                            guestsInSession, coupleGuestsInSession, couplesMinRangeSpawn, couplesMaxRangeSpawn, patience, wishes, MinCountPerGuest,
                            MaxCountPerGuest, cooldown_min, cooldown_max, inspectorWillCome, inspector_minSpawnRange, inspector_maxSpawnRange))
};
REGISTER(LevelRow);

RequestCount ReadWish(const std::string& wish, const std::string& patience) {
    const auto& [kind, count] = ReadCount(wish);
    const std::string name = kind + "_" + patience;
    RequestCount wishes;
    wishes.Request = Assets::Load<RequestConfig>("requests/" + name);
    wishes.Count = count;
    if (!wishes.Request) throw DataError("data/levels/requests.csv has no " + kind + " for the patience " + patience);
    return wishes;
}

SessionSettings MakeSettings(const LevelRow& row) {
    SessionSettings settings;
    settings.guestsInSession = row.guestsInSession;
    settings.coupleGuestsInSession = row.coupleGuestsInSession;
    settings.couplesMinRangeSpawn = row.couplesMinRangeSpawn;
    settings.couplesMaxRangeSpawn = row.couplesMaxRangeSpawn;
    settings.inspectorInfo = {row.inspectorWillCome, row.inspector_minSpawnRange, row.inspector_maxSpawnRange};

    RequestsSessionSettings& requests = settings.RequestsForSessionSettings;
    requests.MinCountPerGuest = row.MinCountPerGuest;
    requests.MaxCountPerGuest = row.MaxCountPerGuest;
    for (const std::string& wish : row.wishes) requests.RequestsForSession.push_back(ReadWish(wish, row.patience));

    if (row.cooldown_min.empty() || row.cooldown_min.size() != row.cooldown_max.size()) throw DataError("cooldown_min and cooldown_max need as many entries");
    for (std::size_t i = 0; i < row.cooldown_min.size(); i++)
        settings.GuestsRequestCooldowns.push_back({static_cast<int>(i), 0, true, row.cooldown_min[i], row.cooldown_max[i]});
    return settings;
}

// The names of the requests leave the settings for a list of their own, in the order in which the game takes them back.
Json TakeRequestNames(SessionSettings& settings) {
    Json names = Json::array();
    settings.VisitRequestKinds([&](Ref<RequestConfig>& request) {
        names.push_back({{"UniqGUID", request->Name()}});
        request = nullptr;
    });
    return names;
}

std::string WriteLevelFile(const LevelRow& row) {
    SessionSettings settings = MakeSettings(row);
    const Json names = TakeRequestNames(settings);
    const Json director = ParseJson(ReplaceAll(ReadData("levels/director.json"), "{patience}", row.patience), "data/levels/director.json");
    return Pretty({{"sessionSetup", WhatDiffers(settings)},
                   {"sessionSetupReferences", {{"Mapping", names}}},
                   {"level", director.at("level")},
                   {"objects", director.at("objects")}});
}

LevelSettings MakeCatalogueEntry(const LevelRow& row, const std::string& scene) {
    LevelSettings level;
    level.LevelScene = scene;
    level.LevelBehavior = row.LevelBehavior;
    level.MainGoalType = row.MainGoalType;
    level.GoalTargetValue = row.GoalTargetValue;
    level.HardLevel = row.HardLevel;
    level.ExpireRequestGoal = row.ExpireRequestGoal;
    level.ItemDropGoal = row.ItemDropGoal;
    level.FailedRequestGoal = row.FailedRequestGoal;
    return level;
}

void AddLevel(const LevelRow& row, const std::string& scene, const std::string& folder, DifficultyChapters& difficulty, WrittenFiles& files) {
    if (row.chapter < 1 || row.chapter > static_cast<int>(difficulty.Chapters.size()))
        throw DataError("data/levels/hotels.json has no chapter " + std::to_string(row.chapter));
    difficulty.Chapters[static_cast<std::size_t>(row.chapter - 1)].Levels.push_back(MakeCatalogueEntry(row, scene));
    if (!files.emplace(folder + "/" + row.LevelBehavior + ".json", WriteLevelFile(row)).second) throw DataError("it stands there twice");
}

void AddLevels(const std::string& scene, DifficultyChapters& difficulty, WrittenFiles& files) {
    const std::string folder = "levels/" + scene + "/" + EnumName(difficulty.Difficulty);
    for (const TableRow& line : ReadTable(folder + ".csv")) {
        const LevelRow row = ReadRow<LevelRow>(line);
        try {
            AddLevel(row, scene, folder, difficulty, files);
        } catch (const DataError& error) {
            throw DataError(line.place + ": " + row.LevelBehavior + ": " + error.what());
        }
    }
}

// What a chapter gives on the way.
struct GiftRow : GiftSettings {
    LevelDifficulty difficulty = LevelDifficulty::Starting;
    int chapter = 1;
    std::vector<std::string> boosters;  // "Candies:2"

    DESCRIBE(GiftRow, (GiftSettings), (difficulty, chapter, boosters))
};
REGISTER(GiftRow);

void AddGift(const TableRow& line, LocationSettings& hotel) {
    GiftRow row = ReadRow<GiftRow>(line);
    for (const std::string& cell : row.boosters) {
        const auto& [name, amount] = ReadCount(cell);
        row.Boosters.push_back(FromJson<BoosterGiftSettings>({{"Type", name}, {"Amount", amount}}, line.place));
    }
    std::vector<ChapterSettings>& chapters = hotel.Difficulties.at(static_cast<std::size_t>(row.difficulty)).Chapters;
    if (row.chapter < 1 || row.chapter > static_cast<int>(chapters.size())) throw DataError(line.place + ": there is no such chapter");
    ChapterSettings& chapter = chapters[static_cast<std::size_t>(row.chapter - 1)];
    row.IsFinalGift = row.Level == static_cast<int>(chapter.Levels.size());
    chapter.Gifts.push_back(row);
}

}  // namespace

std::vector<std::vector<int>> ReadAimedWins(const std::string& table) {
    std::vector<std::vector<int>> wins;
    for (const TableRow& row : ReadTable("levels/" + table + ".csv")) wins.push_back(ReadRow<LevelRow>(row).wins);
    return wins;
}

LevelConfig ReadHotels() { return FromJson<LevelConfig>(ParseJson(ReadData("levels/hotels.json"), "data/levels/hotels.json"), "data/levels/hotels.json"); }

void WriteLevels(WrittenFiles& files) {
    LevelConfig catalogue = ReadHotels();
    for (LocationSettings& hotel : catalogue.Locations) {
        if (hotel.Difficulties.empty()) continue;
        for (DifficultyChapters& difficulty : hotel.Difficulties) AddLevels(hotel.LocationMainScene, difficulty, files);
        for (const TableRow& row : ReadTable("levels/" + hotel.LocationMainScene + "/gifts.csv")) AddGift(row, hotel);
    }
    CheckLevelCatalogue(catalogue);
    files["configs/LevelConfigManager.json"] = Pretty({{"_localInstance", WhatDiffers(catalogue)}});
}
