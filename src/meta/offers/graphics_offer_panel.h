#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "meta/offers/offer_reports.h"

class Button;
class GridLayoutGroup;
class Image;
class OutfitPicture;
class Picture;
class Text;
class UITooltipClicker;
class UniversalInapp;
struct ResourceRewardInfo;
struct SpecialOfferConfig;

// One thing that an offer holds.
class OfferItem : public Component {
public:
    void Init(Picture* itemSprite, const std::string& rewardCount, const std::string& explanation, bool enableArrow = false);
    void ShowOutfit(const std::string& characterName, const std::string& outfit);

private:
    Ref<SceneObject> _arrowIcon;  // better than before
    Ref<Image> _itemIcon;
    Ref<OutfitPicture> _outfit;  // in its place; only where there may be one
    Ref<Text> _rewardLabel;
    Ref<UITooltipClicker> tooltip;

    DESCRIBE(OfferItem, (Component), (_arrowIcon, _itemIcon, _outfit, _rewardLabel, tooltip))
};

// The picture of an offer: what it holds, what it costs and how long it is there. What is on the button when it is pressed
// is bought.
class GraphicsOfferPanel : public Component {
public:
    // As the offer's own look has it. `placement` is for reports.
    static GraphicsOfferPanel& Create(SceneObject& parent, const SpecialOfferConfig& offer, const std::string& placement, Action<> onClose);

    const std::string& OfferId() const { return _offerId; }
    const std::string& ProductId() const { return _productId; }  // that sells it; empty if none does
    const Ref<Button>& CloseButton() const { return _closeButton; }
    void SetBuyButtonState(bool isInteractive);

protected:
    void Destroyed() override;

private:
    void Init(const SpecialOfferConfig& offer, Action<> onClose);
    void ShowContents(const SpecialOfferConfig& offer);
    void ChooseProduct(const SpecialOfferConfig& offer);
    void ShowPrice();
    OfferItem& AddItem(Picture* picture, const std::string& amount, const std::string& explanation, bool enableArrow = false);
    void AddResource(const ResourceRewardInfo& resource);
    void UpdateTimer();
    void ReportClosing();
    void Buy();

    Ref<SceneObject> _animParent, _timerObject, _firstPurchaseLabel, _uniqOfferInfo;
    std::vector<Ref<SceneObject>> _discountObjects;
    Ref<Text> _headerLabel, _descriptionLabel, _priceLabel, _oldPriceLabel, _discountLabel, _timerLabel, _firstPurchaseAnimateBonus,
        _uniqOfferTitleAnimate;
    Ref<GridLayoutGroup> _layout;
    Ref<Button> _buyOfferButton, _closeButton;
    Ref<OfferItem> _shopItemPrefab;
    std::vector<Vec2> _cellSizesForItems;  // by the number of things, endless lives aside

    std::string _offerId, _placement, _productId;
    float _discount = 0;
    OfferSale _sale;  // as it is reported

    DESCRIBE(GraphicsOfferPanel, (Component),
             (_animParent, _timerObject, _firstPurchaseLabel, _uniqOfferInfo, _discountObjects, _headerLabel, _descriptionLabel, _priceLabel,
              _oldPriceLabel, _discountLabel, _timerLabel, _firstPurchaseAnimateBonus, _uniqOfferTitleAnimate, _layout, _buyOfferButton, _closeButton,
              _shopItemPrefab, _cellSizesForItems))
};
