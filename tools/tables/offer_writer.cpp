/*
 * Turns the rows of configs/offers.csv into two JSON configs of special offers, one for rows
 * without an eventName and one for rows with it. The whole table is read first, so a condition or
 * pause can refer to an offer further down. WriteOffer then works a row off: each step takes its
 * cells out, and what is left at the end has to match a field of the config's definition. Upgrades
 * are looked up in the map of written files, so theirs must be in it before WriteOffers runs.
 */
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "engine/ui/localization.h"
#include "framework/config/inapp_config.h"
#include "framework/config/special_offers_config.h"
#include "meta/offers/offer_formula.h"
#include "meta/offers/offer_show_reasons.h"
#include "tables/writers.h"

namespace {

constexpr float SecondsPerDay = 24 * 60 * 60;

// The two flags are set while the row is still complete, because KeepDistance asks them of other
// offers.
struct Offer {
    TableRow row;
    std::string id;
    bool isOfHotels = true, beginsByItself = false;
};
using Offers = std::vector<Offer>;

// Parts of a day are allowed and the result is cut to whole seconds: "0.5" gives 43200.
int Seconds(const std::string& days) {
    if (const std::optional<float> number = NumberFrom<float>(days)) return static_cast<int>(*number * SecondsPerDay);
    throw DataError("\"" + days + "\" is no number of days");
}

bool IsOffer(const std::string& id, const Offers& offers) { return std::ranges::find(offers, id, &Offer::id) != offers.end(); }

// What a hotel's table says of an upgrade: "Island:FoodGenerator".
Json FindUpgrade(const std::vector<std::string>& name, const WrittenFiles& files) {
    // A name with fewer than two parts and one without a file both end as files.end() and get the
    // same message. Further parts are ignored, so TakeContents can pass Island:FoodGenerator:2
    // with its level and still reach upgrades/Island/FoodGenerator.json.
    const auto file = name.size() < 2 ? files.end() : files.find("upgrades/" + name[0] + "/" + name[1] + ".json");
    if (file == files.end()) throw DataError("there is no upgrade \"" + Join(name, ":") + "\"; expected something like Island:FoodGenerator");
    return ParseJson(file->second, file->first);
}

// ---- when it begins and ends

// A formula with what it asks: "{0} and not {1}".
struct Condition {
    std::string formula;
    std::vector<OfferShowReasonsInfo> reasons;

    void Add(const OfferShowReasonsInfo& reason) {
        // The number is the reason's index, so it has to be read before push_back. Formula and
        // reasons must grow together, which is why KeepDistance adds its own through here too.
        formula += "{" + std::to_string(reasons.size()) + "}";
        reasons.push_back(reason);
    }
};

// The game knows an upgrade by its numbers.
std::string UpgradeNumbers(const std::string& cell, const WrittenFiles& files) {
    const std::vector<std::string> name = Split(cell, ':');
    // Has to come before name[0] is used below, since it throws for a cell with too few parts.
    const Json upgrade = FindUpgrade(name, files);
    const auto type = ParseEnum<HotelUpgradeType>(upgrade["upgradeType"].get<std::string>());
    return std::to_string(static_cast<int>(*ParseEnum<HotelName>(name[0]))) + "," + std::to_string(static_cast<int>(*type)) + "," +
           std::to_string(upgrade.value("upgradeNumberId", 0));
}

// Only who is in a group can get what is meant for it.
void CheckGroup(const std::string& test, const std::string& group) {
    const std::string file = "configs/prod/android/behaviors.json";
    const Json tests = ParseJson(ReadData(file), "data/" + file);
    const bool isThere = tests.contains(test) && tests[test]["Variants"].contains(group);
    if (!isThere) throw DataError("data/" + file + " has no test " + test + " with the group \"" + group + "\"");
}

// These types carry an offer's Id as their first parameter, so ReadReason can refuse an Id that
// isn't in the table.
bool AsksForOffer(OfferShowReasons type) {
    using enum OfferShowReasons;
    return type == OfferPurchased || type == OfferActive || type == OfferTimerEnd || type == OfferShowLevelFrequency || type == OfferShowTimeFrequency;
}

// "LevelCompletedCount >= 7"
OfferShowReasonsInfo ReadReason(const std::vector<std::string>& words, const Offers& offers, const WrittenFiles& files) {
    const auto type = ParseEnum<OfferShowReasons>(words[0]);
    if (!type) throw DataError("there is no condition \"" + words[0] + "\"");
    // A type and three parameters are the most a reason holds. "LevelCompletedCount >= 7
    // OfferActive bag" arrives here as five words, because only a joining word, a bracket or the
    // end closes a reason.
    if (words.size() > 4) throw DataError("\"" + Join(words, " ") + "\" is too long: between two conditions stands \"and\" or \"or\"");
    // Catches "LevelCompletedCount >=", whose last character is a comparison sign. Both calls of
    // back() need at least one word and no empty ones, which ReadCondition ensures.
    if (std::string_view("<=>").find(words.back().back()) != std::string_view::npos) throw DataError("\"" + Join(words, " ") + "\" lacks its number");
    // Words that weren't given become empty parameters, and ToJson leaves those out.
    const auto word = [&](std::size_t i) { return i < words.size() ? words[i] : ""; };
    OfferShowReasonsInfo reason{*type, word(1), word(2), word(3)};
    if (type == OfferShowReasons::UpgradeLevelCheck) reason.Param1 = UpgradeNumbers(word(1), files);
    if (type == OfferShowReasons::AbTestGroupEnabled) CheckGroup(word(1), word(2));
    if (AsksForOffer(*type) && !IsOffer(word(1), offers)) throw DataError(words[0] + ": there is no offer \"" + word(1) + "\"");
    // Comes after Param1 may have been replaced, so the check sees the values that go into the
    // config.
    OfferShowReasonBase::Check(reason);
    return reason;
}

// "LevelCompletedCount >= 7 and not (OfferActive bag or LoseAnyLevel)"
Condition ReadCondition(const std::string& cell, const Offers& offers, const WrittenFiles& files) {
    Condition condition;
    std::vector<std::string> reason;  // its words so far
    // needsReason is true where a reason, "not" or "(" has to follow, and false where only "and",
    // "or", ")" or the end may.
    bool needsReason = true, isInGroup = false;
    const auto require = [&](bool isInPlace, const std::string& what) {
        if (!isInPlace) throw DataError("\"" + cell + "\": \"" + what + "\" is in the wrong place");
    };
    // Closes the words gathered so far, if there are any. A reason directly after ")" fails here,
    // because needsReason is already false then.
    const auto endReason = [&] {
        if (reason.empty()) return;
        require(std::exchange(needsReason, false), reason[0]);
        condition.Add(ReadReason(std::exchange(reason, {}), offers, files));
    };
    // The added spaces make brackets words of their own on their inner side; on the outer side the
    // cell needs its own space, as in "not (".
    for (const std::string& word : Split(ReplaceAll(ReplaceAll(cell, "(", "( "), ")", " )"), ' ')) {
        const bool joins = word == "and" || word == "or", opens = word == "(", closes = word == ")", leads = opens || word == "not";
        if (!joins && !leads && !closes) {
            if (!word.empty()) reason.push_back(word);
            continue;
        }
        endReason();
        // "not" and "(" may stand only where a reason is due, the joining words and ")" only where
        // one has just ended.
        require(needsReason == leads, word);
        // "(" requires that no group was open and ")" that one was, so groups can't be nested.
        if (opens || closes) require(std::exchange(isInGroup, opens) == closes, word);
        needsReason = !closes;
        // The example above the function becomes "{0} and not ({1} or {2})".
        condition.formula += joins ? " " + word + " " : word == "not" ? "not " : word;
    }
    endReason();
    // Refuses a cell that stops after "and", "or" or "not", and also an empty one, since
    // needsReason starts as true.
    require(!needsReason, "its end");
    OfferFormula(condition.formula, condition.reasons.size());  // throws where the game wouldn't understand it
    return condition;
}

// An offer keeps its distance from those of the hotels, and from its own last time.
void KeepDistance(Condition& condition, Offer& offer, const Offers& offers) {
    const std::string pause = offer.row.Take("pause"), again = offer.row.Take("again");
    const auto wait = [&](const std::string& id, const std::string& days) {
        condition.formula += " and ";
        // A pause of "2" becomes OfferShowTimeFrequency with the other offer's Id, ">=" and
        // "172800".
        condition.Add({OfferShowReasons::OfferShowTimeFrequency, id, ">=", std::to_string(Seconds(days))});
    };
    if (!again.empty()) wait(offer.id, again);
    if (pause.empty()) return;
    // Each matching offer adds a reason of its own. An offer with an eventName can wait for those
    // of the hotels, but no pause waits for it.
    for (const Offer& other : offers)
        if (other.id != offer.id && other.isOfHotels && other.beginsByItself) wait(other.id, pause);
}

Json ToJson(const std::vector<OfferShowReasonsInfo>& reasons) {
    Json list = Json::array();
    for (const OfferShowReasonsInfo& reason : reasons) {
        Json entry{{"Type", EnumName(reason.Type)}};
        for (const auto& [name, value] : {std::pair{"Param1", &reason.Param1}, {"Param2", &reason.Param2}, {"Param3", &reason.Param3}})
            if (!value->empty()) entry[name] = *value;
        list.push_back(entry);
    }
    return list;
}

void TakeConditions(Offer& offer, const Offers& offers, const WrittenFiles& files, Json& info) {
    if (offer.beginsByItself) {
        // Has to be asked before KeepDistance takes "again" out of the row.
        const bool comesOnce = !offer.row.Has("again");
        Condition begins = ReadCondition(offer.row.Take("begins"), offers, files);
        KeepDistance(begins, offer, offers);
        info["OfferShowFormule"] = begins.formula;
        if (comesOnce) info["isShowOnce"] = true;
        info["OfferShowFormuleParams"] = ToJson(begins.reasons);
    } else if (offer.row.Has("pause") || offer.row.Has("again")) {
        // Without "begins" there is no formula that KeepDistance could extend.
        throw DataError("it never begins by itself: \"begins\" says nothing");
    }
    if (!offer.row.Has("ends")) return;
    const Condition ends = ReadCondition(offer.row.Take("ends"), offers, files);
    info["OfferHideFormule"] = ends.formula;
    info["OfferHideFormuleParams"] = ToJson(ends.reasons);
}

// ---- what it is

void TakeTexts(TableRow& row, Json& info) {
    // One cell gives two text keys: "Bag" needs both "Bag" and "BagDescription" in the texts.
    const std::string name = row.Take("name"), description = name + "Description";
    if (name.empty()) throw DataError("it needs a name");
    for (const std::string& text : {name, description})
        if (!Localization::Has(text)) throw DataError("data/texts has no " + text);
    info["LocalizeKeyName"] = name;
    info["LocalizeKeyDescription"] = description;
}

// Each cell is a list separated by ";". The arrays come into being with their first push_back, so
// an offer without boosters has no "Boosters" key at all.
void TakeContents(TableRow& row, const WrittenFiles& files, Json& info) {
    for (const std::string& cell : Split(row.Take("resources"), ';'))
        if (!cell.empty()) info["Resources"].push_back({{"Type", ReadAmount(cell).what}, {"Value", ReadAmount(cell).count}});
    for (const std::string& cell : Split(row.Take("boosters"), ';'))
        if (!cell.empty()) info["Boosters"].push_back({{"Type", ReadAmount(cell).what}, {"Amount", ReadAmount(cell).count}});
    for (const std::string& cell : Split(row.Take("upgrades"), ';')) {
        if (cell.empty()) continue;
        const std::vector<std::string> parts = Split(cell, ':');
        const Json upgrade = FindUpgrade(parts, files);
        // A missing or unreadable level becomes 0, which the next check refuses.
        const std::size_t level = parts.size() == 3 ? NumberFrom<std::size_t>(parts[2]).value_or(0) : 0;
        // The upper bound also protects the index into upgradeLevels below: with five entries,
        // levels 1 to 4 are accepted.
        if (level < 1 || level >= upgrade["upgradeLevels"].size())
            throw DataError("which level is \"" + cell + "\"? Expected something like Island:FoodGenerator:2");
        info["UpgradeRewards"].push_back({{"LocationName", parts[0]},
                                          {"UpgradeType", upgrade["upgradeType"]},
                                          {"UpgradeNumber", upgrade.value("upgradeNumberId", 0)},
                                          {"UpgradeLevel", level},
                                          {"ImageOfUpgrade", upgrade["upgradeLevels"][level]["upgradeSpriteUI"]}});
    }
}

// An empty cell means OneTime and "endless" means Endless; anything else has to be a number of
// days, so "3" gives 259200.
int TakeTime(TableRow& row) {
    const std::string days = row.Take("days");
    if (days.empty()) return SpecialOfferConfig::OneTime;
    return days == "endless" ? SpecialOfferConfig::Endless : Seconds(days);
}

// All players pay the same, whatever they have spent before.
void TakePrice(TableRow& row, Json& info) {
    const std::string product = row.Take("InappId"), discount = row.Take("Discount");
    const RealMoneyInapp* known = InappConfigManager::GetRealMoneyInappById(product);
    if (!known || known->InappType != InappType::Universal)
        throw DataError("InappId: data/configs/InappConfigManager.json has no Universal product \"" + product + "\"");
    // Each pairing of the two groups gets an entry with the same product and discount; 3 and 4
    // values would make 12 entries.
    for (const RGroup last : EnumValues<RGroup>())
        for (const MGroup paid : EnumValues<MGroup>()) {
            Json price{{"RGroup", EnumName(last)}, {"MGroup", EnumName(paid)}, {"InappId", product}};
            if (!discount.empty()) price["Discount"] = ReadCell(discount);
            info["RFMPriceVariants"].push_back(price);
        }
}

// All columns that are left carry the names of the game's fields.
void TakeFields(const TableRow& row, Json& info) {
    // Must run after all other steps, because a cell they haven't taken yet would count as a field
    // here. A misspelt column ends up here as well and stops the run.
    for (const auto& [column, cell] : row.cells) {
        const Field* field = TypeOf<SpecialOfferConfig::Definition>().FindField(column);
        if (!field) throw DataError("there is no column \"" + column + "\"");
        info[column] = ReadCell(cell, field->type());
    }
}

Json WriteOffer(Offer& offer, const Offers& offers, const WrittenFiles& files) {
    Json json{{"Id", offer.id}}, info = Json::object();
    // The event's name stands beside "OfferInfo", not inside it, and has to be taken before
    // TakeFields sees the row.
    if (!offer.isOfHotels) json["eventName"] = offer.row.Take("eventName");
    const std::string picture = offer.row.Take("OfferButtonSprite");
    if (picture.empty() || !Resources::Find(picture)) throw DataError("OfferButtonSprite: there is no picture \"data/" + picture + "\"");
    TakeConditions(offer, offers, files, info);
    TakeTexts(offer.row, info);
    info["OfferButtonSprite"] = picture;
    TakeContents(offer.row, files, info);
    info["OfferTime"] = TakeTime(offer.row);
    TakePrice(offer.row, info);
    TakeFields(offer.row, info);
    json["OfferInfo"] = info;
    // The result is dropped, as the parsing serves only as a check. Offers of the hotels pass
    // through the same type as those of events.
    FromJson<EventSpecialOfferConfig>(json, offer.id);  // names what isn't sound
    return json;
}

Offers ReadOffers() {
    Offers offers;
    for (TableRow& row : ReadTable("configs/offers.csv")) {
        const std::string id = row.Take("Id");
        // IsOffer knows only the rows above, so of two equal Ids the second is reported.
        if (id.empty() || IsOffer(id, offers)) throw DataError(row.place + ": each offer needs an Id of its own");
        // Both flags are read before the row is moved into the list.
        const bool isOfHotels = !row.Has("eventName"), beginsByItself = row.Has("begins");
        offers.push_back({std::move(row), id, isOfHotels, beginsByItself});
    }
    return offers;
}

}  // namespace

void WriteOffers(WrittenFiles& files) {
    // Without the table the map stays as it was, and neither config is added.
    if (!Resources::ReadText("configs/offers.csv")) return;
    const Offers offers = ReadOffers();
    Json ofHotels = Json::array(), ofEvents = Json::array();
    // Each offer is copied, because WriteOffer takes cells out of its row while the full list must
    // stay intact for lookups by the others.
    for (Offer offer : offers) {
        try {
            (offer.isOfHotels ? ofHotels : ofEvents).push_back(WriteOffer(offer, offers, files));
        } catch (const DataError& error) {
            // Adds the row's place, which the steps below WriteOffer don't mention in their
            // messages.
            throw DataError(offer.row.place + ": " + error.what());
        }
    }
    // Reached only when all offers went through, so a faulty row leaves both configs out of the
    // map. A kind without offers still gets its file, with an empty "_items".
    files["configs/SpecialOfferConfigManager.json"] = Pretty({{"_items", ofHotels}});
    files["configs/EventSpecialOffersConfigManager.json"] = Pretty({{"_items", ofEvents}});
}
