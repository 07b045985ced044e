#pragma once

#include <vector>

#include "shared/booster_type.h"
#include "shared/session_type.h"

enum class RequestSpeed;
struct ChapterSettings;
struct GameProgressStats;
struct LevelSettings;

// Answers every question about the level being played, from the main game or from the running live event.
class GameSessionMediator {
public:
    static SessionType CurrentSessionType;  // written only when the player enters or leaves a live event
    static bool IsInEvent() { return CurrentSessionType == SessionType::Event; }

    // None where the position names no level.
    static const LevelSettings* GetSessionLevelSetting();
    static const LevelSettings* GetSessionLevelSettingFromProgress(const GameProgressStats& progress);
    static const ChapterSettings* GetChapterInfoFrom(const GameProgressStats& progress);

    static GameProgressStats& GetCurrentSessionProgress();    // the saved one
    static GameProgressStats GetNewCurrentSessionProgress();  // its place, with fresh counters
    static int GetAmountOfLevelBefore(const GameProgressStats& progress);  // in the hotel's difficulty, or in the live event
    static int GetCurrentSessionLevelPassed();

    static int GetLikeGoldMultiply();
    static int GetStarGoldMultiply();
    static int GetColorRoomMultiply();
    static int GetAdditionalCoinsPerGoal();
    static int GetGoldPercentBaseGold(RequestSpeed speed);  // percent that a request's gold loses
    static std::vector<BoosterType> GetSessionAvailableBoosters();

    static bool IsLevelFree();  // costs no life, like the first five of the game
    static void DropLive();     // for a level that starts
};
