#pragma once

#include <memory>

#include "profile/profile_node.h"

struct GameProgressStats;
struct GiftSettings;

struct ChapterRewardDataContainer {
    std::shared_ptr<GiftSettings> currentGiftSettings;  // the last one; it waits for the player while Active
    int RewardsCollected = 0;

    DESCRIBE(ChapterRewardDataContainer, (), (currentGiftSettings, RewardsCollected))
};

// The gifts that a chapter gives on the way.
class ChapterRewardsNode : public ProfileNode<ChapterRewardDataContainer, ChapterRewardsNode> {
public:
    static ChapterRewardDataContainer GetDefaultData() { return {}; }
    static void Join(ChapterRewardDataContainer& ours, const ChapterRewardDataContainer& theirs);

    // The level of this position was won.
    static void CheckReward(const GameProgressStats& level);
    static bool IsRewardTime();
    static const GiftSettings* GetRewardInfo() { return Data().currentGiftSettings.get(); }

    // Gives the waiting gift, or another chest's content.
    static void GainReward(const GiftSettings* gift = nullptr);
};
