/*
 * Turns a count of crowns into a filled share of the bar by interpolating between neighbouring
 * gifts, which InitProgressParts must get in rising order of crowns.
 */
#include "meta/permanent_hotel/progress_bar_calculator.h"

#include <algorithm>
#include <cmath>

void ProgressBarCalculator::InitProgressParts(const std::vector<PermanentHotelConfig::GiftSettings>& gifts) {
    _progressPartInfos.clear();
    float crowns = 0, percent = 0;
    for (const PermanentHotelConfig::GiftSettings& gift : gifts) {
        const auto nextCrowns = static_cast<float>(gift.CrownCount), nextPercent = static_cast<float>(gift.positionOnBarPercent);
        _progressPartInfos.push_back({crowns, percent, nextCrowns, nextPercent});
        crowns = nextCrowns;
        percent = nextPercent;
    }
}

// With gifts at 10 crowns (20 percent) and 30 crowns (60 percent), 20 crowns are halfway through
// the second part: 40 percent, so 0.4. Beyond the last gift, or without gifts, it is 1.
float ProgressBarCalculator::CalculateProgress(int currentCrownsAmount) const {
    const auto crowns = static_cast<float>(currentCrownsAmount);
    const auto part = std::ranges::find_if(_progressPartInfos, [&](const ProgressPartInfo& one) { return one.rightSideCrownsAmount >= crowns; });
    if (part == _progressPartInfos.end()) return 1;
    const float length = part->rightSideCrownsAmount - part->leftSideCrownsAmount;
    const float share = length > 0 ? (crowns - part->leftSideCrownsAmount) / length : 1;
    return std::lerp(part->leftSidePercent, part->rightSidePercent, share) / 100;
}
