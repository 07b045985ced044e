#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Animator;
class Button;
class Image;
class Picture;
class Text;
struct GameProgressStats;
struct Game_Clear;
struct GameEventStateChangedEvent;
struct InsideEventStateChanged;
struct LocationChangeEvent;
struct ButtonShouldAnimate;
struct SceneLoadedEvent;
struct WindowHideEvent;
struct WindowShowedEvent;

// The menu's play button: which level comes next, and what a tap on it opens.
class LevelStartUIController : public Component {
public:
    void Init(bool withEventsSub);

    void StartGameSession();
    void StartEventSession();
    static void OpenLevelOrLives(bool hasLives);  // the next level's window, or the one that gives lives

    // The three events with which every level begins.
    static void BeginLevel();
    // The number that the player sees: counted from 1 through all chapters of a hotel and difficulty.
    static int LevelNumber(const GameProgressStats& progress);
    // A star for each difficulty that was played through; a first one alone isn't shown.
    static void ShowHardnessStars(SceneObject* block, const std::vector<Ref<SceneObject>>& marks, int stars);

protected:
    void Wake() override;
    void Enabled() override;

private:
    void ReadProgress();
    void ShowLevel();
    void ShowStars();
    void RefreshEvent();
    Routine AnimateUpdate();
    void Trigger(const char* name);

    void OnShouldAnimate(const ButtonShouldAnimate& event);
    void OnLocationChange(const LocationChangeEvent& event);
    void OnGameClear(const Game_Clear& event);
    void OnInsideEvent(const InsideEventStateChanged& event);
    void OnEventState(const GameEventStateChangedEvent& event);
    void OnSceneLoaded(const SceneLoadedEvent& event);
    void OnWindowShowed(const WindowShowedEvent& event);
    void OnWindowHide(const WindowHideEvent& event);

    Ref<Button> _playButton;
    Ref<Image> _buttonImage;
    Ref<Text> _buttonText, _label;
    Ref<Animator> _animator;  // "update", "idle", "stop"
    Ref<Picture> _easyLevelSprite, _hardLevelSprite;
    Color _easyLevelEdge, _hardLevelEdge;  // around its label
    Ref<SceneObject> _shineEffect, starHardnessBlock;
    std::vector<Ref<SceneObject>> hardnessCompletionsMarks;

    bool _isLevelJustCompleted = false;  // the number still has to change before the player's eyes

    DESCRIBE(LevelStartUIController, (Component), (_playButton, _buttonImage, _buttonText, _label, _animator, _easyLevelSprite, _hardLevelSprite, _easyLevelEdge,
                                                   _hardLevelEdge, _shineEffect, starHardnessBlock, hardnessCompletionsMarks, StartGameSession, StartEventSession))
};
