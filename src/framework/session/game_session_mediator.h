#pragma once

#include <vector>

#include "framework/shared/booster_type.h"
#include "framework/shared/session_type.h"

enum class RequestSpeed;
struct ChapterSettings;
struct GameProgressStats;
struct LevelSettings;

// Answers every question about the level being played, from the main game or from the running live event.
class GameSessionMediator {
public:
    static SessionType CurrentSessionType;  // written only when the player enters or leaves a live event

    static GameSessionMediator& Instance();

    // None where the position names no level.
    const LevelSettings* GetSessionLevelSetting() const;
    const LevelSettings* GetSessionLevelSettingFromProgress(const GameProgressStats& progress) const;
    const ChapterSettings* GetChapterInfoFrom(const GameProgressStats& progress) const;

    GameProgressStats& GetCurrentSessionProgress() const;     // the saved one
    GameProgressStats GetNewCurrentSessionProgress() const;   // its place, with fresh counters
    int GetCurrentSessionLevelPassed() const;

    int GetLikeGoldMultiply() const;
    int GetStarGoldMultiply() const;
    int GetColorRoomMultiply() const;
    int GetAdditionalCoinsPerGoal() const;
    int GetGoldPercentBaseGold(RequestSpeed speed) const;  // percent that a request's gold loses
    const std::vector<BoosterType>& GetSessionAvailableBoosters() const;

    // Takes a life for a level that starts. The first five levels of the game are free.
    void DropLive() const;
};
