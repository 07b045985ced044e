#pragma once

#include <map>
#include <vector>

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "meta/permanent_hotel/progress_bar_calculator.h"

class CanvasGroup;
class ClipPlayer;
class Image;
class ObjectPool;
class Text;
class UIRewardTooltip;
struct CrownAmountChangedEvent;
struct WindowHideEvent;

// The mark of a gift on a bar of crowns.
class PermanentHotelRewardIcon : public Component {
public:
    enum class Condition { Ahead, Waiting, Received };

    void Init(const PermanentHotelConfig::GiftSettings& gift, float position, Condition condition);
    float Open();  // and vanishes; says how many seconds that takes

private:
    std::map<PermanentHotelConfig::GiftType, Ref<Picture>> _pictures;
    Ref<Image> boxImage;
    Ref<ClipPlayer> _animator;
    Ref<Text> _crowns;
    Ref<SceneObject> _receivedIcon, _obtainEffect;
    Ref<UIRewardTooltip> _rewardTooltip;

    DESCRIBE(PermanentHotelRewardIcon, (Component), (_pictures, boxImage, _animator, _crowns, _receivedIcon, _obtainEffect, _rewardTooltip))
};

// The crowns of a zone, and the gifts that they bring. The large bar beside the house shows them all, the small one in a
// zone only the way to the next great gift. Whoever reaches a gift gets its chest as soon as the bar has filled, and whoever
// has left before he took it, from the small one once he chooses the zone.
class PermanentHotelRewardsUI : public Component {
public:
    void Init(const PermanentZoneConfig& zone);
    void InstantlySetup() { Setup(true); }
    void Show(bool instant) { FadeTo(1, instant); }
    void Hide(bool instant) { FadeTo(0, instant); }

    Vec2 CrownsPositions() const;  // where crowns fly to

protected:
    void Enabled() override;

private:
    using GiftSettings = PermanentHotelConfig::GiftSettings;

    // The gifts that it shows, and the crowns at its left end.
    struct Stretch {
        std::size_t first = 0, last = 0;
        int start = 0;
    };
    Stretch FindStretch() const;
    float ShareOf(const GiftSettings& gift, const Stretch& stretch) const;
    float ShareOfCrowns(const Stretch& stretch) const;
    const GiftSettings* FindNextReward() const;  // reached and not yet taken, or none

    void FadeTo(float alpha, bool instant);
    void Setup(bool setupInstantly);
    void PlaceGifts(const Stretch& stretch);
    Routine Fill(float share);
    Routine OpenGift();
    void Block(bool isBlocked) const;
    void OnCrownHadChanged(const CrownAmountChangedEvent& event);
    Routine FillSoon();
    void OnWindowHide(const WindowHideEvent& event);
    Routine GoOnAfterChest();

    bool _isShowAllRewards = false;
    Ref<CanvasGroup> canvasGroup;
    Ref<Image> progressBarFiller, zoneImage;  // the zone's picture may be absent
    Ref<SceneObject> effectForBar, crownsPositions;
    Ref<ObjectPool> _giftsPool;

    const PermanentZoneConfig* _zoneConfig = nullptr;
    ProgressBarCalculator _progressBarCalculator;
    Ref<PermanentHotelRewardIcon> _currentGiftReadyToGet;
    bool _isVisible = false;
    Tween _fade;
    RoutineHandle _giving;

    DESCRIBE(PermanentHotelRewardsUI, (Component), (_isShowAllRewards, canvasGroup, progressBarFiller, zoneImage, effectForBar, crownsPositions, _giftsPool, InstantlySetup))
};
