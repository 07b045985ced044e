/*
 * Joins a gift's contents to the tooltip's text at the moment SetText is called, so a gift set
 * later shows only after another SetText.
 */
#include "ui/ui_reward_tooltip.h"

#include "engine/core/register.h"
#include "ui/gift_text.h"

REGISTER(UIRewardTooltip);

void UIRewardTooltip::SetGiftSettings(const GiftSettings& gift) {
    _giftTextInfo = GiftContentText(gift);
    if (!_giftTextInfo.empty()) _giftTextInfo.insert(0, "\n\n");
}

void UIRewardTooltip::SetText(const std::string& text, bool inShortLines) { UITooltipClicker::SetText(text + _giftTextInfo, inShortLines); }
