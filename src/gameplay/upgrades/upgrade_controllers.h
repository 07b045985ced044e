#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "framework/config/hotel_upgrade.h"

class BoxCollider2D;
class ParticleSystem;

// Where a station can be tapped at one level.
struct ColliderInfo {
    Vec2 offset, size;

    DESCRIBE(ColliderInfo, (), (offset, size))
};

// Ties something in the hotel to an upgrade: knows the level that the player has, its numbers, and how it looks. Levels
// are bought between two games; the next one begins with the new numbers, and shows the new look in a reveal.
class BaseUpgradeController : public Component {
public:
    bool upgradeWithEffect = true;  // false: a new level is there without a reveal
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumber = 0;
    bool isJustUpgraded = false;    // has a new level since the last game; until the reveal it looks as before
    std::vector<ColliderInfo> colliderInfos;  // by level; none: the same at all levels
    Ref<BoxCollider2D> _collider;

    int Level() const { return _currentLevel; }
    int GetSavedUpgradeLevel() const;
    void Refresh();  // reads the saved level; a new look waits for the reveal
    virtual void StoreUpgradeLevel();
    virtual void PlayUpgradeEffect() {}
    virtual bool IsUnlocked() const { return true; }
    virtual void ApplyUpgradeArt() {}
    void AdjustColliderOffset();

protected:
    void Wake() override;
    virtual void TakeOverLevel();        // without a reveal
    virtual void FindUpgradeInfo() = 0;  // the hotel's definition of the upgrade

    bool IsOpen(int definitionNumber) const;  // the player has come far enough for it

private:
    int _currentLevel = 0;

    DESCRIBE(BaseUpgradeController, (Component), (upgradeWithEffect, upgradeType, upgradeNumber, colliderInfos, _collider, PlayUpgradeEffect))
};

// Of two looks of a station, shows the one that fits. Either may be absent.
void ShowLock(bool isUnlocked, SceneObject* unlocked, SceneObject* locked);

// Of a station or a room that serves guests. All that have one type share the first definition of that type, each at its
// own level.
class ServiceUpgradeController : public BaseUpgradeController {
public:
    Ref<ParticleSystem> upgradeEffectParticles;
    std::vector<Ref<SceneObject>> upgradeLevelArt;  // by level

    HotelServiceUpgrade* ServiceInfo() const { return serviceInfo; }                  // or none
    const HotelServiceUpgrade::ServiceUpgradeLevel* serviceUpgradeLevel() const;      // its current level, or none
    void GetUpgradeInfoForService() { FindUpgradeInfo(); }

    void PlayUpgradeEffect() override;
    bool IsUnlocked() const override { return IsOpen(0); }
    void ApplyUpgradeArt() override;
    virtual void ApplyVisualUpgrades() {}  // what follows the level besides the art

protected:
    void FindUpgradeInfo() override;

private:
    Ref<HotelServiceUpgrade> serviceInfo;

    DESCRIBE(ServiceUpgradeController, (BaseUpgradeController), (upgradeEffectParticles, upgradeLevelArt))
};

// Of a station that makes items.
class GeneratorUpgradeController : public BaseUpgradeController {
public:
    bool grabItemUpgradeInfo = false;  // the art shows the level at which the hotel was entered, and the work takes as long as the scene says
    Ref<ParticleSystem> upgradeEffectParticles;
    std::vector<Ref<SceneObject>> upgradeLevelArt;  // by level; the last one serves all higher levels

    HotelGeneratorUpgrade* GeneratorInfo() const { return generatorInfo; }                // or none
    const HotelGeneratorUpgrade::GeneratorUpgradeLevel* generatorLevelInfo() const;       // its current level, or none
    float GetProductionTime() const { return generatorInfo ? generatorInfo->GetProductionTime(Level()) : 0; }  // seconds, as the next one
    float GetItemConsumingTime() const { return generatorInfo ? generatorInfo->GetItemConsumingTimeTime(Level()) : 0; }

    void PlayUpgradeEffect() override;
    bool IsUnlocked() const override { return IsOpen(upgradeNumber); }
    void ApplyUpgradeArt() override;

protected:
    void TakeOverLevel() override;
    void FindUpgradeInfo() override;

private:
    Ref<HotelGeneratorUpgrade> generatorInfo;
    int _itemLevel = 0;

    DESCRIBE(GeneratorUpgradeController, (BaseUpgradeController), (grabItemUpgradeInfo, upgradeEffectParticles, upgradeLevelArt))
};

// Of an item. Its level never waits for a reveal.
class ItemUpgradeController : public BaseUpgradeController {
public:
    bool IsItemLinkedToGenerator = false;  // its numbers are those of what made it

    // Of an ingredient: the dish that it goes into.
    struct ItemWhoseIngredientIAm {
        HotelUpgradeType itemUpgrade = HotelUpgradeType::None;
        int upgradeNumber = 0;

        DESCRIBE(ItemWhoseIngredientIAm, (), (itemUpgrade, upgradeNumber))
    };
    ItemWhoseIngredientIAm itemWhoseIngredientIAmRefData;

    HotelItemUpgrade* ItemInfo() const { return itemInfo; }  // of the dish, for an ingredient; or none
    HotelGeneratorUpgrade* Generatorinfo() const { return generatorInfo; }
    bool IsIngredient() const { return itemWhoseIngredientIAmRefData.itemUpgrade != HotelUpgradeType::None; }
    int ItemLevel() const { return itemLevel; }  // the dish's

    void StoreUpgradeLevel() override;

protected:
    void FindUpgradeInfo() override;

private:
    Ref<HotelItemUpgrade> itemInfo;
    Ref<HotelGeneratorUpgrade> generatorInfo;
    int itemLevel = 0;

    DESCRIBE(ItemUpgradeController, (BaseUpgradeController), (IsItemLinkedToGenerator, itemWhoseIngredientIAmRefData))
};
