#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class GoalImageSwitcher;
class Image;
class Picture;

// After a level that was given up: how far each goal was, and what helps.
class RestartLevelWindow : public BaseWindow {
public:
    void RestartLevel();
    void OpenUpgrades();

protected:
    void Wake() override;
    void Enabled() override;

private:
    void ShowGoals();

    std::vector<Ref<GoalImageSwitcher>> _goalsScore;       // one for each kind of main goal
    std::vector<Ref<GoalImageSwitcher>> _additionalGoals;  // expired requests, dropped items, failed special requests
    Ref<Image> heartImage;
    Ref<Picture> heartSprite, eventHeartSprite;
    Ref<Button> improveButton, retryButton;

    DESCRIBE(RestartLevelWindow, (BaseWindow), (_goalsScore, _additionalGoals, heartImage, heartSprite, eventHeartSprite, improveButton, retryButton,
                                                RestartLevel, OpenUpgrades))
};
