/*
 * Turns a gift's settings into text with icon codes. GiftContentText joins the parts in a fixed
 * order: coins, gems, endless lives, boosters, skins; the other functions format single parts for
 * it.
 */
#include "ui/gift_text.h"

#include "framework/layout/text_icons.h"
#include "framework/levels/level_config.h"
#include "profile/game_events_node.h"
#include "shared/resource_reward_info.h"
#include "ui/countdown_text.h"

std::string GiftDurationText(int seconds) { return TextIcons::GetClockCode() + " " + DurationText(TimeSpan::FromSeconds(seconds)); }

// A time above zero wins over the amount, which is then not shown.
std::string GiftAmountText(const BoosterGiftSettings& booster) { return booster.Time > 0 ? GiftDurationText(booster.Time) : std::to_string(booster.Amount); }

ResourceRewardInfo GiftCoins(const GiftSettings& gift) {
    if (!GameEventsNode::IsInsideEvent()) return {ResourceType::Gold, gift.Coins};
    // With a coefficient of 3, 50 coins become 150 event gold.
    return {ResourceType::EventGold, gift.Coins * GameEventsNode::GetGoldCoefficientForReward()};
}

std::string GiftContentText(const GiftSettings& gift) {
    std::string line;
    // The space goes before each part but the first, so an empty gift gives an empty line.
    const auto add = [&line](const std::string& icon, const std::string& amount) { line += (line.empty() ? "" : " ") + icon + " " + amount; };
    if (const ResourceRewardInfo coins = GiftCoins(gift); coins.Value > 0) add(TextIcons::GetIconCode(coins.Type), std::to_string(coins.Value));
    if (gift.Gems > 0) add(TextIcons::GetIconCode(ResourceType::Gems), std::to_string(gift.Gems));
    if (gift.Immortality > 0) add(TextIcons::GetInfLiveCode(), GiftDurationText(gift.Immortality));
    for (const BoosterGiftSettings& booster : gift.Boosters) add(TextIcons::GetIconCode(booster.Type), GiftAmountText(booster));
    // The closing tag takes the place of the amount, since a skin has none.
    for (const SkinGiftSettings& skin : gift.Skins) add("<size=90>" + TextIcons::GetSkinCode(skin.CharacterName, skin.GetRewardSkinName()), "</size>");
    return line;
}
