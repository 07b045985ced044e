#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"
#include "services/ad_state.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/param_image.h"
#include "shared/resource_reward_info.h"

class CurrencyUIController;
class HotelUpgradeBase;
class Image;
class Picture;
class RectTransform;
class ResourseLabel;
class ScrollView;
class StarsPanel;
class Text;
class UpgradeElement;
class UpgradeElementDifference;
struct HotelUpgradeLevel;
struct Recommendation;
struct UpgradeDeliveryCompletedEvent;
struct UpgradeSaveToken;

// Where the player improves the hotel: what can get better, what that changes and what it costs. Its one button does
// what the chosen upgrade needs next.
class UpgradesWindow : public BaseWindow {
public:
    enum class ButtonActionState {
        Unavailable,   // too little money: leads to the shop
        Purchase,
        GetDelivery,   // it has arrived
        IsDelivering,  // and can be hurried
        InApp,         // sold for real money
    };

    // Set by whoever opens it.
    bool ignoreAutoScrollLogic = false;  // no other upgrade comes first
    HotelUpgradeType ForceScrollUpgrade = HotelUpgradeType::None;  // the one to begin with
    int ForceScrollUpgradeNumber = 0;

    void Show();
    void ScrollToUpgrade(HotelUpgradeType type, int numberInType);

    static int CalculateSpeedUpPrice(double minutes);  // gems
    static bool IsListed(const HotelUpgradeBase& upgrade, const UpgradeSaveToken& state);

protected:
    void Start() override;
    void Destroyed() override;

private:
    // The list.
    void FillUpgradeElementsData(bool selectFirst);
    UpgradeElement* FindRow(HotelUpgradeType type, int number) const;
    void ScrollToFirst();
    void ScrollToRow(const UpgradeElement& row);
    static const Recommendation* CheckForRecommendation();
    void SetScrollButtons(Vec2 position);
    void ScrollUp() { ScrollBy(1); }
    void ScrollDown() { ScrollBy(-1); }
    void ScrollBy(int rows);

    // The chosen upgrade.
    void OnUpgradeSelected(Ref<HotelUpgradeBase> upgrade);
    void Refresh();
    void ShowLevels(const UpgradeSaveToken& state);
    void ShowDifferences(const UpgradeSaveToken& state);
    void ShowAction(const UpgradeSaveToken& state);
    void ShowDelivery(const UpgradeSaveToken& state);
    void ShowPrice(std::vector<ResourceRewardInfo> price);
    void ShowButtonText(const std::string& text);
    void ShowDeliveryTexts(const std::string& text, const std::string& time);
    UpgradeSaveToken* State() const;  // as it was saved
    int LevelCount() const;           // that can be had so far
    const std::vector<ResourceRewardInfo>& Price(const UpgradeSaveToken& state) const;
    Picture* GetParamSpriteByType(ParamImage image, int id) const;
    bool IsOfferLinked(const HotelUpgradeLevel& level) const;

    // The button.
    void OnActionButtonPressed();
    void Buy(UpgradeSaveToken& state);
    void HurryDelivery(const UpgradeSaveToken& state);
    void BuyForMoney(const HotelUpgradeLevel& level);
    void OpenShop(const UpgradeSaveToken& state);
    void GetDelivery(UpgradeSaveToken& state);
    Routine UpgradeAnimation();
    void ShowEffects(bool state);

    void OnSpeedUpButtonPressed();
    static void OnVideoWatched(Ref<UpgradesWindow> window, HotelUpgradeType type, int number, AdState result);
    void OnTimerUpdate();
    void OnDeliveryCompleted(const UpgradeDeliveryCompletedEvent& event);
    void OnInspectorPurchased() { FillUpgradeElementsData(true); }
    void RefreshAll();

    Ref<Image> _goldImage;
    std::vector<Ref<CurrencyUIController>> _wallet;
    Ref<ScrollView> _scroll;
    Ref<RectTransform> _view, _content;
    Ref<Button> _scrollUpButton, _scrollDownButton;
    std::vector<Ref<UpgradeElement>> _upgradeElementPanels;          // the first one is copied as needed
    std::vector<Ref<UpgradeElementDifference>> _upgradeDiffPanels;  // as well
    std::map<ParamImage, std::vector<Ref<Picture>>> _paramsInfo;     // by the number that an upgrade gives to its parameter

    Ref<Text> _selectedUpgradeName, _selectedUpgradeDescription;
    Ref<SceneObject> _defaultLevelVisual, _maxLevelVisual;  // two levels side by side, or the last one
    Ref<Image> _previousUpgradeImage, _nextUpgradeImage, _maxUpgradeImage;
    Ref<StarsPanel> _previousUpgradeStars, _nextUpgradeStars, _maxUpgradeStars;

    Ref<Text> _deliveryText, _deliveryTimeText;
    Ref<SceneObject> _upgradeDeliveryObject, _upgradeDeliveryBackground;
    Ref<Image> _upgradeDeliveryFiller;
    Ref<RectTransform> _upgradeDeliveryCar;  // drives along the bar

    Ref<Button> _actionButton, _speedUpButton;
    Ref<Text> _purchaseButtonText, _speedUpButtonText, _gemsAmountText;
    Ref<SceneObject> _resourcesView, _speedUpView, _plusView;  // what the button shows instead of a text
    std::vector<Ref<ResourseLabel>> _buttonResources;
    std::vector<Ref<SceneObject>> _upgradeEffects;

    Ref<HotelUpgradeBase> _currentUpgradeConfig;
    ButtonActionState _buttonState = ButtonActionState::Unavailable;
    RoutineHandle _upgradeAnimation;
    bool _wasUpgradePurchased = false;

    DESCRIBE(UpgradesWindow, (BaseWindow),
             (_goldImage, _wallet, _scroll, _view, _content, _scrollUpButton, _scrollDownButton, _upgradeElementPanels, _upgradeDiffPanels, _paramsInfo,
              _selectedUpgradeName, _selectedUpgradeDescription, _defaultLevelVisual, _maxLevelVisual, _previousUpgradeImage, _nextUpgradeImage,
              _maxUpgradeImage, _previousUpgradeStars, _nextUpgradeStars, _maxUpgradeStars, _deliveryText, _deliveryTimeText, _upgradeDeliveryObject,
              _upgradeDeliveryBackground, _upgradeDeliveryFiller, _upgradeDeliveryCar, _actionButton, _speedUpButton, _purchaseButtonText,
              _speedUpButtonText, _gemsAmountText, _resourcesView, _speedUpView, _plusView, _buttonResources, _upgradeEffects))
};
