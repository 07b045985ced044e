#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "meta/product.h"
#include "profile/upgrade_grant.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/resource_type.h"

struct BundleInApp;

// What each kind of product gives the player.

class BasicProduct : public IProduct {
public:
    BasicProduct() = default;
    explicit BasicProduct(std::string productId) : productId(std::move(productId)) {}

    std::string ProductId() const override { return productId; }

private:
    std::string productId;

    DESCRIBE(BasicProduct, (), (productId))
};

// A pack of one resource. The first gems that a player buys come double.
class InappResource : public BasicProduct {
public:
    InappResource() = default;
    InappResource(const std::string& id, float count, ResourceType resource, bool isNeverDoubled = false)
        : BasicProduct(id), _countToAdd(static_cast<int>(count)), _resourceToAdd(resource), _isNeverDoubled(isNeverDoubled) {}

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override;

private:
    int _countToAdd = 0;
    ResourceType _resourceToAdd = ResourceType::Gems;
    bool _isNeverDoubled = false;  // the first ones are still to come

    DESCRIBE(InappResource, (BasicProduct), (_countToAdd, _resourceToAdd, _isNeverDoubled))
};

// Gems with boosters and hours without loss of lives.
class InappBundle : public InappResource {
public:
    explicit InappBundle(const BundleInApp& bundle);

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;

private:
    int gems, superBoosters, candies, wands, hoursOfLives;
};

// Doesn't always sell the same. What it was when the player pressed buy is kept with the purchase.
class ChangingProduct : public BasicProduct {
public:
    using BasicProduct::BasicProduct;

    virtual std::string SaveTarget() const = 0;                                         // as a text
    virtual std::shared_ptr<IProduct> WithTarget(const std::string& saved) const = 0;  // none if the text says nothing
};

// The gems that are in the piggy bank.
class InappMoneyBox : public ChangingProduct {
public:
    using ChangingProduct::ChangingProduct;

    std::string SaveTarget() const override;
    std::shared_ptr<IProduct> WithTarget(const std::string& saved) const override;

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return "MoneyBox"; }

private:
    std::optional<int> _gems;  // that were in it when the player pressed buy; older purchases don't say
};

// The next level of an upgrade.
class InappService : public BasicProduct {
public:
    InappService(const std::string& id, HotelName hotel, HotelUpgradeType type, int number)
        : BasicProduct(id), hotelName(hotel), hotelUpgradeType(type), upgradeNumber(number) {}

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override;

private:
    HotelName hotelName;
    HotelUpgradeType hotelUpgradeType;
    int upgradeNumber;
};

// Sold through a UniversalInapp: no inspector in a hotel,
class InappInspector : public BasicProduct {
public:
    InappInspector() = default;
    InappInspector(const std::string& id, HotelName hotel) : BasicProduct(id), inspectorLocation(hotel) {}

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override;

private:
    HotelName inspectorLocation = HotelName::None;

    DESCRIBE(InappInspector, (BasicProduct), (inspectorLocation))
};

// a skin for one of the staff,
class InappSkin : public BasicProduct {
public:
    InappSkin() = default;
    InappSkin(const std::string& id, std::string character, std::string skin)
        : BasicProduct(id), _characterName(std::move(character)), _skinName(std::move(skin)) {}

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return {}; }

private:
    std::string _characterName, _skinName;

    DESCRIBE(InappSkin, (BasicProduct), (_characterName, _skinName))
};

// a look for a thing in a hotel,
class InappDecoration : public BasicProduct {
public:
    InappDecoration() = default;
    InappDecoration(const std::string& id, HotelName hotel, int decorationType, int skinNumber, std::string key)
        : BasicProduct(id), _hotel(hotel), _decorationType(decorationType), _skinNumber(skinNumber), _productKey(std::move(key)) {}

    HotelName Hotel() const { return _hotel; }
    int DecorationType() const { return _decorationType; }
    int SkinNumber() const { return _skinNumber; }

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return _productKey; }

private:
    HotelName _hotel = HotelName::None;
    int _decorationType = 0, _skinNumber = 0;
    std::string _productKey;

    DESCRIBE(InappDecoration, (BasicProduct), (_hotel, _decorationType, _skinNumber, _productKey))
};

// a look for a decoration of the permanent hotel,
class InappPermanentHotelDecoration : public BasicProduct {
public:
    InappPermanentHotelDecoration() = default;
    InappPermanentHotelDecoration(const std::string& id, int zone, int decoration, int skin, std::string key)
        : BasicProduct(id), _zone(zone), _decorationType(decoration), _skinNumber(skin), _productKey(std::move(key)) {}

    int ZoneId() const { return _zone; }
    int DecorationId() const { return _decorationType; }
    int SkinNumber() const { return _skinNumber; }

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return _productKey; }

private:
    int _zone = 0, _decorationType = 0, _skinNumber = 0;
    std::string _productKey;

    DESCRIBE(InappPermanentHotelDecoration, (BasicProduct), (_zone, _decorationType, _skinNumber, _productKey))
};

// a game with the lift.
class InappToken : public BasicProduct {
public:
    using BasicProduct::BasicProduct;

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return "Lotery"; }

    DESCRIBE(InappToken, (BasicProduct), ())
};

// the bundle of a special offer. With it the offer is over, whatever is on the screen by then.
class InappOffer : public BasicProduct {
public:
    InappOffer() = default;
    InappOffer(const std::string& id, std::string offer, std::string placement, std::vector<UpgradeGrant> upgrades)
        : BasicProduct(id), _offerId(std::move(offer)), _placement(std::move(placement)), _upgrades(std::move(upgrades)) {}

    const std::string& OfferId() const { return _offerId; }

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return _offerId; }

private:
    std::string _offerId;
    std::string _placement;  // where the player saw it
    std::optional<std::vector<UpgradeGrant>> _upgrades;  // as he saw them; older purchases don't say

    DESCRIBE(InappOffer, (BasicProduct), (_offerId, _placement, _upgrades))
};

// One product of the store that sells many things at the same price. A screen says which right before it calls
// PurchasesManager::BuyProduct, which keeps that for this purchase.
class UniversalInapp : public ChangingProduct {
public:
    enum class UniversalInappType { SpecialOffer, Decoration, Skin, Gems, Inspector, PermanentHotelDecoration, Token };

    using ChangingProduct::ChangingProduct;

    // One that the game sells. Where data names another, there is none, and the log says so.
    static UniversalInapp* Find(const std::string& productId);

    UniversalInappType InappType = UniversalInappType::SpecialOffer;
    const IProduct* CurrentProduct() const { return _currentProduct.get(); }  // or none

    std::string OfferId() const;  // empty unless it sells a special offer

    void SetOfferInapp(const std::string& offer, const std::string& placement);
    void SetDecorationInapp(HotelName hotel, int decorationType, int skinNumber, const std::string& productKey);
    void SetSkinInapp(const std::string& characterName, const std::string& skinName);
    void SetGemsInapp(float gems);  // which never come double
    void SetInspectorInapp(HotelName hotel);
    void SetPermanentHotelDecorationInapp(int zoneType, int decorationType, int skinNumber, const std::string& productKey);
    void SetTokenInapp();

    std::string SaveTarget() const override;
    std::shared_ptr<IProduct> WithTarget(const std::string& saved) const override;

    void OnPurchaseCompleted(const StoreProduct& product, bool silent) override;
    std::string PurchaseKey() const override { return _currentProduct ? _currentProduct->PurchaseKey() : ""; }

private:
    template <class T, class... Arguments>
    void Sell(UniversalInappType type, const Arguments&... arguments) {
        _currentProduct = std::make_shared<T>(ProductId(), arguments...);
        InappType = type;
    }

    std::shared_ptr<BasicProduct> _currentProduct;

    DESCRIBE_NESTED_ENUM(UniversalInappType, SpecialOffer, Decoration, Skin, Gems, Inspector, PermanentHotelDecoration, Token)
};
