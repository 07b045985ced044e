#pragma once

#include "engine/core/component.h"

class Animator;
class Image;
class Text;

// The piggy bank in the menu: it grows with what is in it. The gems of a level drop in before the player's eyes.
class MoneyBoxButtonUI : public Component {
protected:
    void Start() override;

private:
    void CheckForMoneyBoxUnlocked();
    void ShowGems(int gems);
    void UpdateButton();
    void OnMoneyBoxGemsCountChanged();
    Routine Collect();
    Routine Break();

    Ref<Text> _gemsCount;
    Ref<SceneObject> _indicator;  // it is full
    Ref<Image> _pigImage;
    Ref<Animator> _moneyBoxAnimator;  // "Collect", "SkinChange"
    Ref<SceneObject> _pigDestroy;

    int _prevGems = 0;  // as many as it shows

    DESCRIBE(MoneyBoxButtonUI, (Component), (_gemsCount, _indicator, _pigImage, _moneyBoxAnimator, _pigDestroy))
};
