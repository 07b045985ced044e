#pragma once

#include <span>
#include <string>
#include <vector>

#include "framework/config/config.h"
#include "profile/at_level_data.h"
#include "shared/booster_type.h"
#include "shared/bubble_state.h"
#include "shared/level_goal_type.h"
#include "splittests/storyline_group.h"

// The records of the level catalogue. Lists and records that a file leaves out are empty, never absent.

struct BoosterGiftSettings {
    BoosterType Type = BoosterType::None;
    int Amount = 0;
    int Time = 0;  // seconds that the booster works by itself; 0 for none

    DESCRIBE(BoosterGiftSettings, (), (Type, Amount, Time))
};

struct SkinGiftSettings {
    std::string CharacterName, SkinName;
    bool HaveAlternativeReward = false;
    std::string AlternativeSkinName;  // for players who own the first one

    const std::string& GetRewardSkinName() const;

    DESCRIBE(SkinGiftSettings, (), (CharacterName, SkinName, HaveAlternativeReward, AlternativeSkinName))
};

// What a chapter gives on the way; live events and reward screens use the same record.
struct GiftSettings {
    int Level = 0;  // due when the level with this number in the chapter, from 1, is won
    std::vector<BoosterGiftSettings> Boosters;
    int Immortality = 0, EventImmortality = 0;  // seconds of unlimited lives
    int Coins = 0, Gems = 0;
    std::vector<SkinGiftSettings> Skins;
    bool IsFinalGift = false;
    bool Active = false;  // due and not yet collected

    DESCRIBE(GiftSettings, (), (Level, Boosters, Immortality, EventImmortality, Coins, Gems, Skins, IsFinalGift, Active))
};

struct StorylineBehaviorInfo {
    StorylineGroup storylineGroup = StorylineGroup::A_no_story;
    std::string behaviorName;

    DESCRIBE(StorylineBehaviorInfo, (), (storylineGroup, behaviorName))
};

// What takes the place of a level's two tutorials for players who follow a story.
struct StorylineInfo {
    std::vector<StorylineBehaviorInfo> TutorBehaviorStory, BetweenLevelTutorBehaviorStory;

    DESCRIBE(StorylineInfo, (), (TutorBehaviorStory, BetweenLevelTutorBehaviorStory))
};

struct LevelSettings {
    std::string LevelScene;     // the hotel scene that the level plays in
    std::string LevelBehavior;  // names the level's file
    std::string TutorBehavior;  // names the file of its tutorial part; empty if it has none
    std::string BetweenLevelTutorBehavior;
    ::StorylineInfo StorylineInfo;
    LevelPossibleMainGoal MainGoalType = LevelPossibleMainGoal::GetGold;
    int GoalTargetValue = 0;
    int LevelTimeLimit = 0;
    bool ExpireRequestGoal = false;  // no request may run out of time
    bool ItemDropGoal = false;       // no item may be dropped
    bool FailedRequestGoal = false;  // no special request may fail
    bool HardLevel = false;
    bool CanDoubleReward = true;
    bool CanBuyAdditionalGuests = true;

    DESCRIBE(LevelSettings, (), (LevelScene, LevelBehavior, TutorBehavior, BetweenLevelTutorBehavior, StorylineInfo, MainGoalType, GoalTargetValue,
                                 LevelTimeLimit, ExpireRequestGoal, ItemDropGoal, FailedRequestGoal, HardLevel, CanDoubleReward, CanBuyAdditionalGuests))
};

struct ChapterSettings {
    std::string Name;
    std::vector<LevelSettings> Levels;  // in play order
    std::vector<GiftSettings> Gifts;

    DESCRIBE(ChapterSettings, (), (Name, Levels, Gifts))
};

// The levels of all chapters, or of the first ones.
int LevelCount(std::span<const ChapterSettings> chapters);
int LevelCount(std::span<const ChapterSettings> chapters, int first);

struct DifficultyChapters {
    LevelDifficulty Difficulty = LevelDifficulty::Starting;  // the block's place in its list, once more
    std::vector<ChapterSettings> Chapters;
    int LevelsLeftOut = 0;  // by a shorter variant of the catalogue: what opens with one of them opens at the end

    DESCRIBE(DifficultyChapters, (), (Difficulty, Chapters, LevelsLeftOut))
};

// The offer to have a dirty room cleaned at once, for gems.
struct InstantCleaningSettings {
    bool IsEnabled = false;
    int GemPricePerClean = 0;
    int MaxCleaningsPerLevel = 1;
    float CooldownBetweenCleans = 20;  // seconds of game time
    std::vector<BubbleState> ShowBubbleSettings;
    int MinimumCountOfDirtyRoom = 0;
    int MinimumCountOfGuestsWaitForCheckIn = 0;
    int MinimumCountOfNotCheckIneRequests = 0;

    DESCRIBE(InstantCleaningSettings, (), (IsEnabled, GemPricePerClean, MaxCleaningsPerLevel, CooldownBetweenCleans, ShowBubbleSettings,
                                           MinimumCountOfDirtyRoom, MinimumCountOfGuestsWaitForCheckIn, MinimumCountOfNotCheckIneRequests))
};

// A hotel.
struct LocationSettings {
    HotelName Name = HotelName::WestRoad;
    int GoldIncome = 0;  // of one full period
    int GoldIncomeTimeMinutes = 0;
    bool IsComingSoon = false;      // announced, not playable
    std::string LocationMainScene;  // loaded when the hotel has no current level
    AtLevelData LocationUnlockProgress;
    float LocationSoftMultiplier = 1;  // of the shop's gold
    int AdditionalCoinsPerGoal = 20;   // for each active goal of not failing, at a win
    // Percent that a request's gold loses, by the patience stage at which it was served.
    int PerfectTimePercentBaseGold = 0, NormalTimePercentBaseGold = 10, BadTimePercentBaseGold = 20;
    int LikeGoldMultiply = 1, StarGoldMultiply = 4, ColorRoomMultiply = 4;  // gold for each, at a win
    int EventGoldMultiply = 1;
    std::vector<BoosterType> PreboostersSet, LevelBoosters;  // offered before a level, and usable in it
    BoosterType RewardBooster = BoosterType::None;
    int RewardBoosterUnlockLevel = 0;
    InstantCleaningSettings InstantCleaning;
    std::vector<DifficultyChapters> Difficulties;  // by the number of the difficulty; a hotel may have fewer

    DESCRIBE(LocationSettings, (), (Name, GoldIncome, GoldIncomeTimeMinutes, IsComingSoon, LocationMainScene, LocationUnlockProgress, LocationSoftMultiplier,
                                    AdditionalCoinsPerGoal, PerfectTimePercentBaseGold, NormalTimePercentBaseGold, BadTimePercentBaseGold, LikeGoldMultiply,
                                    StarGoldMultiply, ColorRoomMultiply, EventGoldMultiply, PreboostersSet, LevelBoosters, RewardBooster,
                                    RewardBoosterUnlockLevel, InstantCleaning, Difficulties))
};

// The level catalogue.
struct LevelConfig : Config {
    std::string Version = "Main";             // reports say by it which catalogue was played
    std::vector<LocationSettings> Locations;  // a hotel's place in this list is its location index

    DESCRIBE(LevelConfig, (Config), (Version, Locations))
};
