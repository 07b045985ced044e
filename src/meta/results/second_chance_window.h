#pragma once

#include <optional>
#include <vector>

#include "events/records/level_events.h"
#include "framework/windows/base_window.h"
#include "shared/level_goal_type.h"

class GoalImage;
class Image;
class Text;
struct GlobalConfig;

// What lost a level.
struct LevelLoss {
    LevelGoalType goal = LevelGoalType::GetGold;
    bool isMainGoal = true;
    int missing = 0;  // of the main goal
};

// What the level gets when it is continued.
GameContinue SecondChanceFor(const LevelLoss& loss, const GlobalConfig& config);

// How far the main goal is, and who is still to come.
struct LevelStanding {
    int score = 0, target = 0;
    int guestsServed = 0, guestsToCome = 0;
};

// Can the level be won so? Who pays for a second chance must have one.
bool CanStillBeWon(const LevelLoss& loss, const LevelStanding& level, const GameContinue& addition);

// A lost level may go on for gems, with more guests, or is given up. An inspector who was not amused can only be won
// over by an upgrade.
class SecondChanceWindow : public BaseWindow {
public:
    void BuyGemSecondChance();
    void GiveUp();
    void OnInspectorBribeClicked();

protected:
    void Wake() override;
    void Enabled() override;

private:
    static std::optional<LevelLoss> FindLoss();
    static LevelStanding Standing();
    void ShowLoss(const LevelLoss& loss);
    void ShowMainGoal(bool isWithinReach);
    void ShowFailedGoal(LevelGoalType goal);
    bool Close();

    Ref<SceneObject> gemBlock, goldBlock;
    Ref<SceneObject> mainGoalContainer, specialGoalContainer;
    std::vector<Ref<GoalImage>> mainGoalIcons;
    Ref<Image> progressBar;
    Ref<Text> title, needLabel, specialGoalLabel;
    Ref<GoalImage> specialGoalIcon;
    Ref<SceneObject> needMoreToWin;             // so many more guests
    Ref<SceneObject> specialContinueContainer;  // or the level just goes on
    Ref<SceneObject> outOfReach;                // or nobody can save it any more
    Ref<Text> guestCountLabel, guestsLabel, gemPriceLabel;
    Ref<Button> _continueButton;                // gives up
    Ref<Text> giveUpLabel;
    Ref<Button> buyForGemsButton, inspectorBribeButton;

    int secondChanceGemPrice = 0;
    GameContinue _addition;
    bool _isDecided = false;  // it closes, and neither sells nor ends anything more meanwhile

    DESCRIBE(SecondChanceWindow, (BaseWindow), (gemBlock, goldBlock, mainGoalContainer, specialGoalContainer, mainGoalIcons,
                                                progressBar, title, needLabel, specialGoalLabel, specialGoalIcon, needMoreToWin, specialContinueContainer,
                                                outOfReach, guestCountLabel, guestsLabel, gemPriceLabel, _continueButton, giveUpLabel, buyForGemsButton,
                                                inspectorBribeButton, BuyGemSecondChance, GiveUp, OnInspectorBribeClicked))
};
