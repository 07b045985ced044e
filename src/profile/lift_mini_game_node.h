#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/config/mini_game_config.h"
#include "profile/profile_node.h"
#include "shared/pet_type.h"
#include "shared/time_util.h"

class TimerTask;

struct MiniGameGiftsData {
    MiniGameConfig::GameRewardInfo rewardInfo;

    DESCRIBE(MiniGameGiftsData, (), (rewardInfo))
};

struct LiftMiniGameDataContainer {
    bool miniGameUnlocked = false;
    int currentTries = 0;  // left in the running game
    std::vector<MiniGameGiftsData> currentUnlockedGifts;
    bool gameInProgress = false;
    int extraTries = 0;  // how often more tries were bought
    int totalGamesPlayed = 0;
    std::string lastStartSource;
    int currentTriesUsed = 0;
    std::shared_ptr<TimerTask> tokenPartsTimer;  // while it runs, videos bring no parts
    int currentTokenParts = 0;
    bool isPetUnlockedInSession = false;  // the presents of the running game hold all paws of a pet
    std::vector<MiniGameConfig::GameRewardInfo> generatedRewardsForUser;  // the next guest brings the first
    std::vector<MiniGameConfig::GameRewardInfo> allRewardsPool;           // what the hotel's table still has for this game
    std::shared_ptr<MiniGameConfig::SpecialRewardSetup> specialRewardSetup;

    DESCRIBE(LiftMiniGameDataContainer, (),
             (miniGameUnlocked, currentTries, currentUnlockedGifts, gameInProgress, extraTries, totalGamesPlayed, lastStartSource, currentTriesUsed,
              tokenPartsTimer, currentTokenParts, isPetUnlockedInSession, generatedRewardsForUser, allRewardsPool, specialRewardSetup))
};

// The game with the lift, between two levels. A token starts it; then its presents are drawn, and each guest who reaches a
// room brings the next one. Some are paws: three in one game bring a pet. What was won is given when the game is finished.
class LiftMiniGameNode : public ProfileNode<LiftMiniGameDataContainer, LiftMiniGameNode> {
public:
    using GameRewardInfo = MiniGameConfig::GameRewardInfo;

    static constexpr int PawsPerPet = 3;
    // What the player has learned of its lesson.
    static constexpr const char *MinigameTutorStartedKey = "MiniGameTutor_Start", *MinigameTutorCompleteKey = "MiniGameTutor_End";

    static LiftMiniGameDataContainer GetDefaultData() { return {}; }
    static void Join(LiftMiniGameDataContainer& ours, const LiftMiniGameDataContainer& theirs);

    static void StartNewMiniGame();
    static void UseGameTry();  // a guest has reached his room
    static void FinishMiniGame();

    // More tries, in this order: first their presents, then they count.
    static void GenerateRewardsForGame(int rewardsAmount, bool afterAdGeneration);
    static void OnExtraUnlockGot();

    static GameRewardInfo GetFirstRewardFromPool();  // what a guest would have brought who wasn't taken where he wanted
    static int GetUnlockedPetKeysAmount();           // paws won in this game
    static PetType GetPossiblePet();                 // that paws bring: none if the player has them all

    // Three videos make a token. After that they make none for a while.
    static void AddTokenPart();
    static void StartTokenPartsTimer(TimeSpan span);
    static void OnTokenPartsTimerCompleted();
    static void CheckAfterOffline();
    static TimeUtil TokenPartsRestoreTime();
    static TimeUtil TokenTimerLeftTime();

    static void SetMiniGamesPlayed(int amount);
    static void SetGameSource(const std::string& source);  // from where the game was opened

    // The game comes into the player's life once nothing else wants to speak.
    static bool CheckMiniGameActivation();  // true when it has come now
    static bool CanActivateMiniGame();
    static bool IsProhibitedByOffers();
    static bool IsProhibitedByTutor() { return false; }
    static bool CheckMiniGameTutor();  // its lesson was broken off

    static void SwapUniqRewards();  // puts the paws that are missing into the pool

private:
    static void GenerateUniqReward();
    static void AddUnlockedReward();
    static void ObtainUnlockedRewards();
};
