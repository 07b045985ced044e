#include "tables/harder_levels.h"

#include <algorithm>
#include <cmath>

#include "engine/base/files.h"
#include "shared/level_difficulty.h"

namespace {

struct HarderRule {
    LevelDifficulty difficulty = LevelDifficulty::Normal;
    std::string patience;  // the longest
    float pause = 0;       // seconds between two guests while no wish is open; the other pauses follow it
    float GetGold = 1, GetLikes = 1, GetStars = 1, CheckIn = 1;  // targets, as shares of what a flawless evening gives
    std::vector<int> wins;

    DESCRIBE(HarderRule, (), (difficulty, patience, pause, GetGold, GetLikes, GetStars, CheckIn, wins))
};
REGISTER(HarderRule);

HarderRule FindRule(const std::string& difficulty) {
    for (const TableRow& line : ReadTable("levels/difficulties.csv"))
        if (const HarderRule rule = ReadRow<HarderRule>(line); EnumName(rule.difficulty) == difficulty) return rule;
    throw DataError("data/levels/difficulties.csv has no " + difficulty);
}

// What a hotel pays once it has all upgrades that its starting levels sell.
class Prices {
public:
    explicit Prices(const std::string& scene) {
        for (TableRow row : ReadTable("levels/" + scene + "/upgrades.csv")) {
            const std::string type = row.Take("upgradeType");
            if (row.Has("showUpgradeAtDifficulty")) continue;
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

float FindTarget(const LevelRow& level, const HarderRule& rule, const Prices& prices) {
    const int guests = level.guestsInSession;
    int wishes = 0, gold = guests * prices.OfGuest();
    for (const std::string& cell : level.wishes) {
        const Amount wish = ReadAmount(cell);
        wishes += wish.count;
        gold += wish.count * prices.OfWish(wish.what);
    }
    switch (level.MainGoalType) {
        case LevelPossibleMainGoal::GetGold:  return static_cast<float>(gold) * rule.GetGold;
        case LevelPossibleMainGoal::GetLikes: return static_cast<float>(2 * guests + wishes) * rule.GetLikes;
        case LevelPossibleMainGoal::GetStars: return static_cast<float>(guests) * rule.GetStars;
        case LevelPossibleMainGoal::CheckIn:  return static_cast<float>(guests) * rule.CheckIn;
        default:                              return static_cast<float>(level.GoalTargetValue);
    }
}

std::string Shorter(const std::string& one, const std::string& other) {
    constexpr std::string_view Steps[]{"Unlimited", "Calm", "Easy", "Brisk", "Hasty"};
    return std::ranges::find(Steps, one) < std::ranges::find(Steps, other) ? other : one;
}

void MakeHarder(LevelRow& level, const HarderRule& rule, const Prices& prices) {
    const float factor = rule.pause / level.cooldown_min.front();
    for (auto* pauses : {&level.cooldown_min, &level.cooldown_max})
        for (float& seconds : *pauses) seconds = std::round(seconds * factor * 10) / 10;
    level.patience = Shorter(level.patience, rule.patience);
    level.GoalTargetValue = static_cast<int>(FindTarget(level, rule, prices));
    level.wins = rule.wins;
    level.note.clear();
}

}  // namespace

std::vector<LevelRow> MakeHarderLevels(const std::string& table) {
    const std::string scene = table.substr(0, table.find('/'));
    const HarderRule rule = FindRule(table.substr(scene.size() + 1));
    const Prices prices(scene);
    std::vector<LevelRow> levels = ReadLevels(scene + "/Starting");
    for (LevelRow& level : levels) MakeHarder(level, rule, prices);
    return levels;
}
