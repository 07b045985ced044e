#pragma once

#include <vector>

#include "framework/windows/base_window.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/resource_reward_info.h"

class BaseUpgradeController;
class HotelUpgradeBase;
class Image;
class Text;
struct ServiceInAppPurchase;

// Sells a station of the hotel from within a level. It stands there at once.
class SpecialBuyWindow : public BaseWindow {
public:
    void Show(HotelUpgradeType upgradeType);
    void Init(HotelUpgradeType specialType);

protected:
    void Start() override;
    void Enabled() override;
    void Disabled() override;

private:
    void OnButtonClick();
    void OnServiceInAppPurchase(const ServiceInAppPurchase& event);
    void Pay() const;
    void ShowInHotel();

    Ref<Text> title, description, inAppPrice, _priceText;
    Ref<Image> picture;
    Ref<Button> purchaseButton;
    HotelUpgradeType _specialType = HotelUpgradeType::LocationSpecial;
    Ref<HotelUpgradeBase> _specialInfo;
    std::vector<ResourceRewardInfo> _price;  // of the next level
    bool _isForSale = false;                 // there is a next level, and it wasn't bought yet

    DESCRIBE(SpecialBuyWindow, (BaseWindow), (title, description, inAppPrice, _priceText, picture, purchaseButton, _specialType))
};
