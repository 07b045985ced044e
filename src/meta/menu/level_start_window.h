/*
 * Declares the window that stands before a level and holds its goals, its difficulty look, its
 * boosters and the pet and passive choices. The scene's parts are listed in DESCRIBE, which makes
 * them reachable by name. The members after them aren't listed and are plain state of one window
 * while it runs. The Show methods each have one section to fill, and two handlers take in the
 * hiding of a window and a watched ad.
 */
#pragma once

#include <vector>

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"
#include "shared/booster_type.h"

// Names are enough here, since the header only holds these through Ref or takes them by reference.
class BoosterButton;
class GoalImageSwitcher;
class Image;
class PassiveSelectButton;
class PetSelectButton;
class Picture;
class Text;
struct AdForPrebooster;
struct LevelSettings;
struct LocationSettings;
struct WindowHideEvent;

// What the next level asks for, and what the player takes along into it.
class LevelStartWindow : public BaseWindow {
public:
    // How hard and easy levels look.
    struct HardEasyLevelSettings {
        Ref<Picture> HeaderSprite, ButtonSprite;
        Color TitleEdge, ButtonEdge;
        Ref<SceneObject> ActiveGO;  // shown only then; may be absent

        DESCRIBE(HardEasyLevelSettings, (), (HeaderSprite, ButtonSprite, TitleEdge, ButtonEdge, ActiveGO))
    };

    // Both are listed in DESCRIBE as well, so a rename has to be carried over there.
    void StartLevel();
    void RefreshInfo();

protected:
    void Start() override;
    void ApplicationPaused(bool paused) override;
    void ApplicationQuit() override;

private:
    static std::vector<BoosterType> EventBoosters();
    void ShowGoals(const LevelSettings& level);
    void ShowDifficulty(bool isHard);
    void ShowTitle();
    void ShowBoosters();
    void ShowRewardBooster();
    void ShowHelpers();
    void ExplainNews();
    void OnHidden(const WindowHideEvent& event);
    void OnAdWatched(const AdForPrebooster& event);

    std::vector<Ref<GoalImageSwitcher>> _levelMainGoals, _levelAdditionalGoals;
    Ref<Text> _title, _goalsTitle, _buttonText;
    Ref<Image> _header, _button;
    HardEasyLevelSettings _hardLevelSetting, _easyLevelSetting;
    Ref<BoosterButton> _rewardBoosterButton, boosterButtonSample;
    Ref<SceneObject> horizontalLayoutBoosters, _boostersTitle;
    Ref<PetSelectButton> petButton;
    Ref<PassiveSelectButton> passiveButton;
    Ref<SceneObject> starHardnessBlock;
    std::vector<Ref<SceneObject>> hardnessCompletionsMarks;

    // From here on nothing is described: these start empty, false, None or zero, and only the
    // window's own code fills them.
    std::vector<Ref<BoosterButton>> _boosterButtons;
    std::vector<BoosterType> usableBoosters;
    bool _closedByLevelStart = false;
    BoosterType _rewardBoosterType = BoosterType::None;
    int _rewardUnlockLevel = 0;

    DESCRIBE(LevelStartWindow, (BaseWindow),
             (_levelMainGoals, _levelAdditionalGoals, _title, _goalsTitle, _buttonText, _header, _button, _hardLevelSetting, _easyLevelSetting,
              _rewardBoosterButton, boosterButtonSample, horizontalLayoutBoosters, _boostersTitle, petButton, passiveButton, starHardnessBlock,
              hardnessCompletionsMarks, StartLevel, RefreshInfo))
};
