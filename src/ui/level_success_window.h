#pragma once

#include "ui/base_window.h"

// What a won level has brought.
class LevelSuccessWindow : public BaseWindow {
public:
    void SetCollectedInfo(int /*gold*/, int /*likes*/, int /*stars*/, int /*keys*/, int /*colorCoincidence*/, int /*total*/) {}
    void Show(bool /*isHardLevel*/, int /*levelNumber*/, bool /*canDoubleReward*/, bool /*canShowIfPayer*/, int /*hardStars*/, bool /*giveKeys*/) {}
};
