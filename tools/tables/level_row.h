#pragma once

#include "framework/levels/level_config.h"
#include "tables/table.h"

// A row of a table of levels. Names are those of the game's records. More columns may stand there if the director's tree
// in data/levels/director.json names them.
struct LevelRow {
    std::string LevelBehavior;
    int chapter = 1;
    std::string note;       // what is new in it; not for the game
    std::vector<int> wins;  // first tries that should be won, in percent; for tools/play_levels
    LevelPossibleMainGoal MainGoalType = LevelPossibleMainGoal::GetGold;
    int GoalTargetValue = 0;
    bool HardLevel = false, ExpireRequestGoal = false, ItemDropGoal = false, FailedRequestGoal = false;

    int guestsInSession = 0, coupleGuestsInSession = 0;
    int couplesMinRangeSpawn = 1, couplesMaxRangeSpawn = 3;
    std::string patience;                                      // the end of each request's name: "Calm"
    std::string checkIn = "CheckIn";                           // the wish with which guests come to the desk
    std::vector<std::string> wishes, firstWishes, lastWishes;  // "DrinkItem:5"
    int MinCountPerGuest = 1, MaxCountPerGuest = 1;            // of `wishes`
    std::vector<std::string> followingWishes;                  // "DrinkItem:EmptyGlass:4": four of those in `wishes` are followed by another
    std::vector<float> cooldown_min, cooldown_max;  // seconds between two guests, while 0, 1, 2... wishes are open
    int specialRequests = 0;                        // how many guests have a special wish as well
    std::vector<std::string> regularGuests;         // "Bather:5"
    std::vector<float> veruvoStart;                 // where he begins, if not at the usual place
    int vipSpawnNumber = 0;                         // the number of the guest who is a VIP and comes by himself; 0: none does
    bool inspectorWillCome = false;
    int inspector_minSpawnRange = 1, inspector_maxSpawnRange = 1;

    TableRow row;  // as it stands there

    DESCRIBE(LevelRow, (), (LevelBehavior, chapter, note, wins, MainGoalType, GoalTargetValue, HardLevel, ExpireRequestGoal, ItemDropGoal, FailedRequestGoal,
                            guestsInSession, coupleGuestsInSession, couplesMinRangeSpawn, couplesMaxRangeSpawn, patience, checkIn, wishes, firstWishes,
                            lastWishes, MinCountPerGuest, MaxCountPerGuest, followingWishes, cooldown_min, cooldown_max, specialRequests, regularGuests,
                            veruvoStart, vipSpawnNumber, inspectorWillCome, inspector_minSpawnRange, inspector_maxSpawnRange))
};

// The levels of a table such as "Hotel_01/Starting", in play order.
std::vector<LevelRow> ReadLevels(const std::string& table);
