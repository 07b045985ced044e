#pragma once

#include <string>

#include "framework/windows/base_window.h"

class Animator;
class Image;
class Puppet;
class StarsPanel;
struct UpgradeSaveToken;

// Upgrades have arrived: they are shown one after the other, and the player unpacks them all at once.
class UpgradeDeliveryWindow : public BaseWindow {
public:
    void ReceiveDelivery();

protected:
    void Start() override;

private:
    Routine ShowDeliveredUpgrades();
    void ShowUpgrade(const UpgradeSaveToken& arrived);
    void PlayBaseAnimation();
    bool IsInFront() const;

    Ref<SceneObject> courier;       // with all that he brings
    Ref<Puppet> skeletonAnimation;  // himself
    std::string _deliveryStartKey, _deliveryIdleKey;
    Ref<Animator> upgradeImageAnimator;  // "Appear", "Idle"
    Ref<SceneObject> deliveryImageHolder;
    Ref<Image> deliveredUpgradeImage;
    Ref<StarsPanel> _nextUpgradeStars;
    Ref<Button> _getDeliveryButton;
    bool _receiveProcess = false;

    DESCRIBE(UpgradeDeliveryWindow, (BaseWindow), (courier, skeletonAnimation, _deliveryStartKey, _deliveryIdleKey, upgradeImageAnimator, deliveryImageHolder,
                                                   deliveredUpgradeImage, _nextUpgradeStars, _getDeliveryButton))
};
