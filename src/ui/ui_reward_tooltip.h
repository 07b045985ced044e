#pragma once

#include "ui/tutorial/ui_tooltip_clicker.h"

struct GiftSettings;

// Says what is in a gift, below whatever else it says.
class UIRewardTooltip : public UITooltipClicker {
public:
    void SetGiftSettings(const GiftSettings& gift);  // before the text
    void SetText(const std::string& text, bool withSplit) override;
    std::string GetTooltipPath() const override { return "ui/RewardTooltip"; }

private:
    std::string _giftTextInfo;

    DESCRIBE(UIRewardTooltip, (UITooltipClicker), ())
};
