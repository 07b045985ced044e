/*
 * Turns the rows of levels/requests.csv into JSON files, one for each patience that a row gives
 * times for. A row is emptied step by step: its name, the patience columns, class and item are
 * taken out, and what remains becomes fields of the request. Rows with options wait until the
 * others are done, because they look up in the shared map which of the kinds they deal exist for a
 * patience. Since decks go into the same map, one can also deal a deck from a row above it.
 */
#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "engine/core/type.h"
#include "tables/writers.h"

namespace {

constexpr const char* Patiences[] = {"Unlimited", "Calm", "Easy", "Brisk", "Hasty"};

std::string FileOf(const std::string& kind, const std::string& patience) { return "requests/" + kind + "_" + patience + ".json"; }

// All columns that are left carry the names of the class's fields. A class that the game is still to get has any.
Json TakeFields(TableRow& row) {
    // Both must be out of the row before the loop below, or they would be written as fields too.
    const std::string name = row.Take("class"), item = row.Take("item");
    Json fields = Json::object();
    for (const auto& [column, cell] : row.cells) fields[column] = ReadCell(cell);
    const Type* type = Type::Find(name);
    const bool isSoldAtStation = type && type->FindField("itemInfo");  // nobody brings it
    if (!item.empty()) fields[isSoldAtStation ? "itemInfo" : "itemSpecifier"] = {{"Name", item}};
    if (type) {
        // The object lives for this one reading and goes away with the block; `reading` carries
        // the row's place.
        const std::unique_ptr<Tracked> trial = type->create();
        Reading reading(row.place);
        ReadFields(*type, type->self(trial.get()), fields, reading);
    }
    Json request{{"class", name}};
    request.update(fields);
    return request;
}

Json ReadTimes(const std::string& patience, const std::string& cell, const std::string& place) {
    const std::vector<std::string> seconds = Split(cell, ';');
    std::vector<double> ends;
    // atof gives 0 for text that doesn't start with a number. A 0 fails below in each of the three
    // places: the first must be above 0, and a later one can't be less than the first.
    for (const std::string& end : seconds) ends.push_back(std::atof(end.c_str()));
    if (ends.size() != 3 || ends[0] <= 0 || !std::ranges::is_sorted(ends))
        throw DataError(place + ": " + patience + " needs three times, the longest last, as in \"18;28;42\"");
    Json times{{"perfectTime", ReadCell(seconds[0])}, {"normalTime", ReadCell(seconds[1])}, {"badTime", ReadCell(seconds[2])}};
    if (patience == "Unlimited") times["unlimited"] = true;
    return times;
}

// A kind that deals others, for each patience that all of them know. "Macarons:2" comes with the second
// level of an upgrade.
void WriteDeck(TableRow& row, const std::string& name, WrittenFiles& files) {
    std::vector<Amount> kinds;
    // The count is a level here, 1 where none is given.
    for (const std::string& cell : Split(row.Take("options"), ';')) kinds.push_back(ReadAmount(cell, 1));
    const std::string kindOfDeck = row.Take("class"), upgrade = row.Take("requestTypeUpgradeLink");
    // Levels add up: with "Candies;Macarons:2", level 1 deals Candies and level 2 deals both.
    const auto namesAt = [&](int level, const std::string& patience) {
        Json names = Json::array();
        for (const Amount& kind : kinds)
            if (kind.count <= level) names.push_back("requests/" + kind.what + "_" + patience);
        return names;
    };
    bool isWritten = false;
    for (const char* patience : Patiences) {
        if (!std::ranges::all_of(kinds, [&](const Amount& kind) { return files.contains(FileOf(kind.what, patience)); })) continue;
        Json deck{{"class", kindOfDeck.empty() ? "RequestsPool" : kindOfDeck}};
        if (upgrade.empty()) {
            deck["options"] = namesAt(1, patience);
        } else {
            deck["upgradeType"] = upgrade;
            // The table counts levels from 1, the file from 0: "Macarons:2" as the highest gives
            // setups for 0 and 1, and Macarons is only in the second.
            for (int level = 1; level <= std::ranges::max(kinds, {}, &Amount::count).count; level++)
                deck["requestPoolSetups"].push_back({{"upgradeLevelRequired", level - 1}, {"requestsPool", namesAt(level, patience)}});
        }
        files[FileOf(name, patience)] = Pretty(deck);
        isWritten = true;
    }
    if (!isWritten) throw DataError(row.place + ": there is no patience that all options of " + name + " know");
}

}  // namespace

// A row is a kind of wish; what the last columns name is how patient guests are: "18;28;42" seconds.
void WriteRequests(WrittenFiles& files) {
    std::vector<std::pair<std::string, TableRow>> decks;  // they come last: what they deal may stand below them
    for (TableRow& row : ReadTable("levels/requests.csv")) {
        const std::string name = row.Take("name");
        if (row.Has("options")) {
            decks.emplace_back(name, row);
            continue;
        }
        std::vector<std::pair<std::string, Json>> times;
        // Takes the patience columns even where they are empty, before TakeFields makes fields of
        // whatever is left.
        for (const std::string patience : Patiences)
            if (const std::string cell = row.Take(patience); !cell.empty()) times.emplace_back(patience, ReadTimes(patience, cell, row.place));
        Json request = TakeFields(row);
        for (const auto& [patience, setup] : times) {
            request["requestSetup"] = setup;
            // emplace keeps a file that is already there and says so, which is how a repeated name
            // is noticed.
            if (!files.emplace(FileOf(name, patience), Pretty(request)).second) throw DataError(row.place + ": " + name + " stands there twice");
        }
    }
    for (auto& [name, row] : decks) WriteDeck(row, name, files);
}
