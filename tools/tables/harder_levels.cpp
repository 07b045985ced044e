/*
 * Makes the levels of a later difficulty out of a hotel's starting ones. MakeHarderLevels finds
 * the rule of the difficulty, learns the hotel's prices, reads the starting table through
 * ReadLevels and changes its rows in place. A row first gets more guests and wishes, and its goal
 * is then reckoned from these grown numbers, so the two steps can't change places. How far a level
 * lies between the first and the last decides the share of a flawless evening that its goal asks
 * for.
 */
#include "tables/harder_levels.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/files.h"
#include "shared/level_difficulty.h"

namespace {

struct HarderRule {
    LevelDifficulty difficulty = LevelDifficulty::Normal;
    std::string patience;
    std::string strictPatience;  // where one expired wish ends the evening
    int guests = 0;            // at least so many come
    std::vector<float> pause;  // the shortest seconds between two guests, while 0, 1, 2... wishes are open
    // Targets, as shares of what a flawless evening gives. Several are spread evenly from the first level to the last, and
    // between two of them the share changes little by little, as the hotel does.
    std::vector<float> GetGold, GetLikes, GetStars, CheckIn;
    std::vector<int> wins;

    DESCRIBE(HarderRule, (), (difficulty, patience, strictPatience, guests, pause, GetGold, GetLikes, GetStars, CheckIn, wins))
};
REGISTER(HarderRule);

// The difficulty is what follows the slash: "Normal" in "Hotel_01/Normal". The first row with that
// name is taken. ReadLevels ends up here when a table has no file, so a misspelt name of a table
// comes out as this DataError.
HarderRule FindRule(const std::string& table) {
    const std::string difficulty = table.substr(table.find('/') + 1);
    for (const TableRow& line : ReadTable("levels/difficulties.csv"))
        if (const HarderRule rule = ReadRow<HarderRule>(line); EnumName(rule.difficulty) == difficulty) return rule;
    throw DataError("there is no data/levels/" + table + ".csv, nor a rule in difficulties.csv that would make these levels");
}

// What a hotel pays once it has all upgrades that its starting levels sell.
class Prices {
public:
    explicit Prices(const std::string& scene) {
        for (TableRow row : ReadTable("levels/" + scene + "/upgrades.csv")) {
            const std::string type = row.Take("upgradeType");
            if (row.Has("showUpgradeAtDifficulty")) continue;
            // A later row of the same type replaces the price of an earlier one, so the last price
            // given stays. An empty cell leaves the earlier price alone.
            for (const char* column : {"goldValue", "goldCheckInPrice", "goldCheckOutPrice"})
                if (const std::string price = row.Take(column); !price.empty()) prices[{type, column}] = std::stoi(price);
        }
    }
    int OfGuest() const { return Of("GuestRoom", "goldCheckInPrice") + Of("GuestRoom", "goldCheckOutPrice"); }
    int OfWish(const std::string& kind) const { return Of(kind, "goldValue"); }

private:
    int Of(const std::string& type, const std::string& column) const {
        const auto price = prices.find({type, column});
        return price == prices.end() ? 0 : price->second;
    }

    std::map<std::pair<std::string, std::string>, int> prices;
};

// `progress` is 0 at the first level, and 1 at the last.
float FindShare(const std::vector<float>& shares, float progress) {
    // With the shares 0.5, 0.7 and 0.9 and a progress of 0.25, `place` is 0.5, halfway between the
    // first two, which gives 0.6. At progress 1 `before` is already the last entry, and std::min
    // keeps its neighbour inside the list. `shares` needs at least one entry.
    const float place = progress * static_cast<float>(shares.size() - 1);
    const auto before = static_cast<std::size_t>(place);
    return std::lerp(shares[before], shares[std::min(before + 1, shares.size() - 1)], place - std::floor(place));
}

float FindTarget(const LevelRow& level, const HarderRule& rule, const Prices& prices, float progress) {
    const auto share = [=](const std::vector<float>& shares) { return FindShare(shares, progress); };
    const int guests = level.guestsInSession;
    int wishes = 0, gold = guests * prices.OfGuest();
    for (const std::string& cell : level.wishes) {
        const Amount wish = ReadAmount(cell);
        wishes += wish.count;
        gold += wish.count * prices.OfWish(wish.what);
    }
    // Ten guests who pay 20 and five wishes at 4 make 220 gold, so a share of 0.5 asks for 110.
    // The same evening counts 2 * 10 + 5 = 25 likes. A goal of another kind keeps the number of
    // the starting level.
    switch (level.MainGoalType) {
        case LevelPossibleMainGoal::GetGold:  return static_cast<float>(gold) * share(rule.GetGold);
        case LevelPossibleMainGoal::GetLikes: return static_cast<float>(2 * guests + wishes) * share(rule.GetLikes);
        case LevelPossibleMainGoal::GetStars: return static_cast<float>(guests) * share(rule.GetStars);
        case LevelPossibleMainGoal::CheckIn:  return static_cast<float>(guests) * share(rule.CheckIn);
        default:                              return static_cast<float>(level.GoalTargetValue);
    }
}

// Small evenings grow: each guest more brings his wishes.
void AddGuests(LevelRow& level, int guests) {
    const int before = std::exchange(level.guestsInSession, std::max(level.guestsInSession, guests));
    for (std::string& cell : level.wishes) {
        const Amount wish = ReadAmount(cell);
        const std::string limit = wish.limit > 0 ? ":" + std::to_string(wish.limit) : "";
        // Multiplied before it is divided, as 12 / 10 alone would be 1: when 10 guests become 12,
        // 7 wishes become 84 / 10 = 8. The limit stays as it was and is left out where there is
        // none.
        cell = wish.what + ":" + std::to_string(wish.count * level.guestsInSession / before) + limit;
    }
}

void MakeHarder(LevelRow& level, const HarderRule& rule, const Prices& prices, float progress) {
    // `level.row` isn't touched: it still holds the cells and the place of the starting table, so
    // the director's tree and messages about faults go by those.
    AddGuests(level, rule.guests);
    level.cooldown_min = level.cooldown_max = rule.pause;
    // A shortest pause of 4 seconds gives a longest one of 4.6.
    for (float& seconds : level.cooldown_max) seconds *= 1.15f;
    level.patience = level.ExpireRequestGoal ? rule.strictPatience : rule.patience;
    level.GoalTargetValue = static_cast<int>(FindTarget(level, rule, prices, progress));
    level.wins = rule.wins;
    level.note.clear();
}

}  // namespace

std::vector<LevelRow> MakeHarderLevels(const std::string& table) {
    const std::string scene = table.substr(0, table.find('/'));
    const HarderRule rule = FindRule(table);
    const Prices prices(scene);
    std::vector<LevelRow> levels = ReadLevels(scene + "/Starting");
    const auto last = static_cast<float>(levels.size() - 1);
    // With five levels `last` is 4, and progress runs through 0, 0.25, 0.5, 0.75 and 1.
    for (std::size_t i = 0; i < levels.size(); i++) MakeHarder(levels[i], rule, prices, static_cast<float>(i) / last);
    return levels;
}
