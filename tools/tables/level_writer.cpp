/*
 * Turns the tables of levels, customers, gifts and tutorials into the JSON files of the game and
 * into a catalogue that names the levels. WriteLevels goes through the hotels: AddLevels writes a
 * file for each row and fills the chapters, then gifts and tutorials look up those levels. The
 * hotels are put in order and the catalogue is checked once all levels are in it. A level may only
 * use requests whose files are already among `files`, so requests must be written before.
 * ReadLevels also serves the checks, and falls back on MakeHarderLevels where a table has no file.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/config/game_events_config.h"
#include "framework/config/rows.h"
#include "framework/levels/level_catalogue_check.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/request_config.h"
#include "tables/harder_levels.h"
#include "tables/writers.h"

REGISTER(LevelRow);

namespace {

// Somebody who stays all evening, in data/levels/customers.csv.
struct CustomerRow {
    std::string name;                 // as tables of levels call it
    std::string GuestId;              // the path point where he stands; of the guest who hears of it, where it is no guest
    std::vector<std::string> wishes;  // in turn
    float minRequestCd = 0, maxRequestCd = 0, parameter = 0;
    bool ShowInGoalCounter = false;

    DESCRIBE(CustomerRow, (), (name, GuestId, wishes, minRequestCd, maxRequestCd, parameter, ShowInGoalCounter))
};
REGISTER(CustomerRow);

// Settings can't refer to requests in JSON: their names stand in a list of their own, in the order in which the game walks
// through the settings.
class SettingsMaker {
public:
    // The order of the calls below is part of the result: each adds names to `requests`, and the
    // game matches them with the settings one by one. If two calls changed places, wishes would
    // get each other's requests.
    explicit SettingsMaker(const LevelRow& row) : row(row) {
        settings.guestsInSession = row.guestsInSession;
        settings.coupleGuestsInSession = row.coupleGuestsInSession;
        settings.couplesMinRangeSpawn = row.couplesMinRangeSpawn;
        settings.couplesMaxRangeSpawn = row.couplesMaxRangeSpawn;
        // Without a VIP the info keeps its defaults, and WhatDiffers writes nothing that equals
        // them.
        if (row.vipSpawnNumber > 0) settings.vipInfo = {.spawnNumber = row.vipSpawnNumber, .comesByHimself = true};
        settings.inspectorInfo = {row.inspectorWillCome, row.inspector_minSpawnRange, row.inspector_maxSpawnRange};
        settings.specialRequestsActive = row.specialRequests > 0;
        if (settings.specialRequestsActive) settings.specialRequestsInfo.SpecialRequests = {{SpecialRequestType::Special_1, row.specialRequests}};
        if (row.veruvoStart.size() == 2) settings.veruvoStart = {row.veruvoStart[0], row.veruvoStart[1], 0};
        AddPauses();

        // First and last wishes are a matter of none or one for each guest, so there can't be more
        // of them than guests.
        AddWishes(settings.PrerequestsForSessionSettings, row.firstWishes, 0, 1);
        AddWishes(settings.RequestsForSessionSettings, row.wishes, row.MinCountPerGuest, row.MaxCountPerGuest, row.followingWishes);
        AddWishes(settings.PostrequestsForSessionSettings, row.lastWishes, 0, 1);
        AddCustomers();
    }

    SessionSettings settings;
    std::vector<std::string> requests;

private:
    void AddPauses() {
        // Both lists are read with the same index, which is the number of open wishes. At least
        // one entry is needed, for the time when none is open.
        if (row.cooldown_min.empty() || row.cooldown_min.size() != row.cooldown_max.size()) throw DataError("cooldown_min and cooldown_max need as many entries");
        for (std::size_t i = 0; i < row.cooldown_min.size(); i++)
            settings.GuestsRequestCooldowns.push_back({static_cast<int>(i), 0, true, row.cooldown_min[i], row.cooldown_max[i]});
    }

    void AddWishes(RequestsSessionSettings& stage, const std::vector<std::string>& cells, int fewest, int most,
                   const std::vector<std::string>& following = {}) {
        // A stage without wishes keeps its default counts and adds no names.
        if (cells.empty()) return;
        stage.MinCountPerGuest = fewest;
        stage.MaxCountPerGuest = most;
        int sum = 0;
        for (const std::string& cell : cells) {
            const Amount wish = ReadAmount(cell);
            RequestCount& entry = stage.RequestsForSession.emplace_back();
            entry.Count = wish.count;
            entry.MaxCountPerGuest = wish.limit;
            // The name of a wish comes before those of the wishes that follow it, as the settings
            // hold them in the same order.
            requests.push_back(wish.what);
            for (const std::string& other : following) AddFollowing(entry, wish.what, other);
            sum += wish.count;
            // A wish with a limit is checked for itself too. With 10 guests, "DrinkItem:12:1"
            // fails here, although 12 wishes may well fit the evening as a whole.
            if (wish.limit > 0) CheckWishes(wish.what, wish.count, 0, wish.limit);
        }
        CheckWishes("wishes", sum, fewest, most);
    }

    void AddFollowing(RequestCount& entry, const std::string& wish, const std::string& cell) {
        // "DrinkItem:EmptyGlass:4" is cut at the first colon: "DrinkItem" says which wish it
        // belongs to, and "EmptyGlass:4" is read as an amount. Cells for other wishes are passed
        // over, so the whole list can be offered to each wish.
        const std::size_t colon = cell.find(':');
        if (cell.substr(0, colon) != wish) return;
        const Amount other = ReadAmount(cell.substr(colon + 1));
        // A follower needs a wish to come after: with three DrinkItem, four EmptyGlass can't be
        // placed.
        if (other.count > entry.Count) throw DataError(cell + ": there are only " + std::to_string(entry.Count) + " " + wish);
        entry.AdditionalRequests.push_back({{}, other.count, 0});
        entry.MaxAdditionalRequestsCount = 1;
        requests.push_back(other.what);
    }

    // What nobody can have is left out of the game without a word.
    void CheckWishes(const std::string& what, int count, int fewest, int most) const {
        const int guests = row.guestsInSession;
        // Ten guests with 1 to 2 wishes each can have 10 to 20 of them. 9 or 21 throw, and both
        // ends are allowed.
        if (count >= guests * fewest && count <= guests * most) return;
        throw DataError(std::to_string(count) + " " + what + " for " + std::to_string(guests) + " guests, who have " + std::to_string(fewest) + " to " +
                        std::to_string(most) + " each");
    }

    // Several may be one guest's affair: then their wishes are mixed.
    void AddCustomers() {
        // Runs beside `guests`: the entry at a place holds the names for the guest at the same
        // place.
        std::vector<std::vector<std::string>> wishes;
        std::vector<RegularGuestInfo>& guests = settings.regularGuestsConfig.GuestInfos;
        for (const std::string& cell : row.regularGuests) {
            const CustomerRow customer = FindCustomer(Split(cell, ':')[0]);
            // Customers with the same GuestId become one guest. The first of them gives the pauses
            // and says whether the goal counter shows him. Later ones add their wishes, and raise
            // `parameter` if theirs is higher.
            const std::size_t place = std::ranges::find(guests, customer.GuestId, &RegularGuestInfo::GuestId) - guests.begin();
            if (place == guests.size()) {
                guests.push_back({customer.GuestId, customer.ShowInGoalCounter, {}, customer.minRequestCd, customer.maxRequestCd, 0});
                wishes.emplace_back();
            }
            guests[place].parameter = std::max(guests[place].parameter, customer.parameter);
            const std::size_t before = wishes[place].size(), count = static_cast<std::size_t>(ReadAmount(cell, static_cast<int>(customer.wishes.size())).count);
            // Spreads the new wishes evenly among the `before` ones already there; `i` makes up
            // for those just put in. With a, b, c, d in the list and two new ones, the places are
            // 0 + 4 / 3 = 1 and 1 + 8 / 3 = 3, which gives a, X, b, Y, c, d. In an empty list they
            // simply follow each other. If `count` is more than the customer's own wishes, these
            // begin again from the first.
            for (std::size_t i = 0; i < count; i++)
                wishes[place].insert(wishes[place].begin() + i + (i + 1) * before / (count + 1), customer.wishes[i % customer.wishes.size()]);
        }
        for (std::size_t i = 0; i < guests.size(); i++) {
            // The settings get as many empty entries as there are names. The names are added only
            // now, as mixing could still move them while customers were being read.
            guests[i].RequestsPool.resize(wishes[i].size());
            requests.insert(requests.end(), wishes[i].begin(), wishes[i].end());
        }
    }

    static CustomerRow FindCustomer(const std::string& name) {
        // A row without wishes is passed over even if the name fits, so AddCustomers can divide by
        // their number.
        for (const TableRow& line : ReadTable("levels/customers.csv"))
            if (const CustomerRow customer = ReadRow<CustomerRow>(line); customer.name == name && !customer.wishes.empty()) return customer;
        throw DataError("data/levels/customers.csv has no " + name + " with wishes");
    }

    // Only referred to, so a SettingsMaker may not outlive the row it was made from.
    const LevelRow& row;
};

// The tree that runs a level, for each of them. "{patience}" becomes what the row has in that column. What stands "with Taxi"
// belongs only to levels that have something there, and what stands "without Taxi" to the others: members of an object, or
// entries of a list as {"with Taxi": [...]}.
class Director {
public:
    // ReadLevels asks this to tell columns meant for the tree from those of LevelRow.
    bool Names(const std::string& column) const { return text.find("{" + column + "}") != text.npos || text.find("\"with " + column + "\"") != text.npos; }

    Json For(const LevelRow& row) const {
        std::map<std::string, std::string> cells(row.row.cells.begin(), row.row.cells.end());
        // These two come from the record and not from the cells: `checkIn` has a default that may
        // stand in no cell, and MakeHarder changes `patience` while the cells stay those of the
        // starting level.
        cells["checkIn"] = row.checkIn;
        cells["patience"] = row.patience;
        return Adapt(ParseJson(text, "data/levels/director.json"), cells);
    }

private:
    using Cells = std::map<std::string, std::string>;

    static Json Adapt(const Json& part, const Cells& cells) {
        if (part.is_string()) {
            std::string text = part;
            // Replaces inside longer texts as well: with the patience "Calm",
            // "DrinkItem_{patience}" becomes "DrinkItem_Calm".
            for (const auto& [column, cell] : cells) text = ReplaceAll(text, "{" + column + "}", cell);
            return text;
        }
        // Numbers, booleans and null have nothing to replace.
        if (!part.is_structured()) return part;
        Json adapted = part.is_array() ? Json::array() : Json::object();
        for (const auto& [name, member] : part.items()) Add(adapted, name, member, cells);
        return adapted;
    }

    // Adds a member or an entry to `to`, or, under a condition, what stands inside it. With
    // something in Taxi, ["A", {"with Taxi": ["B", "C"]}] becomes ["A", "B", "C"], in one list and
    // not a list within a list; without it, just ["A"] is left.
    static void Add(Json& to, const std::string& name, const Json& member, const Cells& cells) {
        const bool isEntry = to.is_array();
        // In a list the condition is the key of an object that has no other member. An object with
        // one ordinary key is an entry like the others, as its key begins with neither word.
        const std::string condition = !isEntry ? name : member.is_object() && member.size() == 1 ? member.begin().key() : "";
        const bool isWith = condition.starts_with("with "), isWithout = condition.starts_with("without ");
        if (isWith || isWithout) {
            // Leaves the part out when "with" finds no such column, and also when "without" finds
            // one.
            if (cells.contains(condition.substr(condition.find(' ') + 1)) != isWith) return;
            // Goes through Add again, so conditions may stand inside conditions.
            for (const auto& [inner, part] : (isEntry ? *member.begin() : member).items()) Add(to, inner, part, cells);
        } else if (isEntry) {
            to.push_back(Adapt(member, cells));
        } else {
            to[name] = Adapt(member, cells);
        }
    }

    const std::string text = ReadData("levels/director.json");
};

std::string WriteLevelFile(const LevelRow& row, const WrittenFiles& files) {
    // Looks among the files made so far and not on the disk, so a request left over from an
    // earlier run doesn't count.
    const auto require = [&](const std::string& request) {
        if (!files.contains("requests/" + request + ".json")) throw DataError("data/levels/requests.csv doesn't say what " + request + " is");
    };
    SettingsMaker made(row);
    Json names = Json::array();
    for (const std::string& kind : made.requests) {
        // The patience of the level is the end of each name: DrinkItem on a "Calm" evening refers
        // to DrinkItem_Calm, and that request must have been written.
        names.push_back({{"UniqGUID", kind + "_" + row.patience}});
        require(kind + "_" + row.patience);
    }
    const Json director = Director().For(row);
    for (const std::string object : director.at("objects"))
        if (object.ends_with("_" + row.patience)) require(object);
    return Pretty({{"sessionSetup", WhatDiffers(made.settings)},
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

void AddLevel(const LevelRow& row, const std::string& scene, const std::string& folder, std::vector<ChapterSettings>& chapters, WrittenFiles& files) {
    // Chapters count from 1 in the tables, and must already be there: a row doesn't create one.
    if (row.chapter < 1 || row.chapter > static_cast<int>(chapters.size())) throw DataError("there is no chapter " + std::to_string(row.chapter));
    chapters[static_cast<std::size_t>(row.chapter - 1)].Levels.push_back(MakeCatalogueEntry(row, scene));
    // emplace keeps a file that is already there, and then reports a name used twice. Variants and
    // live events write into the folder of the starting levels too, so a LevelBehavior must differ
    // from those of all these tables of a hotel.
    if (!files.emplace(folder + "/" + row.LevelBehavior + ".json", WriteLevelFile(row, files)).second) throw DataError("it stands there twice");
}

void AddLevels(const std::string& scene, const std::string& table, LevelDifficulty difficulty, std::vector<ChapterSettings>& chapters, WrittenFiles& files) {
    // The folder goes by the difficulty, while the rows come from `table`. The two differ for
    // variants and live events.
    const std::string folder = "levels/" + scene + "/" + EnumName(difficulty);
    for (const LevelRow& row : ReadLevels(scene + "/" + table)) {
        try {
            AddLevel(row, scene, folder, chapters, files);
        } catch (const DataError& error) {
            // What is thrown further down knows nothing of the table, so the place of the row and
            // the name of the level are put before it here.
            throw DataError(row.row.place + ": " + row.LevelBehavior + ": " + error.what());
        }
    }
}

// Levels that no catalogue names. Tests put them in the place of starting ones.
void AddVariants(const std::string& scene, WrittenFiles& files) {
    if (!Resources::ReadText("levels/" + scene + "/Variants.csv")) return;
    // A single chapter that is thrown away afterwards: the files stay, but no catalogue hears of
    // these levels. Their rows must therefore be in chapter 1.
    std::vector<ChapterSettings> nowhere(1);
    AddLevels(scene, "Variants", LevelDifficulty::Starting, nowhere, files);
}

// A live event has a table of its own in the hotel where it takes place.
void WriteEvents(const LevelConfig& catalogue, WrittenFiles& files) {
    GameEventsConfig config = ReadEvents();
    if (config.EventsConfig.empty()) return;
    for (GameEventsConfig::EventConfig& event : config.EventsConfig) {
        const LocationSettings* hotel = FindRow(catalogue.Locations, &LocationSettings::Name, event.EventLocation);
        if (!hotel) throw DataError("data/levels/events.json: " + EnumName(event.EventName) + " takes place in no hotel");
        // Fills the chapters inside `config`, which is why it is written only after the loop.
        // events.json has to list the chapters that the rows name.
        AddLevels(hotel->LocationMainScene, EnumName(event.EventName), LevelDifficulty::Starting, event.EventChapters, files);
    }
    files["configs/GameEventsConfigManager.json"] = Pretty({{"_localInstance", WhatDiffers(config)}});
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
        const Amount gift = ReadAmount(cell);
        row.Boosters.push_back(FromJson<BoosterGiftSettings>({{"Type", gift.what}, {"Amount", gift.count}}, line.place));
    }
    // The difficulty serves as an index, so a hotel has to list its difficulties in the order of
    // the enum, without gaps.
    std::vector<ChapterSettings>& chapters = hotel.Difficulties.at(static_cast<std::size_t>(row.difficulty)).Chapters;
    if (row.chapter < 1 || row.chapter > static_cast<int>(chapters.size())) throw DataError(line.place + ": there is no such chapter");
    ChapterSettings& chapter = chapters[static_cast<std::size_t>(row.chapter - 1)];
    // In a chapter of 12 levels, the gift at level 12 is the final one. This needs the full number
    // of levels, so AddLevels must have run for the hotel.
    row.IsFinalGift = row.Level == static_cast<int>(chapter.Levels.size());
    chapter.Gifts.push_back(row);
}

// What a level teaches and tells.
struct TutorialRow {
    LevelDifficulty difficulty = LevelDifficulty::Starting;
    std::string LevelBehavior, BetweenLevelTutorBehavior;
    std::vector<std::string> TutorBehavior;  // and what split tests put in its place
    std::string story, romance;  // told in place of the second one to those who follow the family's story, or the lovers'

    DESCRIBE(TutorialRow, (), (difficulty, LevelBehavior, TutorBehavior, BetweenLevelTutorBehavior, story, romance))
};
REGISTER(TutorialRow);

// The tutorial part of a level only calls the teacher, who stays while the level runs. The day begins with it.
std::string WriteTutorialPart(const std::string& name, const Json& level) {
    // No guests come in this part. The settings named below are taken over from the level where
    // its file has them; what is absent there had its default, and has it here too.
    Json setup{{"guestsInSession", 0}};
    for (const char* own : {"veruvoStart", "inspectorInfo", "GuestsRequestCooldowns"})
        if (const auto value = level.at("sessionSetup").find(own); value != level.at("sessionSetup").end()) setup[own] = *value;
    return Pretty({{"sessionSetup", setup},
                   {"sessionSetupReferences", {{"Mapping", Json::array()}}},
                   {"level", {{"root", {{{"ObserveEvent", "level-started"}}, {{"Teach", name}}, "EndTutorBehavior"}}}},
                   {"objects", Json::array()}});
}

void AddTutorial(const TableRow& line, LocationSettings& hotel, WrittenFiles& files) {
    const TutorialRow row = ReadRow<TutorialRow>(line);
    for (ChapterSettings& chapter : hotel.Difficulties.at(static_cast<std::size_t>(row.difficulty)).Chapters) {
        // The first level of that name in the difficulty gets the tutorial, and the search ends
        // with it. If no chapter has it, the loop runs out and the row is an error.
        const auto level = std::ranges::find(chapter.Levels, row.LevelBehavior, &LevelSettings::LevelBehavior);
        if (level == chapter.Levels.end()) continue;
        if (!row.TutorBehavior.empty()) level->TutorBehavior = row.TutorBehavior.front();
        // Set even if the cell is empty, unlike TutorBehavior, which an empty cell leaves alone.
        level->BetweenLevelTutorBehavior = row.BetweenLevelTutorBehavior;
        std::vector<StorylineBehaviorInfo>& stories = level->StorylineInfo.BetweenLevelTutorBehaviorStory;
        if (!row.story.empty()) stories.push_back({StorylineGroup::B_family, row.story});
        if (!row.romance.empty()) stories.push_back({StorylineGroup::C_romantic, row.romance});
        const std::string folder = "levels/" + hotel.LocationMainScene + "/" + EnumName(row.difficulty) + "/";
        // Read back from what AddLevels has just written, so tutorials come after levels. It is a
        // copy, so adding files in the next line can't disturb it.
        const Json part = Json::parse(files.at(folder + row.LevelBehavior + ".json"));
        for (const std::string& tutorial : row.TutorBehavior) files[folder + tutorial + ".json"] = WriteTutorialPart(tutorial, part);
        return;
    }
    throw DataError(line.place + ": there is no level " + row.LevelBehavior);
}

int StartingLevels(const LocationSettings& hotel) { return hotel.Difficulties.empty() ? 0 : LevelCount(hotel.Difficulties.front().Chapters); }

// A hotel opens with the last level of the one before it, at the first difficulty, unless it says otherwise.
void OpenOneAfterAnother(std::vector<LocationSettings>& hotels) {
    for (std::size_t i = 1; i < hotels.size(); i++) {
        const LocationSettings& before = hotels[i - 1];
        // If the hotel before has 20 starting levels, this one opens at its level 21, which is
        // reached once all 20 are done. The levels must be counted after the tables are read. A
        // hotel without difficulties opens nowhere, and the first in the list is left as it is.
        AtLevelData& opens = hotels[i].LocationUnlockProgress;
        if (hotels[i].Difficulties.empty()) opens = {HotelName::None};
        else if (opens == AtLevelData()) opens = {before.Name, LevelDifficulty::Starting, StartingLevels(before) + 1};
    }
}

}  // namespace

std::vector<LevelRow> ReadLevels(const std::string& table) {
    // Later difficulties often have no table, and are then made from the starting one by a rule.
    if (!Resources::ReadText("levels/" + table + ".csv")) return MakeHarderLevels(table);
    const Director director;
    std::vector<LevelRow> levels;
    for (const TableRow& line : ReadTable("levels/" + table + ".csv")) {
        TableRow own = line;
        // ReadRow gets a copy without the columns that only the director's tree knows. A column
        // that neither knows stays in, so that it isn't dropped here without a word.
        std::erase_if(own.cells, [&](const auto& cell) { return !TypeOf<LevelRow>().FindField(cell.first) && director.Names(cell.first); });
        levels.push_back(ReadRow<LevelRow>(own));
        // The whole line is kept with the level, as the director's tree needs the columns just
        // taken out.
        levels.back().row = line;
    }
    return levels;
}

std::vector<std::vector<int>> ReadAimedWins(const std::string& table) {
    std::vector<std::vector<int>> wins;
    for (const LevelRow& row : ReadLevels(table)) wins.push_back(row.wins);
    return wins;
}

LevelConfig ReadHotels() { return FromJson<LevelConfig>(ParseJson(ReadData("levels/hotels.json"), "data/levels/hotels.json"), "data/levels/hotels.json"); }

GameEventsConfig ReadEvents() {
    const std::string path = "levels/events.json";
    // A game without live events may lack the file, and then has an empty config.
    return Resources::ReadText(path) ? FromJson<GameEventsConfig>(ParseJson(ReadData(path), "data/" + path), "data/" + path) : GameEventsConfig();
}

void WriteLevels(WrittenFiles& files) {
    LevelConfig catalogue = ReadHotels();
    for (LocationSettings& hotel : catalogue.Locations) {
        if (hotel.Difficulties.empty()) continue;
        for (DifficultyChapters& difficulty : hotel.Difficulties) {
            // A difficulty without chapters of its own takes the names of the first one's, but not
            // their levels or gifts, which come from its own tables. For the first difficulty
            // itself there is nothing to copy.
            if (difficulty.Chapters.empty())
                for (const ChapterSettings& chapter : hotel.Difficulties.front().Chapters) difficulty.Chapters.push_back({chapter.Name, {}, {}});
            AddLevels(hotel.LocationMainScene, EnumName(difficulty.Difficulty), difficulty.Difficulty, difficulty.Chapters, files);
        }
        // Comes after the real levels, so a variant with the name of one of them is reported as
        // standing there twice.
        AddVariants(hotel.LocationMainScene, files);
        for (const TableRow& row : ReadTable("levels/" + hotel.LocationMainScene + "/gifts.csv")) AddGift(row, hotel);
        const std::string tutorials = "levels/" + hotel.LocationMainScene + "/tutorials.csv";
        if (!Resources::ReadText(tutorials)) continue;  // its guests explain themselves
        for (const TableRow& row : ReadTable(tutorials)) AddTutorial(row, hotel, files);
    }
    // Waits until all hotels have their levels, as it counts those of the hotel before.
    OpenOneAfterAnother(catalogue.Locations);
    CheckLevelCatalogue(catalogue);
    WriteEvents(catalogue, files);
    // Written last, when levels, gifts, tutorials and the order of opening are all in the
    // catalogue and it has been checked.
    files["configs/LevelConfigManager.json"] = Pretty({{"_localInstance", WhatDiffers(catalogue)}});
}
