#pragma once

#include <string>

#include "engine/core/callbacks.h"
#include "framework/services/object_pool.h"

class Button;
class CanvasGroup;
class Image;
class Picture;
class Text;
class UITooltipClicker;

// Hangs over a thing in the hotel that can look differently, and leads to its looks.
class DecorationBubble : public ObjectPool::IPooled {
public:
    void Init(Vec2 place, Picture* icon, const std::string& text, bool isAttention, Action<> onClick);  // at a point of the hotel
    void EnableTooltip(bool state, int level);  // says after which level the next look opens

protected:
    void Wake() override;
    void LateUpdate() override { FollowHotel(); }

private:
    void FollowHotel();
    void OnTapped();

    Ref<UITooltipClicker> _uiTooltip;
    Ref<Image> _icon;
    Ref<Text> _price;
    Ref<SceneObject> _attention;
    Ref<CanvasGroup> _body;  // pale while the next look isn't open
    Action<> clickAction;
    Vec2 _place;

    DESCRIBE(DecorationBubble, (IPooled), (_uiTooltip, _icon, _price, _attention, _body))
};

// One of the looks of a thing: a tap tries it out, its button gets it.
class StylePanel : public ObjectPool::IPooled {
public:
    struct Offer {
        Picture* icon = nullptr;
        Picture* priceIcon = nullptr;  // of the money
        bool isChoosed = false, isPurchased = false, isFree = false;
        Action<> onClick;  // none while the look isn't open
    };

    void Init(Offer offer);
    void SetPrice(const std::string& text, Action<> onBuyClick);  // none: it can't be had now
    void SetChoosedState(bool on);
    void SetEnableForPurchaseState(bool on);

protected:
    void Wake() override;

private:
    void OnTapped() { clickAction(); }

    Ref<SceneObject> _choosedState;
    Ref<Button> _buyButton;
    Ref<Image> _icon, _miniPriceIcon;
    Ref<Text> _price;
    bool _isFree = false;
    Action<> clickAction;

    DESCRIBE(StylePanel, (IPooled), (_choosedState, _buyButton, _icon, _miniPriceIcon, _price))
};
