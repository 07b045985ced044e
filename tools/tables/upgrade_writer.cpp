/*
 * Turns each hotel's upgrades.csv into one JSON file per upgrade and one for the hotel that lists
 * them along with the recommendations. The rows of an upgrade stand together: the first names its
 * upgradeEntity and begins it, and those after it add levels to the last one begun. Each step
 * takes its own columns out of the row, and TakeLevel copies what is left into the level, so it
 * has to come last. Nothing is put into the map for a hotel until its whole table has been read.
 */
#include <nlohmann/json.hpp>

#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "engine/ui/localization.h"
#include "framework/config/hotel_upgrade.h"
#include "tables/writers.h"

namespace {

// Adds an entry for each resource that has a price, also if that is 0: split tests write into it. What is sold from a
// harder difficulty on costs the coin that its levels pay.
Json TakePrice(TableRow& row) {
    // Only looks at the column and leaves it in the row, as it is also a field of the level.
    // Without such a cell the price stays in gold.
    const bool isForSilver = std::ranges::any_of(row.cells, [](const auto& cell) {
        return cell.first == "showUpgradeAtDifficulty" && cell.second != EnumName(LevelDifficulty::Starting);
    });
    Json price = Json::array();
    for (const ResourceType resource : {ResourceType::Gold, ResourceType::Gems, ResourceType::Silver}) {
        const std::string cell = row.Take(EnumName(resource));
        // A Gold cell of 300 in a row for a harder difficulty is written as 300 of Silver. The
        // cell is still taken under the name Gold.
        const ResourceType paid = resource == ResourceType::Gold && isForSilver ? ResourceType::Silver : resource;
        if (!cell.empty()) price.push_back({{"Type", EnumName(paid)}, {"Value", ReadCell(cell)}});
    }
    return price;
}

// Reads the level as the type that belongs to its entity and drops the result; the JSON itself
// isn't changed. A new entity needs a case here.
void CheckLevel(const Json& level, UpgradeEntity entity, const std::string& place) {
    switch (entity) {
        case UpgradeEntity::Item:      FromJson<HotelItemUpgrade::ItemUpgradeLevel>(level, place); break;
        case UpgradeEntity::Generator: FromJson<HotelGeneratorUpgrade::GeneratorUpgradeLevel>(level, place); break;
        case UpgradeEntity::Service:   FromJson<HotelServiceUpgrade::ServiceUpgradeLevel>(level, place); break;
    }
}

// All columns that are left carry the names of the level's fields.
Json TakeLevel(TableRow& row, UpgradeEntity entity, int number) {
    // Runs before anything is taken, so prices are checked as well. Only columns that end in
    // "Penalty" may be negative.
    for (const auto& [column, cell] : row.cells)
        if (cell.starts_with('-') && !column.ends_with("Penalty")) throw DataError(row.place + ": " + column + " can't be " + cell);
    Json level = Json::object();
    const std::string picture = row.Take("picture");
    level["upgradeSpriteUI"] = picture;
    if (entity == UpgradeEntity::Generator) level["generatorSprite"] = picture;
    if (entity == UpgradeEntity::Service) level["serviceSprite"] = picture;
    // The first level has number 0 and gets no starsCount; the third one gets 2.
    if (number > 0) level["starsCount"] = number;
    // Without a price the key is left out, rather than written as an empty list.
    if (const Json price = TakePrice(row); !price.empty()) level["defaultPrice"] = price;
    if (const std::string price = row.Take(EnumName(ResourceType::EventGold)); !price.empty())
        level["eventPrice"] = {{{"Type", EnumName(ResourceType::EventGold)}, {"Value", ReadCell(price)}}};
    // TakePrice and the picture must be done by now, or their columns would end up in the level a
    // second time under the table's names.
    for (const auto& [column, cell] : row.cells) level[column] = ReadCell(cell);
    CheckLevel(level, entity, row.place);
    return level;
}

// "Starting 3": from the third level at that difficulty on. "Starting 3 to 9": only as long as it helps.
void TakeUnlockLevel(TableRow& row, const std::string& hotel, Json& upgrade) {
    const std::vector<std::string> parts = Split(row.Take("opens"), ' ');
    // "Starting 3 to 9" has four parts and "Starting 3" two. The count is checked before parts[0]
    // is used, so a missing cell ends in the error below.
    const bool hasEnd = parts.size() == 4 && parts[2] == "to";
    if ((parts.size() != 2 && !hasEnd) || !ParseEnum<LevelDifficulty>(parts[0]))
        throw DataError(row.place + ": the first level of an upgrade says when it opens, as in \"Starting 3\"");
    const auto at = [&](const Json& level) -> Json { return {{"_locationName", hotel}, {"_difficulty", parts[0]}, {"_levelInHardness", level}}; };
    upgrade["unlockAtLevel"] = at(ReadCell(parts[1]));
    // The table names the last level at which it helps, the file the first one without it: "to 9"
    // becomes 10. Both ends share the difficulty.
    if (hasEnd) upgrade["retiresAtLevel"] = at(std::stoi(parts[3]) + 1);
}

// An upgrade while its rows are read.
struct Upgrade {
    std::string type;
    int number = 0;  // among those of its type
    UpgradeEntity entity = UpgradeEntity::Item;
    // What goes into the upgrade's file; its upgradeLevels grow with each row.
    Json json;

    // Number 2 of a type gives the type with "2" behind it, and 0 the type alone. It serves as
    // file name, in the search for terms and to find duplicates.
    std::string Name() const { return number > 0 ? type + std::to_string(number) : type; }
};

// What a hotel calls it, or else what all do.
std::string FindTerm(const std::string& hotel, const Upgrade& upgrade, const std::string& end) {
    // From the most particular to the most general: hotel with type and number, hotel with type,
    // type with number. The bare type is returned without a look whether there is a term for it.
    for (const std::string& name : {hotel + upgrade.Name(), hotel + upgrade.type, upgrade.Name()})
        if (Localization::Has("UpgradesWindowTab/" + name + end)) return name + end;
    return upgrade.type + end;
}

Upgrade BeginUpgrade(TableRow& row, const std::string& type, const std::string& entity, const std::string& hotel) {
    // Both names are checked first, because the entity's parsed value is used below without
    // another test.
    if (!ParseEnum<HotelUpgradeType>(type)) throw DataError(row.place + ": there is no upgradeType " + type + "; a new one gets its name in data/kinds.json");
    if (!ParseEnum<UpgradeEntity>(entity)) throw DataError(row.place + ": there is no upgradeEntity " + entity);
    // An empty upgradeNumberId becomes 0, which stands for an upgrade without a number.
    Upgrade upgrade{type, std::atoi(row.Take("upgradeNumberId").c_str()), *ParseEnum<UpgradeEntity>(entity), {}};
    // The class is put together from the cell: Item gives HotelItemUpgrade.
    upgrade.json = {{"class", "Hotel" + entity + "Upgrade"}, {"upgradeEntity", entity}, {"upgradeType", type}};
    if (upgrade.number > 0) upgrade.json["upgradeNumberId"] = upgrade.number;
    upgrade.json["upgradeName"] = FindTerm(hotel, upgrade, "");
    upgrade.json["upgradeDescription"] = FindTerm(hotel, upgrade, "Description");
    TakeUnlockLevel(row, hotel, upgrade.json);
    upgrade.json["upgradeLevels"] = Json::array();
    return upgrade;
}

// `level` counts from 0 like the entries of upgradeLevels, so advice in an upgrade's first row
// recommends level 0.
Json Recommend(const Upgrade& upgrade, int level, const std::string& advisedFrom) {
    Json advice{{"locationProgress", ReadCell(advisedFrom)}, {"upgradeType", upgrade.type}, {"recommendedLevel", level}};
    if (upgrade.number > 0) advice["upgradeNumber"] = upgrade.number;
    return advice;
}

void WriteUpgradesOf(const std::string& hotel, const std::string& table, WrittenFiles& files) {
    const std::string folder = "upgrades/" + hotel;
    std::vector<Upgrade> upgrades;
    std::vector<Json> advice;
    for (TableRow& row : ReadTable(table)) {
        // Taken from each row, also where they are empty, so that TakeLevel doesn't find them
        // among the fields.
        const std::string type = row.Take("upgradeType"), entity = row.Take("upgradeEntity"), advisedFrom = row.Take("advisedFrom");
        if (!entity.empty()) {
            upgrades.push_back(BeginUpgrade(row, type, entity, hotel));
            // The new upgrade is already in the list and counts itself, so more than 1 means that
            // another has its name.
            if (std::ranges::count(upgrades, upgrades.back().Name(), &Upgrade::Name) > 1)
                throw DataError(row.place + ": " + upgrades.back().Name() + " stands there twice; upgradeNumberId tells them apart");
        }
        // A later row repeats the type but not the entity. It belongs to the upgrade right above
        // it, so rows of two types can't be mixed.
        if (upgrades.empty() || upgrades.back().type != type) throw DataError(row.place + ": the first level of an upgrade says its upgradeEntity");
        const Upgrade& upgrade = upgrades.back();
        Json& levels = upgrades.back().json["upgradeLevels"];
        // Read before the new level is added, so it is that level's index.
        const int number = static_cast<int>(levels.size());
        levels.push_back(TakeLevel(row, upgrade.entity, number));
        if (!advisedFrom.empty()) advice.push_back(Recommend(upgrade, number, advisedFrom));
    }
    // Advice for the same progress keeps the order of the table. get<int> throws if advisedFrom
    // wasn't a number.
    std::ranges::stable_sort(advice, {}, [](const Json& one) { return one["locationProgress"].get<int>(); });

    Json names = Json::array();
    for (const Upgrade& upgrade : upgrades) {
        const std::string path = folder + "/" + upgrade.Name();
        // The hotel's file names upgrades without ".json", while the map's keys have it.
        names.push_back(path);
        files[path + ".json"] = Pretty(upgrade.json);
    }
    files[folder + ".json"] = Pretty({{"hotelName", hotel}, {"setOfUpgradesForHotel", names}, {"upgradeRecommendations", advice}});
}

}  // namespace

void WriteUpgrades(WrittenFiles& files) {
    // A hotel without difficulties is passed over, so it needs no upgrades.csv.
    for (const LocationSettings& hotel : ReadHotels().Locations)
        if (!hotel.Difficulties.empty()) WriteUpgradesOf(EnumName(hotel.Name), "levels/" + hotel.LocationMainScene + "/upgrades.csv", files);
}
