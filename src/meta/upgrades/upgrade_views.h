#pragma once

#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "engine/core/component.h"
#include "shared/hotel_upgrade_type.h"

class Button;
class Image;
class Picture;
class Text;
struct UpgradeDiffParamsSetup;

// The parts of the upgrades window.

// One star for each level of what is shown.
class StarsPanel : public Component {
public:
    void SetActiveCount(int count);

private:
    std::vector<Ref<SceneObject>> _stars;

    DESCRIBE(StarsPanel, (Component), (_stars))
};

// One level in the list: still to be bought, on its way, or there.
class UpgradeElementLevelMarker : public Component {
public:
    void SetEmptyState() { Show(true, false, false); }
    void SetDeliveringState() { Show(false, false, true); }
    void SetObtainedState() { Show(true, true, false); }

private:
    void Show(bool background, bool obtained, bool delivering);

    Ref<SceneObject> _backgroundImage, _obtainedImage, _deliveringImage;

    DESCRIBE(UpgradeElementLevelMarker, (Component), (_backgroundImage, _obtainedImage, _deliveringImage))
};

// One upgrade in the list.
class UpgradeElement : public Component {
public:
    HotelUpgradeType upgradeTypeReference = HotelUpgradeType::None;
    int upgradeNumberReference = 0;
    bool isRecommended = false;
    Action<> OnSelectButtonClicked;

    void SetUpgradeName(const std::string& name);
    void IsUpgradeEnabled(bool state);
    void SetPanelSelected(bool state);
    void CheckRecommended(bool wasSelected);
    void SetDeliveryState(bool isDelivering, bool isDeliveryInProcess, bool canBuyUpgrade);
    void FillLevelsData(int maxLevel, int currentLevel, bool isDelivering);

protected:
    void Start() override;

private:
    void Select() { OnSelectButtonClicked(); }

    Ref<Button> _selectButton;
    Ref<SceneObject> _contentTransform;
    Ref<Image> _panelImage;
    Ref<Picture> _selectedSprite, _defaultSprite, _recommendedSprite;
    Ref<Text> _upgradeName, _recommendationText;
    Ref<SceneObject> _deliveringImage, _deliveredImage, _enoughMoneyImage, _selectedImageArrow;
    std::vector<Ref<UpgradeElementLevelMarker>> _levelMarkers;  // the first one is copied as needed
    bool _recommendationsEnabled = false;

    DESCRIBE(UpgradeElement, (Component),
             (_selectButton, _contentTransform, _panelImage, _selectedSprite, _defaultSprite, _recommendedSprite, _upgradeName, _recommendationText,
              _deliveringImage, _deliveredImage, _enoughMoneyImage, _selectedImageArrow, _levelMarkers, _recommendationsEnabled))
};

// What a number is now, and what the next level makes of it.
class UpgradeElementDifference : public Component {
public:
    void SetImage(Picture* picture);
    // At the last level there is only one value.
    void ShowMaxed(const UpgradeDiffParamsSetup& parameter, bool isHighest);
    void ShowChange(const UpgradeDiffParamsSetup& parameter, int level, int maxLevel);

private:
    void SetMaxedState(bool state);
    void SetDiffFiller(int current, int maxed);

    Ref<Image> _parameterImage, _currentFiller, _arrowFiller, _arrowReverseFiller;
    Ref<SceneObject> _maxFillImage, _arrowImage;
    Ref<Text> _parameterName, _oldValue, _newValue, _maxedValue;

    DESCRIBE(UpgradeElementDifference, (Component),
             (_parameterImage, _currentFiller, _arrowFiller, _arrowReverseFiller, _maxFillImage, _arrowImage, _parameterName, _oldValue, _newValue, _maxedValue))
};

// One resource of a price.
class ResourseLabel : public Component {
public:
    Ref<Image> Icon;
    Ref<Text> Label;

    DESCRIBE(ResourseLabel, (Component), (Icon, Label))
};
