#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Animator;
class Image;
class RectTransform;
class Text;
enum class ResourceType;
struct FortuneWheelPrize;

// A sector of the wheel.
class RewardPanel : public Component {
public:
    Ref<Image> Reward;
    Ref<Text> Count;
    float MinRotation = 0, MaxRotation = 0;  // of the wheel, in degrees, while the pointer is on this sector

    DESCRIBE(RewardPanel, (Component), (Reward, Count, MinRotation, MaxRotation))
};

// The lucky wheel: a few free turns, some more for videos, and a jar of gems that each turn fills.
class FortuneWheelWindow : public BaseWindow {
protected:
    void Wake() override;
    void Enabled() override;
    void Start() override;
    void Disabled() override;
    void Destroyed() override;

private:
    void ShowSectors() const;
    void ShowSpins() const;
    void ShowJackpot(float gems);

    void SpinForFree() { Spin(true); }
    void WatchAdsFreeSpinChance();
    void Spin(bool isFree);
    void TurnTo(float angle);
    void Stop(const FortuneWheelPrize& prize);
    void OfferRating();

    std::vector<Ref<RewardPanel>> _rewardPaneles;  // in the order of the table
    Ref<SceneObject> _wheel;
    float _minRotate = 0, _maxRotate = 0;  // degrees that it turns before it stops
    Ref<Animator> _arrowAnimation;
    Ref<Text> _adSpinsState, _freeSpinsState, _eachSpinReward;
    Ref<Button> _freeRewardButton, _adRewardButton;
    Ref<RectTransform> _countJackpot, _countJackpotTen;  // strips of digits, behind a slot each
    Ref<SceneObject> _mainBoosterEffect;
    Ref<Image> _wonBooster;
    std::vector<Ref<SceneObject>> _resourcesEffects;  // one for each variant that the table may name

    bool rewardInProcess = false;
    float _shownJackpot = 0;
    double _lastTick = 0;  // when it was heard

    DESCRIBE(FortuneWheelWindow, (BaseWindow), (_rewardPaneles, _wheel, _minRotate, _maxRotate, _arrowAnimation, _adSpinsState, _freeSpinsState, _eachSpinReward,
                                                _freeRewardButton, _adRewardButton, _countJackpot, _countJackpotTen, _mainBoosterEffect, _wonBooster,
                                                _resourcesEffects))
};
