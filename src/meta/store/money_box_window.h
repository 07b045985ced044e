#pragma once

#include <array>

#include "framework/windows/base_window.h"

class Image;
class Picture;
class RectTransform;
class Text;
struct InAppPurchaseEvent;

// The piggy bank with all that was saved. It costs real money to break it open.
class MoneyBoxWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void UpdateWindowData();
    void OnPurchaseButtonClicked();
    void OnInAppPurchase(const InAppPurchaseEvent& event);

    Ref<Image> _pigImage, _currentGemImage, _progressFiller;
    Ref<Text> _description, _currentGemsLabel, _purchaseButtonText;
    Ref<RectTransform> _currentGemTransform;  // moves along the bar
    Ref<Button> _purchaseButton;
    Ref<SceneObject> _pigDestroy;
    std::array<Ref<Picture>, 3> _gemPictures;  // by how full it is
    int _getGems = 0;                          // that are sold

    DESCRIBE(MoneyBoxWindow, (BaseWindow),
             (_pigImage, _currentGemImage, _progressFiller, _description, _currentGemsLabel, _purchaseButtonText, _currentGemTransform,
              _purchaseButton, _pigDestroy, _gemPictures))
};
