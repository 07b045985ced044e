#include "ui/gift_text.h"

#include "framework/layout/text_icons.h"
#include "framework/levels/level_config.h"
#include "ui/countdown_text.h"

std::string GiftDurationText(int seconds) { return TextIcons::GetClockCode() + " " + DurationText(TimeSpan::FromSeconds(seconds)); }

std::string GiftAmountText(const BoosterGiftSettings& booster) { return booster.Time > 0 ? GiftDurationText(booster.Time) : std::to_string(booster.Amount); }

std::string GiftContentText(const GiftSettings& gift) {
    std::string line;
    const auto add = [&line](const std::string& icon, const std::string& amount) { line += (line.empty() ? "" : " ") + icon + " " + amount; };
    if (gift.Coins > 0) add(TextIcons::GetIconCode(ResourceType::Gold), std::to_string(gift.Coins));
    if (gift.Gems > 0) add(TextIcons::GetIconCode(ResourceType::Gems), std::to_string(gift.Gems));
    if (gift.Immortality > 0) add(TextIcons::GetInfLiveCode(), GiftDurationText(gift.Immortality));
    for (const BoosterGiftSettings& booster : gift.Boosters) add(TextIcons::GetIconCode(booster.Type), GiftAmountText(booster));
    for (const SkinGiftSettings& skin : gift.Skins) add("<size=90>" + TextIcons::GetSkinCode(skin.CharacterName, skin.GetRewardSkinName()), "</size>");
    return line;
}
