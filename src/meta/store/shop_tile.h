#pragma once

#include <map>
#include <vector>

#include "engine/core/component.h"
#include "shared/resource_type.h"

class Button;
class ClipPlayer;
class IProduct;
class Image;
class Picture;
class Text;
struct BundleInApp;
struct GameResourceInapp;
struct PurchaseManagerReady;
struct RealMoneyInapp;

// What all tiles of the shop have in common.
class ShopTile : public Component {
public:
    bool withShineEffect = false;
    ResourceType MainResource = ResourceType::Gems;

    const std::string& ProductId() const { return _productId; }  // empty where it isn't sold for real money
    int RewardValue() const { return _rewardValue; }

    void SetShineState(bool isOn);
    void RunAnimation() { StartRoutine(LineAnim()); }

protected:
    void SellForMoney(const std::string& productId);

    Ref<Button> _buyButton;
    Ref<Image> _itemIcon;
    Ref<Text> _priceLabel;
    Ref<SceneObject> _shineEffect;
    int _rewardValue = 0;

private:
    Routine LineAnim();
    void ShowPrice();
    void OnStoreReady(const PurchaseManagerReady& event);
    void Buy();

    Ref<ClipPlayer> _lineAnimation;  // has clips Idle1 to Idle6; may be absent
    std::string _productId;

    DESCRIBE(ShopTile, (Component), (_buyButton, _itemIcon, _priceLabel, _shineEffect, _lineAnimation))
};

// A pack of one resource, for real money or for another resource.
class ShopItem : public ShopTile {
public:
    void Init(const RealMoneyInapp& pack);
    void Init(const GameResourceInapp& pack, float multiplier);

    void OnMadeFirstPurchase();  // the next gems won't come double

private:
    void ShowReward(int amount);
    void BuyForResource(GameResourceInapp pack);

    std::map<ResourceType, Ref<Picture>> _stylesBG;
    Ref<Image> _backImage, _priceIcon;
    std::vector<Ref<Image>> _rewardTypeIcon;
    Ref<Text> _rewardLabel, _oldRewardLabel;
    Ref<SceneObject> _oldStats;  // the amount without the bonus, crossed out

    DESCRIBE(ShopItem, (ShopTile), (_stylesBG, _backImage, _priceIcon, _rewardTypeIcon, _rewardLabel, _oldRewardLabel, _oldStats))
};

// Gems with boosters and hours without loss of lives.
class BundleItem : public ShopTile {
public:
    void Init(const BundleInApp& bundle);

    void ShowGems();  // they come double as long as they are the first ones

private:
    Ref<Text> _nameLabel, _gemLabel, _zavivUdivezLabel, _candyLabel, _wandLabel, _infinityHeartLabel;
    Ref<SceneObject> _gemObject, _zavivUdivezObject, _candyObject, _wandObject, _infinityHeartObject;
    Ref<SceneObject> _lastRow;  // of the wand and the lives
    Ref<SceneObject> _playerChoiceObject, _bestOfferObject, _bestOfferBack;

    DESCRIBE(BundleItem, (ShopTile),
             (_nameLabel, _gemLabel, _zavivUdivezLabel, _candyLabel, _wandLabel, _infinityHeartLabel, _gemObject, _zavivUdivezObject, _candyObject,
              _wandObject, _infinityHeartObject, _lastRow, _playerChoiceObject, _bestOfferObject, _bestOfferBack))
};
