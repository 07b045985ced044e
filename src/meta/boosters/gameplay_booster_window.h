#pragma once

#include "engine/core/callbacks.h"
#include "framework/windows/base_window.h"
#include "shared/booster_type.h"

class Button;
class Image;
class Text;

// A pack of a booster for the running level, and then its first use.
class GameplayBoosterWindow : public BaseWindow {
public:
    void Show(BoosterType type, Action<> useAction);

private:
    void Buy();
    void Use();
    void UpdateState();

    Ref<Text> title, description, amountText, priceText;
    Ref<Image> boostersPlace;
    Ref<Button> buyButton, useButton;  // one of them shows

    BoosterType booster = BoosterType::None;
    Action<> _useAction;

    DESCRIBE(GameplayBoosterWindow, (BaseWindow), (title, description, amountText, priceText, boostersPlace, buyButton, useButton, Buy, Use))
};
