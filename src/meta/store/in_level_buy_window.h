#pragma once

#include <string>

#include "framework/windows/base_window.h"

class Image;
class Picture;
class Text;
class UniversalInapp;
struct InAppPurchaseEvent;

// Sells a few gems for real money in the middle of a level. The first gems of the shop still come double afterwards.
class InLevelBuyWindow : public BaseWindow {
public:
    void InitUniversalGemInapp(UniversalInapp& product, float discount, Picture* icon, int gemCount, const std::string& header, const std::string& description);

protected:
    void Start() override;

private:
    void InitDefaultInGameUniversalGemInapp();
    void Buy();
    void OnInAppPurchase(const InAppPurchaseEvent& event);

    Ref<SceneObject> _titleObject;
    Ref<Text> _title, _description, _priceText, _oldPriceLabel, _discountLabel, _rewardCount;
    Ref<Image> _rewardIcon;
    Ref<Button> _purchaseButton;
    int _gemreward = 0;
    std::string _productToBuy;

    DESCRIBE(InLevelBuyWindow, (BaseWindow),
             (_titleObject, _title, _description, _priceText, _oldPriceLabel, _discountLabel, _rewardCount, _rewardIcon, _purchaseButton))
};
