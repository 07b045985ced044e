#pragma once

#include "engine/core/component.h"
#include "framework/shared/hotel_upgrade_type.h"

class HotelGeneratorUpgrade;
class HotelItemUpgrade;
class HotelServiceUpgrade;

// Ties something in the scene to an upgrade of the hotel, and knows the level that the player has.
class BaseUpgradeController : public Component {
public:
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumber = 0;
    bool isJustUpgraded = false;  // keeps its old look until the upgrade is revealed

    int Level() const { return _currentLevel; }
    int GetSavedUpgradeLevel() const;
    virtual bool IsUnlocked() const { return true; }

protected:
    void Wake() override;
    virtual void StoreUpgradeLevel() { _currentLevel = GetSavedUpgradeLevel(); }

    int _currentLevel = 0;

    DESCRIBE(BaseUpgradeController, (Component), (upgradeType, upgradeNumber))
};

// Of a station or a room that serves guests.
class ServiceUpgradeController : public BaseUpgradeController {
public:
    HotelServiceUpgrade* ServiceInfo() const;  // or none
    bool IsUnlocked() const override;

    DESCRIBE(ServiceUpgradeController, (BaseUpgradeController), ())
};

// Of an item.
class ItemUpgradeController : public BaseUpgradeController {
public:
    bool IsItemLinkedToGenerator = false;  // its gold comes from what made it

    // Of an ingredient: the dish that it goes into.
    struct ItemWhoseIngredientIAm {
        HotelUpgradeType itemUpgrade = HotelUpgradeType::None;
        int upgradeNumber = 0;

        DESCRIBE(ItemWhoseIngredientIAm, (), (itemUpgrade, upgradeNumber))
    };
    ItemWhoseIngredientIAm itemWhoseIngredientIAmRefData;

    HotelItemUpgrade* ItemInfo() const;  // of the dish, for an ingredient; or none
    HotelGeneratorUpgrade* Generatorinfo() const;
    bool IsIngredient() const { return itemWhoseIngredientIAmRefData.itemUpgrade != HotelUpgradeType::None; }
    int ItemLevel() const;  // the dish's

    DESCRIBE(ItemUpgradeController, (BaseUpgradeController), (IsItemLinkedToGenerator, itemWhoseIngredientIAmRefData))
};
