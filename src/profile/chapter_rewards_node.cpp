/*
 * Picks the gift that a won chapter level brings, keeps it waiting in the profile, and pays it out
 * to the wallet, the boosters, the immortality and the skins. CheckReward fills the slot, and
 * GainReward clears Active before it pays, so a second call finds nothing waiting. Inside an
 * event, the event node holds the slot instead.
 */
#include "profile/chapter_rewards_node.h"

#include <algorithm>

#include "engine/core/register.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"
#include "framework/session/game_session_mediator.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/immortality_node.h"
#include "profile/skins_manager.h"

REGISTER(ChapterRewardDataContainer);

void ChapterRewardsNode::Join(ChapterRewardDataContainer& ours, const ChapterRewardDataContainer& theirs) {
    // With 3 rewards collected here and 2 there, a gift that waits there isn't taken over; with 3
    // and 3 it is, unless one waits here.
    const auto waits = [](const ChapterRewardDataContainer& data) { return data.currentGiftSettings && data.currentGiftSettings->Active; };
    // Theirs is a further one than those that we took.
    if (!waits(ours) && waits(theirs) && theirs.RewardsCollected >= ours.RewardsCollected) ours.currentGiftSettings = theirs.currentGiftSettings;
    ours.RewardsCollected = std::max(ours.RewardsCollected, theirs.RewardsCollected);
}

void ChapterRewardsNode::CheckReward(const GameProgressStats& level) {
    const bool isEvent = GameEventsNode::IsInsideEvent();
    // The last chest may never have been opened, and this level may bring the next one.
    if (isEvent) GameEventsNode::GainReward();
    else GainReward();
    // The gift is copied into an object of its own, since Active and IsFinalGift are set on it and
    // GainReward later clears Active. A pointer to the chapter's entry would change the config.
    auto due = std::make_shared<GiftSettings>();
    if (const ChapterSettings* chapter = GameSessionMediator::GetChapterInfoFrom(level)) {
        for (const GiftSettings& gift : chapter->Gifts) {
            // Gift levels are one ahead of LevelInChapter: winning 4 brings the gift of level 5.
            if (gift.Level != level.LevelInChapter + 1) continue;
            *due = gift;
            due->Active = true;
            due->IsFinalGift |= &gift == &chapter->Gifts.back();
            break;
        }
    }
    (isEvent ? GameEventsNode::Data().currentEventRewardSettings : Data().currentGiftSettings) = due;
    Save();
}

bool ChapterRewardsNode::IsRewardTime() { return Data().currentGiftSettings && Data().currentGiftSettings->Active; }

void ChapterRewardsNode::GainReward(const GiftSettings* gift) {
    if (!gift) {
        if (!IsRewardTime()) return;
        Data().currentGiftSettings->Active = false;
        Data().RewardsCollected++;
    }
    // A gift passed in leaves the slot and RewardsCollected as they are.
    const GiftSettings content = gift ? *gift : *Data().currentGiftSettings;
    for (const BoosterGiftSettings& booster : content.Boosters) BoostersNode::AddBooster(booster.Type, booster.Amount, booster.Time);
    if (content.Coins > 0) BalanceNode::AddResource(content.Coins, ResourceType::Gold);
    if (content.Gems > 0) BalanceNode::AddGems(content.Gems);
    if (content.Immortality > 0) ImmortalityNode::BecomeImmortal(content.Immortality);
    if (content.EventImmortality > 0) ImmortalityNode::EventBecomeImmortal(content.EventImmortality);
    for (const SkinGiftSettings& skin : content.Skins) SkinsManager::OpenSkin(skin.CharacterName, skin.GetRewardSkinName());
    // Asked for before Save, so that the rewards needn't wait for the upload pause.
    CloudSaveController::ForceNextSaveToUpload();
    Save();
}
