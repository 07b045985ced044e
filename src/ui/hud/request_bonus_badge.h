#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "shared/request_bonus_type.h"

class Canvas;
class ClipPlayer;
class GoalCounterBar;
class Image;
class Text;
struct RequestBonus;
struct WindowAppearEvent;
struct WindowHideEvent;

// What a finished request brought, as a small icon with a number that pops up beside it.
class RequestBonusBadge : public Component {
public:
    bool FlyToHud = false;  // it counts for the main goal, and flies into its bar

    void Init(const RequestBonus& bonuses, RequestBonusType type);
    void SetSortingOrder(int order);
    void ShowRainbow(bool state);
    void StartAppear();

    // By its clips.
    void StartHighlight();
    void StarRotate();
    void StartPrepare();
    void StartMoving();

protected:
    void Wake() override;

private:
    void ShowNumber();
    void OnWindowAppear(const WindowAppearEvent& event);
    void OnWindowHide(const WindowHideEvent& event);

    Ref<Canvas> canvas;
    int _initSortOrder = 2;
    Ref<Image> _starImage, _bonusImage;
    Ref<Text> bonusText;
    Color _greenOutline, _redOutline;
    Ref<ClipPlayer> _animator;
    Ref<SceneObject> rainbowEffect;

    int _bonusValue = 0;
    RequestBonusType _myType = RequestBonusType::Gold;
    Ref<GoalCounterBar> barScript;

    DESCRIBE(RequestBonusBadge, (Component), (canvas, _initSortOrder, _starImage, _bonusImage, bonusText, _greenOutline, _redOutline, _animator,
                                              rainbowEffect, StartHighlight, StarRotate, StartPrepare, StartMoving))
};
