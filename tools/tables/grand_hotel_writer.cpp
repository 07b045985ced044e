/*
 * Builds the configs of the permanent hotel from three tables, which hold names and prices, and
 * from layout.json, which holds places and pictures. WriteGrandHotel goes through the zones:
 * Decoration joins a thing's row with its place in the layout, Gifts adds what belongs to the
 * zone, and Summary draws a short form from the finished zone. Each zone gets a file of its own,
 * and the main config lists only their paths.
 */
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/text.h"
#include "framework/config/permanent_hotel_config.h"
#include "framework/config/rows.h"
#include "tables/writers.h"

namespace {

// Looks that have a price. The layout needs one picture more for each thing, since its first
// belongs to the look without a price.
constexpr int LookCount = 3;

struct ZoneRow {
    std::string ZoneName;
    int KeyCount = 0;
    bool IsComingSoon = false;

    DESCRIBE(ZoneRow, (), (ZoneName, KeyCount, IsComingSoon))
};
struct ThingRow {
    std::string zone, thing;
    std::string opens;  // "Island 6"
    int KeysToUnlock = 0;
    std::string look1, look2, look3;  // "Gold:150", "Ads", "DirectedInapp:offer_1"

    DESCRIBE(ThingRow, (), (zone, thing, opens, KeysToUnlock, look1, look2, look3))
};
// Derives from the game's own settings, so that columns fill their fields directly. The zone and
// the texts of the boosters are only for this tool, and Gifts leaves them out.
struct CrownGiftRow : PermanentHotelConfig::GiftSettings {
    std::string zone;
    std::vector<std::string> boosters;  // "Candies:2"

    DESCRIBE(CrownGiftRow, (PermanentHotelConfig::GiftSettings), (zone, boosters))
};
REGISTER(ZoneRow);
REGISTER(ThingRow);
REGISTER(CrownGiftRow);

template <class Row>
std::vector<Row> ReadRows(const std::string& table) {
    std::vector<Row> rows;
    for (const TableRow& row : ReadTable("grand_hotel/" + table + ".csv")) rows.push_back(ReadRow<Row>(row));
    return rows;
}

Json PicturePath(const Json& file) {
    const std::string path = file.get<std::string>();
    // Cuts off the extension: "lobby/sofa.svg" becomes "art/grand_hotel/lobby/sofa". Without a
    // dot, rfind gives npos and the path stays whole.
    return "art/grand_hotel/" + path.substr(0, path.rfind('.'));
}

// A pixel of the picture as a place on the interface, which counts from the middle and upwards.
Json Place(const Json& pixel) { return {pixel[0].get<float>() - 960, 540 - pixel[1].get<float>()}; }

Json Opening(const std::string& cell) {
    const std::vector<std::string> parts = Split(cell, ' ');
    if (parts.size() != 2) throw DataError("\"" + cell + "\" is no level; expected something like WestRoad 20");
    // "WestRoad 20" gives the location WestRoad and the level 20.
    return {{"_locationName", parts[0]}, {"_levelInHardness", std::atoi(parts[1].c_str())}};
}

Json Look(const std::string& price, int number, const Json& picture) {
    const std::vector<std::string> parts = Split(price, ':');
    // The number of the look is also its crowns, so the third look brings 3. "Gold:150" gets a
    // Price of 150, "DirectedInapp:offer_1" an InappId, and "Ads" neither.
    Json look{{"Resource", parts[0]}, {"Crowns", number}, {"Icon", PicturePath(picture)}, {"PartSprites", {PicturePath(picture)}}};
    if (parts.size() > 1 && parts[0] == "DirectedInapp") look["InappId"] = parts[1];
    else if (parts.size() > 1) look["Price"] = std::atoi(parts[1].c_str());
    return look;
}

Json Life(const Json& life, const Json& box) {
    // Where the pivot lies within the box, as a share of its size: with a box from 100 on that is
    // 200 wide, a pivot at 150 gives 0.25. The vertical share is turned round below, as pixels
    // count downwards and the interface upwards.
    const auto share = [&](std::size_t axis) { return (life["pivot"][axis].get<float>() - box[axis].get<float>()) / box[axis + 2].get<float>(); };
    Json json{{"Pivot", {share(0), 1 - share(1)}}, {"Seconds", life["seconds"]}};
    for (const auto& [name, field] : {std::pair{"turns", "Turns"}, {"rises", "Rises"}, {"widens", "Widens"}, {"chosen", "OnlyChosen"}})
        if (life.contains(name)) json[field] = life[name];
    return json;
}

Json Decoration(const ThingRow& row, int id, const Json& place, const Json& lives) {
    // The box is left, top, width and height in pixels. Its middle becomes the position: 860, 440,
    // 200, 100 has its middle at pixel 960, 490, which Place turns into 0, 50.
    const Json &box = place["box"], &pictures = place["looks"];
    const float width = box[2], height = box[3];
    Json json{{"Id", id}, {"LevelOpen", Opening(row.opens)}, {"KeysToUnlock", row.KeysToUnlock}};
    json["ItemSettings"] = {{{"PositionOfItem", Place({box[0].get<float>() + width / 2, box[1].get<float>() + height / 2})},
                             {"SizeOfItem", {width, height}},
                             {"SortingOrder", place["sort"]}}};
    // Only some things have an entry here, found by zone and thing, as in "zone/thing".
    if (const std::string name = row.zone + "/" + row.thing; lives.contains(name)) json["ItemSettings"][0]["Life"] = Life(lives[name], box);
    json["BubbleIcon"] = PicturePath(pictures[1]);
    json["PurchaseButtonSide"] = place["buy"] == "below" ? "Bottom" : "Top";
    json["PositionOfBubble"] = Place(place["bubble"]);
    json["PositionOfChoosePanel"] = Place(place["choose"]);
    // The look without a price comes first, so that a look's number is its index among the sets
    // and the pictures alike. The prices start at 0, so prices[0] goes with pictures[1].
    json["DecorationSets"] = {{{"Icon", PicturePath(pictures[0])}, {"PartSprites", {PicturePath(pictures[0])}}}};
    const std::string* const prices[LookCount]{&row.look1, &row.look2, &row.look3};
    for (int look = 1; look <= LookCount; look++) json["DecorationSets"].push_back(Look(*prices[look - 1], look, pictures[static_cast<std::size_t>(look)]));
    return json;
}

Json Gifts(const std::string& zone, const std::vector<CrownGiftRow>& rows) {
    Json gifts = Json::array();
    // A copy, because its Boosters are filled in here while the rows are gone through again for
    // each zone.
    for (CrownGiftRow row : rows) {
        if (row.zone != zone) continue;
        for (const std::string& cell : row.boosters) {
            const Amount gift = ReadAmount(cell);
            row.Boosters.push_back(FromJson<BoosterGiftSettings>({{"Type", gift.what}, {"Amount", gift.count}}, "data/grand_hotel/gifts.csv"));
        }
        // The cast to the base picks the description of GiftSettings, so zone and boosters stay
        // out of the file.
        gifts.push_back(WhatDiffers(static_cast<PermanentHotelConfig::GiftSettings&>(row)));
    }
    return gifts;
}

// What the other hotels know of a zone.
Json Summary(const Json& zone) {
    // Copies from the finished zone and not from the tables, so both configs agree. DecorationData
    // has to be complete by then.
    Json summary{{"zoneId", zone["Id"]}, {"zoneKeysPrice", zone["KeyCount"]}, {"isComingSoon", zone["IsComingSoon"]}, {"decorations", Json::array()}};
    for (const Json& decoration : zone["DecorationData"])
        summary["decorations"].push_back(
            {{"decorationId", decoration["Id"]}, {"decorationKeysPrice", decoration["KeysToUnlock"]}, {"levelOpen", decoration["LevelOpen"]}});
    return summary;
}

}  // namespace

// An entry's place in its table is its number in the profile.
void WriteGrandHotel(WrittenFiles& files) {
    // Without a table of zones there is no such hotel to write, and files stays as it is.
    if (!Resources::ReadText("grand_hotel/zones.csv")) return;
    const Json layout = ParseJson(ReadData("art/grand_hotel/layout.json"), "data/art/grand_hotel/layout.json");
    const auto things = ReadRows<ThingRow>("things");
    const auto gifts = ReadRows<CrownGiftRow>("gifts");
    Json zones = Json::array(), summaries = Json::array();
    for (const ZoneRow& row : ReadRows<ZoneRow>("zones")) {
        const Json& place = layout["zones"].at(row.ZoneName);
        // The size before this zone is added is its number, so the first gets 0. A row put in
        // between would renumber the later ones, which profiles know by number; new rows belong at
        // the end.
        Json zone{{"ZoneName", row.ZoneName}, {"Id", zones.size()}, {"KeyCount", row.KeyCount}, {"IsComingSoon", row.IsComingSoon}};
        zone["BubbleIcon"] = PicturePath(place["icon"]);
        zone["Background"] = PicturePath(place["background"]["file"]);
        zone["PositionOfBubble"] = Place(place["bubble"]);
        // Things are numbered from 0 anew in each zone, by their order in the table.
        zone["DecorationData"] = Json::array();
        for (const ThingRow& thing : things)
            if (thing.zone == row.ZoneName)
                zone["DecorationData"].push_back(
                    Decoration(thing, static_cast<int>(zone["DecorationData"].size()), place["things"].at(thing.thing), layout["life"]));
        const std::string path = "grand_hotel/" + row.ZoneName;
        files[path + ".json"] = Pretty({{"Zone", zone}, {"Gifts", Gifts(row.ZoneName, gifts)}});
        zones.push_back(path);
        summaries.push_back(Summary(zone));
    }
    files["configs/PermanentHotelConfig.json"] = Pretty({{"_allZones", zones}, {"HotelVisualUpgradeLevels", layout["stages"]["looks"]}});
    files["configs/PermanentHotelConfigLite.json"] =
        Pretty({{"_info", "Не трогать ничего в этом конфиге!"}, {"_info2", "Вся информация подставляется автоматически"}, {"zonesData", summaries}});
}
