/*
 * Puts a video in front of the inherited gift, and makes the close button collect a gift that is
 * already on show.
 */
#pragma once

#include "meta/rewards/gem_gift_window.h"


// A few gems for a video.
class FreeGemsWindow : public GemGiftWindow {
protected:
    void Start() override;
    void Update() override;
    void OnRewardTaken() override;

private:
    void Watch();
    void TakeOrClose();

    Ref<Button> watchButton;

    DESCRIBE(FreeGemsWindow, (GemGiftWindow), (watchButton))
};
