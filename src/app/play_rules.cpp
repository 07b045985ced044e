/*
 * Decides what a simulated player taps next, from one glance at the level, his skill and a random
 * number. ChooseTap looks for an emergency that deserves a booster, then goes through the kinds of
 * chances in a fixed order, and at last may spoil the choice by a mistake. Work for Pellarin comes
 * from Plan, which plays his queued tasks through on copies of hands and stocks and picks the next
 * errand from the outcome. Answers are indexes into the chances of that very sight, and nothing is
 * remembered between calls.
 */
#include "app/play_rules.h"

#include <algorithm>

namespace {

using Kind = Chance::Kind;

// In the order of the fields: "good" thinks 0.5 seconds, taps for 0.5, errs in 12 of 100 taps and
// queues up to 2 tasks.
constexpr PlayerSkill Skills[]{
    {"perfect", 0, 0.25, 0, 4},
    {"good", 0.5, 0.5, 0.12, 2},
    {"slow", 0.7, 0.7, 0.06, 2},
};

// Who waits at least so long lets Pellarin take a second thing along.
constexpr float Comfortable = 8;  // seconds

// Patience is kept apart from the chance because a dirty room gets its urgency from the waiting
// newcomer.
struct Need {
    int chance;
    float patience;
};

// Looks ahead to the moment at which Pellarin has done all that he was sent to.
class Plan {
public:
    // The tasks must be played through before anything is searched, as the searches below go by
    // the hands and stocks that are left afterwards.
    explicit Plan(const LevelSight& sight) : sight(sight), hands(sight.hands), stock(sight.chances.size()) {
        for (std::size_t i = 0; i < stock.size(); i++) stock[i] = sight.chances[i].stock;
        for (const int task : sight.tasks) Do(task);
        FindNeeds();
    }

    // With something to deliver and something to fetch, a guest with 12 seconds left waits while
    // the second thing is fetched; one with 5 is served first. Dropping is the last resort, when
    // full hands help no open need.
    std::optional<int> Next() const {
        const std::optional<int> delivery = FindDelivery(), supply = FindSupply();
        if (delivery && (!supply || Patience(*delivery) < Comfortable)) return delivery;
        if (supply) return supply;
        return HasFullHands() && !needs.empty() ? FindDrop() : std::nullopt;
    }

private:
    bool HasFullHands() const { return hands.size() >= LevelSight::HandCount; }
    // Only for chances that are in needs, since the result of the search is used unchecked.
    // FindDelivery returns no others.
    float Patience(int chance) const {
        return std::find_if(needs.begin(), needs.end(), [=](const Need& need) { return need.chance == chance; })->patience;
    }

    // Carrying tea, with tasks to take coffee and then to serve the tea, he ends up with coffee
    // alone. A task whose item he doesn't hold leaves the hands as they are.
    void Do(int task) {
        const Chance& chance = sight.chances[static_cast<std::size_t>(task)];
        const auto held = std::find(hands.begin(), hands.end(), chance.item);
        if (chance.kind == Kind::Stock) {
            if (!HasFullHands()) hands.push_back(chance.item);
            stock[static_cast<std::size_t>(task)]--;
        } else if (held != hands.end()) {
            hands.erase(held);
            if (!chance.made.empty()) hands.push_back(chance.made);
        }
    }

    // A dirty room is as urgent as the guest who could move in.
    void FindNeeds() {
        // Counts when no newcomer is held up by the lack of a room. If one with 9 seconds is, the
        // dirt gets 9 and comes before a wish with 15.
        float newcomer = 60;
        for (const Chance& chance : sight.chances)
            if (chance.kind == Kind::CheckIn && !sight.hasFreeRoom) newcomer = std::min(newcomer, chance.patience);
        for (int i = 0; i < static_cast<int>(sight.chances.size()); i++) {
            const Chance& chance = sight.chances[static_cast<std::size_t>(i)];
            if (std::find(sight.tasks.begin(), sight.tasks.end(), i) != sight.tasks.end()) continue;
            if (chance.kind == Kind::Wish) needs.push_back({i, chance.patience});
            else if (chance.kind == Kind::Dirt) needs.push_back({i, newcomer});
        }
        // Stable, so equally urgent needs stay in the order of the sight.
        std::stable_sort(needs.begin(), needs.end(), [](const Need& a, const Need& b) { return a.patience < b.patience; });
    }

    std::optional<int> FindDelivery() const {
        for (const Need& need : needs) {
            const std::string& item = sight.chances[static_cast<std::size_t>(need.chance)].item;
            if (item.empty() || std::find(hands.begin(), hands.end(), item) != hands.end()) return need.chance;
        }
        return std::nullopt;
    }

    // For the most urgent need that nothing in his hands is meant for.
    std::optional<int> FindSupply() const {
        if (HasFullHands()) return std::nullopt;
        // Each thing in hand covers one need only. With one tea in hand and two guests who want
        // tea, the first uses it up and the second sends him for another. A need without stock is
        // passed over for the next one.
        std::vector<std::string> unspoken = hands;
        for (const Need& need : needs) {
            const std::string& item = sight.chances[static_cast<std::size_t>(need.chance)].item;
            if (const auto held = std::find(unspoken.begin(), unspoken.end(), item); held != unspoken.end()) {
                unspoken.erase(held);
                continue;
            }
            for (std::size_t i = 0; i < stock.size(); i++)
                if (sight.chances[i].kind == Kind::Stock && sight.chances[i].item == item && stock[i] > 0) return static_cast<int>(i);
        }
        return std::nullopt;
    }

    std::optional<int> FindDrop() const {
        // What he carries may still be of use to a queued task, so nothing is thrown away before
        // all are done.
        if (!sight.tasks.empty()) return std::nullopt;
        const auto drop = std::find_if(sight.chances.begin(), sight.chances.end(), [](const Chance& chance) { return chance.kind == Kind::Drop; });
        return drop == sight.chances.end() ? std::nullopt : std::optional(static_cast<int>(drop - sight.chances.begin()));
    }

    const LevelSight& sight;
    std::vector<std::string> hands;
    std::vector<int> stock;   // by chance
    std::vector<Need> needs;  // that nobody is on his way to, the most urgent first
};

// Whoever has a booster keeps it until several guests are about to lose their patience.
std::optional<int> FindBooster(const LevelSight& sight) {
    constexpr float Hurry = 4;  // seconds
    constexpr int Many = 3;
    const auto waits = [](const Chance& chance) { return chance.kind == Kind::Wish || chance.kind == Kind::CheckIn || chance.kind == Kind::CheckOut; };
    if (std::ranges::count_if(sight.chances, [&](const Chance& chance) { return waits(chance) && chance.patience < Hurry; }) < Many) return std::nullopt;
    const auto booster = std::ranges::find(sight.chances, Kind::Booster, &Chance::kind);
    return booster == sight.chances.end() ? std::nullopt : std::optional(static_cast<int>(booster - sight.chances.begin()));
}

// The least patient of that kind; among equals the one listed first.
std::optional<int> FindFirst(const LevelSight& sight, Kind kind) {
    std::optional<int> first;
    for (int i = 0; i < static_cast<int>(sight.chances.size()); i++) {
        const Chance& chance = sight.chances[static_cast<std::size_t>(i)];
        if (chance.kind == kind && (!first || chance.patience < sight.chances[static_cast<std::size_t>(*first)].patience)) first = i;
    }
    return first;
}

}  // namespace

const PlayerSkill* PlayerSkill::Find(std::string_view name) {
    const auto found = std::find_if(std::begin(Skills), std::end(Skills), [=](const PlayerSkill& skill) { return skill.name == name; });
    return found == std::end(Skills) ? nullptr : found;
}

std::optional<int> ChooseWork(const LevelSight& sight) { return Plan(sight).Next(); }

// A booster goes out at once and is never spoiled by a mistake.
std::optional<int> ChooseTap(const LevelSight& sight, const PlayerSkill& skill, double luck) {
    if (const std::optional<int> booster = FindBooster(sight)) return booster;
    const bool mayPlan = static_cast<int>(sight.tasks.size()) < skill.plansAhead;
    const std::optional<int> work = mayPlan ? ChooseWork(sight) : std::nullopt;

    // Whoever stands idle goes first: the guest whose room is asked for, Pellarin, then the line.
    std::optional<int> tap = FindFirst(sight, Kind::PickRoom);
    // An idle Pellarin gets his work before the line is served; a busy one gets it only when
    // nothing else is left to tap.
    if (!tap && sight.tasks.empty()) tap = work;
    if (!tap && sight.hasFreeRoom) tap = FindFirst(sight, Kind::CheckIn);
    if (!tap) tap = FindFirst(sight, Kind::CheckOut);
    if (!tap) tap = FindFirst(sight, Kind::Machine);
    if (!tap) tap = work;
    // Luck below the share of mistakes is stretched over all chances: 0.03 of 0.12 among 20
    // chances gives index 5. That may by accident be the right one. A share of 0 never gets here,
    // so nothing is divided by it.
    if (tap && luck < skill.mistakes) return static_cast<int>(luck / skill.mistakes * static_cast<double>(sight.chances.size()));
    return tap;
}
