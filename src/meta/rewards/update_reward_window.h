#pragma once

#include "meta/rewards/gem_gift_window.h"

class Text;

// There is a newer game, without which it goes no further; or the gift for having updated.
class UpdateRewardWindow : public GemGiftWindow {
protected:
    void Start() override;
    void OnRewardTaken() override;

private:
    Ref<Text> title;
    Ref<Button> installButton;

    DESCRIBE(UpdateRewardWindow, (GemGiftWindow), (title, installButton))
};
