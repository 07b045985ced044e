#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/config/hotel_upgrade.h"
#include "tables/writers.h"

namespace {

// Adds an entry for each resource that has a price, also if that is 0: split tests write into it. What is sold from a
// harder difficulty on costs the coin that its levels pay.
Json TakePrice(TableRow& row) {
    const bool isForSilver = std::ranges::any_of(row.cells, [](const auto& cell) {
        return cell.first == "showUpgradeAtDifficulty" && cell.second != EnumName(LevelDifficulty::Starting);
    });
    Json price = Json::array();
    for (const ResourceType resource : {ResourceType::Gold, ResourceType::Gems}) {
        const std::string cell = row.Take(EnumName(resource));
        const ResourceType paid = resource == ResourceType::Gold && isForSilver ? ResourceType::Silver : resource;
        if (!cell.empty()) price.push_back({{"Type", EnumName(paid)}, {"Value", ReadCell(cell)}});
    }
    return price;
}

// All columns that are left carry the names of the level's fields.
Json TakeLevel(TableRow& row, UpgradeEntity entity, int number) {
    Json level = Json::object();
    const std::string picture = row.Take("picture");
    level["upgradeSpriteUI"] = picture;
    if (entity == UpgradeEntity::Generator) level["generatorSprite"] = picture;
    if (number > 0) level["starsCount"] = number;
    if (const Json price = TakePrice(row); !price.empty()) level["defaultPrice"] = price;
    for (const auto& [column, cell] : row.cells) level[column] = ReadCell(cell);
    return level;
}

// "Starting 3": the third level at that difficulty.
Json TakeUnlockLevel(TableRow& row, const std::string& hotel) {
    const std::vector<std::string> parts = Split(row.Take("opens"), ' ');
    if (parts.size() != 2) throw DataError(row.place + ": the first level of an upgrade says when it opens, as in \"Starting 3\"");
    return {{"_locationName", hotel}, {"_difficulty", parts[0]}, {"_levelInHardness", ReadCell(parts[1])}};
}

Json BeginUpgrade(TableRow& row, const std::string& type, const std::string& entity, const std::string& hotel) {
    return {{"class", "Hotel" + entity + "Upgrade"},
            {"upgradeEntity", entity},
            {"upgradeType", type},
            {"upgradeName", type},
            {"upgradeDescription", type + "Description"},
            {"unlockAtLevel", TakeUnlockLevel(row, hotel)},
            {"upgradeLevels", Json::array()}};
}

void WriteUpgradesOf(const std::string& hotel, const std::string& table, WrittenFiles& files) {
    const std::string folder = "upgrades/" + hotel;
    std::vector<Json> upgrades, advice;
    for (TableRow& row : ReadTable(table)) {
        const std::string type = row.Take("upgradeType"), entity = row.Take("upgradeEntity"), advisedFrom = row.Take("advisedFrom");
        if (!entity.empty()) upgrades.push_back(BeginUpgrade(row, type, entity, hotel));
        if (upgrades.empty() || upgrades.back()["upgradeType"] != type) throw DataError(row.place + ": the first level of an upgrade says its upgradeEntity");
        Json& levels = upgrades.back()["upgradeLevels"];
        const int number = static_cast<int>(levels.size());
        levels.push_back(TakeLevel(row, *ParseEnum<UpgradeEntity>(upgrades.back()["upgradeEntity"].get<std::string>()), number));
        if (!advisedFrom.empty()) advice.push_back({{"locationProgress", ReadCell(advisedFrom)}, {"upgradeType", type}, {"recommendedLevel", number}});
    }
    std::ranges::stable_sort(advice, {}, [](const Json& one) { return one["locationProgress"].get<int>(); });

    Json names = Json::array();
    for (const Json& upgrade : upgrades) {
        const std::string path = folder + "/" + upgrade["upgradeType"].get<std::string>();
        names.push_back(path);
        files[path + ".json"] = Pretty(upgrade);
    }
    files[folder + ".json"] = Pretty({{"hotelName", hotel}, {"setOfUpgradesForHotel", names}, {"upgradeRecommendations", advice}});
}

}  // namespace

void WriteUpgrades(WrittenFiles& files) {
    for (const LocationSettings& hotel : ReadHotels().Locations)
        if (!hotel.Difficulties.empty()) WriteUpgradesOf(EnumName(hotel.Name), "levels/" + hotel.LocationMainScene + "/upgrades.csv", files);
}
