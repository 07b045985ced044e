#pragma once

#include <map>
#include <vector>

#include "framework/config/reward_configs.h"
#include "framework/windows/base_window.h"
#include "shared/resource_type.h"

class Button;
class CanvasGroup;
class Image;
class Picture;
class Text;

// One day and its gift.
class DailyLoginItem : public Component {
public:
    enum class State { Claimed, Today, Coming };

    void Init(Picture* picture, const std::string& reward, State state);
    void Open();

private:
    Ref<Image> _itemIcon;
    Ref<Text> _rewardLabel;
    Ref<SceneObject> _closedTab, _fadeTab, _claimedTab, _todayCard;
    Ref<SceneObject> _rewardEffects;

    DESCRIBE(DailyLoginItem, (Component), (_itemIcon, _rewardLabel, _closedTab, _fadeTab, _claimedTab, _todayCard, _rewardEffects))
};

// A gift for each day on which the player comes, and a better one for whoever comes day after day.
class DailyLoginWindow : public BaseWindow {
public:
    void ClaimCurrentReward();  // once
    void ReceiveDailyReward();

protected:
    void Start() override;

private:
    Picture* PictureOf(const DailyLoginConfig::DailyLoginInfo& gift) const;

    Ref<CanvasGroup> _canvasMainPanelGroup;
    Ref<Button> _claimButton;
    std::vector<Ref<DailyLoginItem>> _dailyItems;  // from the first day on
    std::map<ResourceType, Ref<Picture>> _resourcesIcons;
    Ref<Picture> _coinAndGemsIcon, _boosterAndResourcesIcon;  // of mixed gifts

    bool isStartClaiming = false;

    DESCRIBE(DailyLoginWindow, (BaseWindow), (_canvasMainPanelGroup, _claimButton, _dailyItems, _resourcesIcons, _coinAndGemsIcon, _boosterAndResourcesIcon))
};
