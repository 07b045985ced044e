#pragma once

#include <array>
#include <map>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"
#include "shared/level_goal_type.h"
#include "shared/resource_type.h"

class ClipPlayer;
class GoalImage;
class GoldPool;
class Image;
class Picture;
class Text;
enum class AdState;
struct UIHideByBackground;
struct WindowShowedEvent;
struct WindowsDissapearedEvent;

// One goal of a won level, and how often it was met.
class VictoryWindowGoalElement : public Component {
public:
    LevelGoalType GetGoalType() const;
    void SetAmount(int value, bool instantly);
    void SetGold(int gold);  // that the goal adds
    void IsUnlocked(bool state);
    void Reset();

private:
    Ref<Text> amountText;  // none for goals that are only kept or not
    Ref<Text> goldText;
    Ref<GoalImage> goalImage;
    Ref<SceneObject> amountSetEffect;  // may be absent

    DESCRIBE(VictoryWindowGoalElement, (Component), (amountText, goldText, goalImage, amountSetEffect))
};

// What a won level has brought, counted before the player's eyes: the guests' gold, then what each goal adds. All of it
// was paid already; only a video adds something here.
class LevelSuccessWindow : public BaseWindow {
public:
    // How hard levels look, and all others.
    struct Look {
        Ref<Picture> panel, ribbon;
        Color titleEdge;

        DESCRIBE(Look, (), (panel, ribbon, titleEdge))
    };
    // Somebody who cheers, on narrow screens and on others.
    struct Figure {
        Ref<SceneObject> figure;
        std::array<Vec2, 2> position;
        std::array<float, 2> scale{1, 1};

        DESCRIBE(Figure, (), (figure, position, scale))
    };

    void SetCollectedInfo(int gold, int likes, int stars, int keys, int colorCoincidence, int total);
    // The level's number counts from 0.
    void Show(bool isHardLevel, int levelNumber, bool canDoubleReward, bool canShowIfPayer, int hardStars, bool giveKeys);

    bool Showed() const { return _showed; }  // everything is counted
    bool IsGoalActive(LevelGoalType type) const;

protected:
    void Disabled() override;

private:
    void ShowTitle(int levelNumber);
    void ShowKeys();
    void PlaceFigures();
    void PlaceGoals();
    void SetShowed(bool showed);

    void OnShowed(const WindowShowedEvent& event);
    void OnDisappeared(const WindowsDissapearedEvent& event);
    void OnBackgroundTap(const UIHideByBackground& event);
    void OnContinueButtonClicked();
    void OnAdButtonPressed();
    void OnVideoFinished(AdState state);

    Routine CountUp();
    Routine CountDoubled();
    void SkipCounting();
    void FinishCounting();
    int CountOf(LevelGoalType type) const;
    int GoldOf(LevelGoalType type) const;
    void ShowGoal(VictoryWindowGoalElement& goal);
    void ShowHardBonus();
    void SmoothValueChange(int current, int newValue, float duration);
    void ShowTotal(int gold);
    void FlyCoins(const SceneObject& from, int count, float time);
    void PlayPile(const char* clip);

    Ref<Image> panel, titleRibbon;
    Look hardLook, defaultLook;
    Ref<Text> title, totalCoinsText, totalKeysText, hardGoldText, continueText;
    Ref<ClipPlayer> coinPile;                          // "Active" while coins arrive, else "Idle"
    std::map<ResourceType, Ref<Picture>> pilePictures;  // by what the level pays
    Ref<GoldPool> goldPool;
    Ref<SceneObject> goldPart, keysPart, leftBranch, rightBranch, hardLevelModifier, coinSource;
    Ref<SceneObject> starHardnessBlock;
    std::vector<Ref<SceneObject>> hardnessCompletionsMarks;
    std::vector<Figure> figures;
    std::vector<Ref<VictoryWindowGoalElement>> goals;
    Ref<Button> continueButton, doubleRewardButton;

    int _goldCollected = 0, _likesCollected = 0, _starsCollected = 0, _keysCollected = 0, _colorCoincidence = 0;
    int _totalEarned = 0;
    ResourceType _coin = ResourceType::Gold;  // that the level paid; the next one may pay another
    int _shownTotal = 0;
    bool _isHard = false, _isGiveKeys = false, _showed = false;
    RoutineHandle _countUp;

    DESCRIBE(LevelSuccessWindow, (BaseWindow), (panel, titleRibbon, hardLook, defaultLook, title, totalCoinsText, totalKeysText, hardGoldText, continueText, coinPile,
                                                pilePictures, goldPool, goldPart, keysPart, leftBranch, rightBranch, hardLevelModifier, coinSource,
                                                starHardnessBlock, hardnessCompletionsMarks, figures, goals, continueButton, doubleRewardButton))
};
