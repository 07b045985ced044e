#pragma once

#include <vector>

#include "framework/config/permanent_hotel_config.h"

// Where a number of crowns stands on the bar of all gifts. Between two gifts the way is even, however far apart they are.
class ProgressBarCalculator {
public:
    void InitProgressParts(const std::vector<PermanentHotelConfig::GiftSettings>& gifts);
    float CalculateProgress(int currentCrownsAmount) const;  // 0 to 1

private:
    struct ProgressPartInfo {
        float leftSideCrownsAmount, leftSidePercent, rightSideCrownsAmount, rightSidePercent;
    };
    std::vector<ProgressPartInfo> _progressPartInfos;  // one for the way to each gift
};
