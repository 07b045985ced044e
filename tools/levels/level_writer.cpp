/*
 * Turns the tables of levels, one CSV file for each hotel and difficulty, into the JSON that the
 * game loads. WriteLevels goes through the hotels of the catalogue, AddLevels reads the rows of a
 * table, and AddLevel makes two things of each row: an entry in a chapter of the catalogue and a
 * level file. The catalogue is therefore checked and written last, when the rows are in it.
 * Nothing goes to disk here; the contents gather in a map by path.
 */
#include "levels/level_writer.h"

#include "engine/base/files.h"
#include "engine/core/register.h"
#include "framework/levels/level_catalogue_check.h"
#include "framework/levels/level_config.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/request_config.h"

namespace {

// A row of a table of levels. Names are those of the game's records.
struct LevelRow {
    // Also the name of the level's file, so it must not come twice in a table.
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

    // Columns are looked up among the names listed here, so a new field needs its entry before a
    // table can fill it.
    DESCRIBE(LevelRow, (), (LevelBehavior, chapter, note, wins, MainGoalType, GoalTargetValue, HardLevel, ExpireRequestGoal, ItemDropGoal, FailedRequestGoal,
                            guestsInSession, coupleGuestsInSession, couplesMinRangeSpawn, couplesMaxRangeSpawn, patience, wishes, MinCountPerGuest,
                            MaxCountPerGuest, cooldown_min, cooldown_max, inspectorWillCome, inspector_minSpawnRange, inspector_maxSpawnRange))
};
REGISTER(LevelRow);

std::string ReadFile(const std::string& path) {
    if (std::optional<std::string> text = Resources::ReadText(path)) return *text;
    throw DataError("data/" + path + " is missing");
}

// Numbers and true or false as such, everything else as text.
Json ReadCell(const std::string& cell, const ValueType& type) {
    if (type.kind == ValueType::Kind::List) {
        // Commas already part the cells, so lists use semicolons: "80;60" for wins becomes [80,
        // 60].
        Json list = Json::array();
        for (const std::string& entry : Split(cell, ';')) list.push_back(ReadCell(Trim(entry), *type.element));
        return list;
    }
    // Text is not parsed, or a name made of digits would turn into a number.
    if (type.kind == ValueType::Kind::Text) return cell;
    // The false makes parse return a discarded value instead of throwing. A word such as GetGold
    // is no JSON and so stays text.
    const Json value = Json::parse(cell, nullptr, false);
    return value.is_discarded() ? Json(cell) : value;
}

// The first row names the columns; an empty cell leaves its field as it is.
std::vector<LevelRow> ReadRows(const std::string& path) {
    // Carriage returns have to go first, or the last column's name and its cells would end in one.
    std::vector<std::string> lines = Split(ReplaceAll(ReadFile(path), "\r", ""), '\n');
    const std::vector<std::string> header = Split(lines[0], ',');
    std::vector<LevelRow> rows;
    for (std::size_t i = 1; i < lines.size(); i++) {
        if (Trim(lines[i]).empty()) continue;
        const std::string place = "data/" + path + ", line " + std::to_string(i + 1);
        const std::vector<std::string> cells = Split(lines[i], ',');
        // Cells are cut at commas without regard to quotes, so a comma within a note shows up here
        // as a cell too many.
        if (cells.size() != header.size()) throw DataError(place + ": it has " + std::to_string(cells.size()) + " cells, not " + std::to_string(header.size()));
        Json row = Json::object();
        for (std::size_t column = 0; column < header.size(); column++) {
            const Field* field = TypeOf<LevelRow>().FindField(header[column]);
            if (!field) throw DataError("data/" + path + ": there is no column \"" + header[column] + "\"");
            if (!cells[column].empty()) row[header[column]] = ReadCell(cells[column], *field->type);
        }
        rows.push_back(FromJson<LevelRow>(row, place));
    }
    return rows;
}

// A record without what a new one has as well.
Json WhatDiffers(const ValueType& type, void* value) {
    Json json;
    if (type.kind == ValueType::Kind::Record) {
        // A newly made record supplies the values to compare with, so a changed default in the
        // code changes what is written.
        Value fresh(type);
        json = Json::object();
        for (const Field& field : type.record->fields) {
            const Json member = WhatDiffers(*field.type, field.address(value));
            // Both sides go through WhatDiffers, so nested records are compared in their shortened
            // form. One that is like new gives {} on both sides and is left out.
            if (member != WhatDiffers(*field.type, field.address(fresh.Data()))) json[field.name] = member;
        }
    } else if (type.kind == ValueType::Kind::List && type.element->kind == ValueType::Kind::Record) {
        json = Json::array();
        // Entries of a list stay even if nothing differs in them and they are just {}, because
        // their number and order count.
        for (std::size_t i = 0; i < type.count(value); i++) json.push_back(WhatDiffers(*type.element, type.entry(value, i)));
    } else {
        type.write(value, json);
        // A float widened to a double shows digits that nobody wrote: 0.1 becomes
        // 0.10000000149011612. So the number takes the way through the text that NumberText makes
        // of the float.
        if (json.is_number_float()) json = Json::parse(NumberText(static_cast<float>(json)));
    }
    return json;
}
template <class T>
Json WhatDiffers(T& record) { return WhatDiffers(ValueTypeOf<T>(), &record); }

// As a person would write it: in one line what fits there.
std::string Pretty(const Json& json, const std::string& indent = "", bool inOneLine = false) {
    if (!json.is_structured()) return json.dump();
    const std::string inner = indent + "  ";
    std::string text;
    for (const auto& [name, value] : json.items()) {
        if (!text.empty()) text += inOneLine ? ", " : ",";
        if (!inOneLine) text += "\n" + inner;
        // For an array, items() gives the indexes as names, so names are written only for objects.
        // The dump adds quotes and escapes.
        if (json.is_object()) text += Json(name).dump() + ": ";
        text += inOneLine ? Pretty(value, "", true) : Pretty(value, inner);
    }
    if (!inOneLine) {
        // What was built above is dropped if one line is enough. With an indent of 4, a line of
        // 136 characters still fits and one of 137 is broken up; a name in front of it is not
        // counted. Parts within a broken structure decide for themselves, with their deeper
        // indent.
        if (const std::string line = Pretty(json, "", true); indent.size() + line.size() <= 140) return line;
        text += "\n" + indent;
    }
    return json.is_array() ? "[" + text + "]" : "{" + text + "}";
}

// "DrinkItem:5"
RequestCount ReadWish(const std::string& wish, const std::string& patience) {
    // With the patience "Calm", "DrinkItem:5" loads requests/DrinkItem_Calm and counts 5. Without
    // a colon, find gives npos, which min turns into the length: the whole wish is the name, and
    // the count of 0 is refused below.
    const std::size_t colon = std::min(wish.find(':'), wish.size());
    const std::string name = wish.substr(0, colon) + "_" + patience;
    RequestCount count;
    count.Request = Assets::Load<RequestConfig>("requests/" + name);
    count.Count = colon < wish.size() ? std::atoi(wish.c_str() + colon + 1) : 0;
    if (!count.Request) throw DataError("data/requests/" + name + ".json is missing");
    if (count.Count <= 0) throw DataError("how many are \"" + wish + "\"? Expected something like DrinkItem:5");
    return count;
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

    // The two lists go together by index: minimums 4;6 and maximums 5;8 give 4 to 5 seconds for
    // entry 0 and 6 to 8 for entry 1. At least one entry is needed.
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
    // Has to come before WhatDiffers below, which is to see the settings with their requests
    // already taken out.
    const Json names = TakeRequestNames(settings);
    // The patience is put into the text before it is parsed, so the mark may stand within a longer
    // string.
    const Json director = ParseJson(ReplaceAll(ReadFile("levels/director.json"), "{patience}", row.patience), "data/levels/director.json");
    return Pretty({{"sessionSetup", WhatDiffers(settings)},
                   {"sessionSetupReferences", {{"Mapping", names}}},
                   {"level", director.at("level")},
                   {"objects", director.at("objects")}}) + "\n";
}

// Takes over only what the catalogue tells of a level; guests, wishes and cooldowns go into the
// level's own file.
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

using WrittenFiles = std::map<std::string, std::string>;

void AddLevel(const LevelRow& row, const std::string& scene, const std::string& folder, DifficultyChapters& difficulty, WrittenFiles& files) {
    // Tables count chapters from 1, so chapter 1 is Chapters[0]. The range is checked before the
    // index is used.
    if (row.chapter < 1 || row.chapter > static_cast<int>(difficulty.Chapters.size()))
        throw DataError("data/levels/hotels.json has no chapter " + std::to_string(row.chapter));
    difficulty.Chapters[static_cast<std::size_t>(row.chapter - 1)].Levels.push_back(MakeCatalogueEntry(row, scene));
    // emplace leaves an existing file alone and returns false, which reveals two rows with the
    // same name.
    if (!files.emplace(folder + "/" + row.LevelBehavior + ".json", WriteLevelFile(row)).second) throw DataError("it stands there twice");
}

void AddLevels(const std::string& scene, DifficultyChapters& difficulty, WrittenFiles& files) {
    const std::string folder = "levels/" + scene + "/" + EnumName(difficulty.Difficulty);
    for (const LevelRow& row : ReadRows(folder + ".csv")) {
        // Only the work on a row is wrapped, to add the table and the level to its errors. Those
        // of ReadRows name their place themselves.
        try {
            AddLevel(row, scene, folder, difficulty, files);
        } catch (const DataError& error) {
            throw DataError("data/" + folder + ".csv: " + row.LevelBehavior + ": " + error.what());
        }
    }
}

}  // namespace

std::vector<std::vector<int>> ReadAimedWins(const std::string& table) {
    std::vector<std::vector<int>> wins;
    // Reads whole rows as WriteLevels does, so a wrong cell in another column makes this throw
    // too.
    for (const LevelRow& row : ReadRows("levels/" + table + ".csv")) wins.push_back(row.wins);
    return wins;
}

std::map<std::string, std::string> WriteLevels() {
    WrittenFiles files;
    LevelConfig catalogue = FromJson<LevelConfig>(ParseJson(ReadFile("levels/hotels.json"), "data/levels/hotels.json"), "data/levels/hotels.json");
    // Both loops take references, because the levels are added to the very catalogue that is
    // written below.
    for (LocationSettings& hotel : catalogue.Locations)
        for (DifficultyChapters& difficulty : hotel.Difficulties) AddLevels(hotel.LocationMainScene, difficulty, files);
    CheckLevelCatalogue(catalogue);
    files["configs/LevelConfigManager.json"] = Pretty({{"_localInstance", WhatDiffers(catalogue)}}) + "\n";
    return files;
}
