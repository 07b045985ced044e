#pragma once

#include <memory>

#include "profile/profile_node.h"
#include "shared/resource_reward_info.h"

class TimerTask;

struct AdsDataContainer {
    bool GdprAgreementAccepted = false;
    bool IsFromCalifornia = false;
    int FreeLivesCounter = 0;    // lives taken for a video today
    int CascadeRewardStep = 0;   // the next one
    int RewardedWatchedCounter = 0;
    std::shared_ptr<TimerTask> FreeGemsTimer;           // completed: the video for gems is ready
    std::shared_ptr<TimerTask> CascadeRewardTimer;      // likewise
    std::shared_ptr<TimerTask> LiveRewardRefreshTimer;  // the next midnight

    DESCRIBE(AdsDataContainer, (), (GdprAgreementAccepted, IsFromCalifornia, FreeLivesCounter, CascadeRewardStep, RewardedWatchedCounter,
                                    FreeGemsTimer, CascadeRewardTimer, LiveRewardRefreshTimer))
};

// The player's consent, and when which rewarded video is ready again.
class AdsNode : public ProfileNode<AdsDataContainer, AdsNode> {
public:
    static AdsDataContainer GetDefaultData() { return {}; }
    static void Join(AdsDataContainer& ours, const AdsDataContainer& theirs);
    static void Repair(AdsDataContainer& data);

    static bool IsFreeGemsReady();
    static bool IsCascadeRewardReady();

    static void GdprAgreementAccept();
    static void RewardVideoWatched();
    static void RewardLiveUsed();

    static ResourceRewardInfo CascadeReward(int step);  // what that step of the stairs brings
    static ResourceRewardInfo TakeCascadeReward();      // the next one; after the last one the stairs are closed until tomorrow

    static void StartFreeGemsCooldown(int sec);
    static void StartCascadeRewardCooldown(bool makeInstantReady);  // else until midnight
    static void StartLiveRewardRefreshTimer();
    static void EnableFreeGems();
    static void EnableCascadeReward();
    static void RefreshRewardLives();
    static void CheckAfterOffline();

    // Asks a server where the player is, and then for consent.
    static void InstantCountryCheck();
    static bool regionChecked;  // that has ended, in any way
};
