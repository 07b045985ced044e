#pragma once

#include "meta/rewards/gem_gift_window.h"

enum class AdState;

// A few gems for a video.
class FreeGemsWindow : public GemGiftWindow {
protected:
    void Start() override;
    void Update() override;
    void OnRewardTaken() override;

private:
    void Watch();
    static void OnVideo(Ref<FreeGemsWindow> window, AdState state);
    void TakeOrClose();

    Ref<Button> watchButton;

    DESCRIBE(FreeGemsWindow, (GemGiftWindow), (watchButton))
};
