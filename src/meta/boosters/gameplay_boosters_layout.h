#pragma once

#include <vector>

#include "engine/core/component.h"
#include "shared/booster_type.h"

class Animator;
class BoosterCounter;
class Button;
class Image;
struct BoosterAmountChangedEvent;
struct GameStartEvent;

// Uses a booster at once, or offers some to whoever has none.
class BoosterGameplayButton : public Component {
public:
    BoosterType boosterType = BoosterType::None;

    void SetupButton();
    void ButtonClicked();

protected:
    void Wake() override;

private:
    void UseCertainBooster();
    void OnBoosterCountChange(const BoosterAmountChangedEvent& event);
    void ShowCount();

    Ref<Button> button;
    Ref<Image> boosterImage;
    Ref<BoosterCounter> boosterCounter;
    Ref<Animator> animator;
    double _restsUntil = 0;  // in real time: a second tap right after the first is none

    DESCRIBE(BoosterGameplayButton, (Component), (boosterType, button, boosterImage, boosterCounter, animator, ButtonClicked))
};

// The boosters of a running level: those that the hotel or the live event allows.
class GameplayBoostersLayout : public Component {
public:
    std::vector<BoosterType> availableBoosters{BoosterType::Wand, BoosterType::Candies, BoosterType::CallBus, BoosterType::Castling};

protected:
    void Wake() override;

private:
    void SetupBoosters(const GameStartEvent& event);

    Ref<BoosterGameplayButton> inGameBoosterButtonSample;
    std::vector<Ref<BoosterGameplayButton>> _boostButtons;

    DESCRIBE(GameplayBoostersLayout, (Component), (availableBoosters, inGameBoosterButtonSample))
};
