#pragma once

#include <map>

#include "engine/motion/tween.h"
#include "framework/windows/base_ui_controller.h"
#include "shared/hotel_position.h"

class Button;
class Camera;
class CameraAnimationController;
class GoalCounterBar;
class HorizontalLayoutGroup;
class ObjectPool;
class StageSpritesView;
struct EscapeButtonClicked;

// The screen of a running level: its goal, its counters, and the pools of the bubbles over the hotel. Brings the player
// from the menu into the level and back.
class GameUIController : public BaseUIController {
public:
    static GameUIController* Instance();
    static Ref<BaseUIController> Menu;        // from which the player comes, and to which he returns
    static Ref<BaseUIController> Decoration;  // where he can be instead

    Ref<GoalCounterBar> goalCounterBar;
    std::map<HotelPosition, Ref<ObjectPool>> bubbles;  // of requests, by the role that serves them
    Ref<ObjectPool> serviceBubbles, ActionBubbles;

    Camera* GetMainCamera() const;  // of the hotel

    void StartLevelAnimation() { LevelAnimFromMenuToGame(true); }  // the level begins at its end
    void LevelAnimFromMenuToGame(bool beginLevelAtEnd);
    void EndLevelAnimation();
    void BlockInterface(bool state);
    void OnPauseClicked();

protected:
    void Wake() override;
    void Start() override;
    void ApplicationPaused(bool paused) override;

private:
    void LevelAnimFromGameToMenu();
    void FindStage();
    void OnEscape(const EscapeButtonClicked& event);
    bool CanPause() const;
    void OnLevelReached();
    void BeginLevel();
    void OnMenuShown();
    void OnMenuReached();

    Ref<StageSpritesView> _stageSprites;                        // found if the scene leaves them out
    Ref<CameraAnimationController> _cameraAnimationController;
    Ref<Button> pauseButton;
    Ref<SceneObject> _interfaceBlocker;
    Ref<HorizontalLayoutGroup> _goalsLayout, _boostersLayout;
    Tween _wayOut;

    DESCRIBE(GameUIController, (BaseUIController), (goalCounterBar, bubbles, serviceBubbles, ActionBubbles, _stageSprites, _cameraAnimationController,
                                                    pauseButton, _interfaceBlocker, _goalsLayout, _boostersLayout, StartLevelAnimation, LevelAnimFromMenuToGame,
                                                    EndLevelAnimation, BlockInterface, OnPauseClicked))
};
