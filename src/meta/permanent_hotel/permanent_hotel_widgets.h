#pragma once

#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "engine/core/scene_object.h"
#include "framework/config/permanent_hotel_config.h"

class Button;
class Image;
class Picture;
class Text;
class UITooltipClicker;

// What the screen of the permanent hotel is made of. The screen says what they show and answers to their taps.

// Floats over a zone of the house: sold for keys, then the way in.
class PermanentHotelZoneBubble : public Component {
public:
    struct Looks {
        const PermanentZoneConfig::ZoneConfig* zone = nullptr;
        bool isPurchased = false, isEnoughMoney = false;
    };
    struct Actions {
        Action<> onZoneClicked, onBuyClick, onEnterZoneClicked;
    };
    void Init(const Looks& looks, const Actions& actions);

    int ZoneId() const { return _looks.zone->Id; }
    int Price() const { return _looks.zone->KeyCount; }
    bool IsPurchased() const { return _looks.isPurchased; }
    SceneObject& EnterButton() const;

    void SetPurchased();  // the price goes
    void SetEnterButton(bool visible) { EnterButton().SetActive(visible); }
    void SetImageColor(bool isEnoughMoney);

private:
    void ShowPrice();

    Ref<Image> _bubble, _icon;
    Ref<Button> _buyButton, _enterZoneButton;
    Ref<Text> _price;
    Ref<SceneObject> _priceObject;

    Looks _looks;

    DESCRIBE(PermanentHotelZoneBubble, (Component), (_bubble, _icon, _buyButton, _enterZoneButton, _price, _priceObject))
};

// Floats over a decoration of a zone: locked, sold for keys, or ready to be given another look.
class PermanentHotelBubble : public Component {
public:
    struct Looks {
        const PermanentZoneConfig::DecorationType* decoration = nullptr;
        bool isEnoughMoney = false, isUnlocked = false, isPurchased = false;
    };
    void Init(const Looks& looks, Action<> onClick, const Action<>& onPurchaseClicked);

    int DecorationId() const { return _looks.decoration->Id; }
    SceneObject* ActivePurchaseButton() const;  // or none

    void SetPurchased();  // its button shrinks away

private:
    void InitPurchaseButtons(const Action<>& onPurchaseClicked);
    void ShowIcon();

    Ref<Image> _bubble, _icon;
    Ref<Picture> _lockedBubble;
    std::vector<Ref<Button>> _purchaseButtons;  // by PurchaseButtonSide
    Ref<UITooltipClicker> _tooltip;             // only while it is locked

    Looks _looks;

    DESCRIBE(PermanentHotelBubble, (Component), (_bubble, _icon, _lockedBubble, _purchaseButtons, _tooltip))
};

// A part of the house from outside. It sleeps until its zone is bought.
class PermanentHotelWing : public Component {
protected:
    void Enabled() override;

private:
    bool IsZoneOwned() const;
    void OnPurchase();

    int zone = 0;
    Ref<Image> _asleep, _awake;

    DESCRIBE(PermanentHotelWing, (Component), (zone, _asleep, _awake))
};

// Offers one look of a decoration, with the crowns that come with it.
class PermanentHotelStylePanel : public Component {
public:
    struct Looks {
        const PermanentZoneConfig::DecorationSet* look = nullptr;
        std::string priceText;
        bool isChoosed = false, isPurchased = false, isForSale = true;
    };
    void Init(const Looks& looks, Action<> onClick, Action<> onBuyClick);

    SceneObject& PurchaseButton() const;
    SceneObject& CrownsImage() const;

    void SetChoosedState(bool on);
    void SetEnableForPurchaseState(bool on);
    // From the panel to the bar that counts them.
    void AnimateCrowns(int amount, Vec2 finalPosition);

private:
    Ref<SceneObject> _choosedState, _crownsCounter, _startPosition;
    Ref<Button> _chooseButton, _buyButton;
    Ref<Image> _icon, _crownsImage;
    Ref<Text> _price, _crowns;
    Ref<class GoldPool> _goldPool;

    DESCRIBE(PermanentHotelStylePanel, (Component), (_choosedState, _crownsCounter, _startPosition, _chooseButton, _buyButton, _icon, _crownsImage, _price, _crowns, _goldPool))
};
