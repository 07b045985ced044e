#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Text;

// Ends with a gift of gems, as many as GlobalConfig's FreeGemsAmount. They fly to their counter, and the window follows.
class GemGiftWindow : public BaseWindow {
public:
    void ShowReward();  // in place of the first screen
    bool IsRewardShown() const;
    void TakeReward();  // once

protected:
    void Start() override;
    virtual void OnRewardTaken() {}  // the gems are in the wallet

private:
    Ref<SceneObject> startScreen, rewardScreen, gemStartPoint;
    Ref<Button> getButton;
    std::vector<Ref<Text>> amounts;

    bool rewardInProcess = false;

    DESCRIBE(GemGiftWindow, (BaseWindow), (startScreen, rewardScreen, gemStartPoint, getButton, amounts))
};
