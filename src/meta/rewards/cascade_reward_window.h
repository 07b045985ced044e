#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Image;
class Text;
enum class ResourceType;

// One step of the stairs.
class CascadeRewardStepUI : public Component {
public:
    void Show(ResourceType type, int amount);
    void SetState(bool isTaken, bool isNext);

private:
    Ref<Text> _amount;
    Ref<Image> _rewardImage;
    Ref<SceneObject> _completed, _next;

    DESCRIBE(CascadeRewardStepUI, (Component), (_amount, _rewardImage, _completed, _next))
};

// Stairs of rewards: each video leads one step up. Whoever has reached the top begins anew tomorrow.
class CascadeRewardWindow : public BaseWindow {
protected:
    void Start() override;
    void Update() override;

private:
    void SetCascadeInfo(int step);
    void WatchAdsCascadeReward();
    void TakeReward();
    void EndTaking(bool isLast);

    std::vector<Ref<CascadeRewardStepUI>> _cascadeRewardStepsUi;
    Ref<Image> _progressBar;
    Ref<Button> _watchButton;

    bool rewardInProcess = false;

    DESCRIBE(CascadeRewardWindow, (BaseWindow), (_cascadeRewardStepsUi, _progressBar, _watchButton))
};
