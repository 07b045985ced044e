/*
 * Keeps each controller's level in step with the saved one and decides whether a new look appears
 * now or waits for a reveal. TakeOverLevel accepts the saved level silently; Refresh compares it
 * with the level known so far and sets isJustUpgraded if they differ. Refresh then has the
 * subclass find its definition, applies the art unless a reveal is due, and fits the collider.
 * Services, generators and items differ in how they find the definition and in what they do with
 * levels beyond their art.
 */
#include "gameplay/upgrades/upgrade_controllers.h"

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/ui/collider.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "profile/upgrades_node.h"

REGISTER(ColliderInfo);
REGISTER(BaseUpgradeController);
REGISTER(ServiceUpgradeController);
REGISTER(GeneratorUpgradeController);
REGISTER(ItemUpgradeController::ItemWhoseIngredientIAm);
REGISTER(ItemUpgradeController);

namespace {

// A level outside the list hides all the art; callers that want the last piece to stay must limit
// the level first.
void ShowOnly(const std::vector<Ref<SceneObject>>& art, int level) {
    for (std::size_t i = 0; i < art.size(); i++)
        if (art[i]) art[i]->SetActive(static_cast<int>(i) == level);
}

}  // namespace

void BaseUpgradeController::Wake() {
    TakeOverLevel();
    // A game start can lead to a reveal, while a hotel that changes hands takes its levels over
    // without one.
    EventsController::Subscribe<GameStartEvent, &BaseUpgradeController::Refresh>(this);
    EventsController::Subscribe<HotelChangesHands, &BaseUpgradeController::TakeOverLevel>(this);
}

void BaseUpgradeController::TakeOverLevel() {
    // Setting the level first leaves StoreUpgradeLevel no difference to find, so isJustUpgraded
    // becomes false and the art is applied at once.
    _currentLevel = GetSavedUpgradeLevel();
    Refresh();
}

void BaseUpgradeController::Refresh() {
    // This has to come first: the steps below use the level and the flag that it sets.
    StoreUpgradeLevel();
    FindUpgradeInfo();
    if (!isJustUpgraded) ApplyUpgradeArt();
    AdjustColliderOffset();
}

int BaseUpgradeController::GetSavedUpgradeLevel() const {
    return SavedUpgradeLevel(upgradeType, upgradeNumber);
}

void BaseUpgradeController::StoreUpgradeLevel() {
    const int saved = GetSavedUpgradeLevel();
    // With level 1 known and 2 saved, the flag is set and the level becomes 2, so the numbers are
    // new while the art still waits. A second call finds 2 and 2 and clears the flag. Any
    // difference counts, a lower level too.
    isJustUpgraded = upgradeWithEffect && saved != _currentLevel;
    _currentLevel = saved;
}

void BaseUpgradeController::AdjustColliderOffset() {
    if (colliderInfos.empty() || !_collider) return;
    // A list that isn't empty needs an entry for each level that can be reached, since at() throws
    // beyond the end.
    const ColliderInfo& info = colliderInfos.at(_currentLevel);
    _collider->offset = info.offset;
    _collider->size = info.size;
}

// The number is passed in because services ask for definition 0 whatever their own upgradeNumber,
// and generators for their own.
bool BaseUpgradeController::IsOpen(int definitionNumber) const {
    const HotelUpgradeBase* upgrade = FindUpgrade(upgradeType, definitionNumber);
    return upgrade && UpgradesNode::IsOpen(*upgrade);
}

void ShowLock(bool isUnlocked, SceneObject* unlocked, SceneObject* locked) {
    if (unlocked) unlocked->SetActive(isUnlocked);
    if (locked) locked->SetActive(!isUnlocked);
}

// Services

void ServiceUpgradeController::FindUpgradeInfo() {
    // The number isn't used here, only the type. Without a reveal pending, the visual upgrades are
    // applied here as well; otherwise they are left to whoever runs the reveal.
    serviceInfo = FirstUpgradeOfType<HotelServiceUpgrade>(upgradeType);
    if (!serviceInfo) Log::Info(this, "ServiceInfo not found for " + EnumName(upgradeType));
    else if (!isJustUpgraded) ApplyVisualUpgrades();
}

const HotelServiceUpgrade::ServiceUpgradeLevel* ServiceUpgradeController::serviceUpgradeLevel() const {
    return serviceInfo ? &serviceInfo->GetLevel(Level()) : nullptr;
}

void ServiceUpgradeController::PlayUpgradeEffect() {
    if (upgradeEffectParticles) upgradeEffectParticles->Play();
}

void ServiceUpgradeController::ApplyUpgradeArt() {
    ShowOnly(upgradeLevelArt, Level());
}

// Generators

void GeneratorUpgradeController::TakeOverLevel() {
    // Must be set before the base call, which already applies the art and reads it. A Refresh at
    // game start doesn't change it, so with grabItemUpgradeInfo the art keeps this level.
    _itemLevel = GetSavedUpgradeLevel();
    BaseUpgradeController::TakeOverLevel();
}

void GeneratorUpgradeController::FindUpgradeInfo() {
    // None also when the definition found isn't one of a generator.
    generatorInfo = dynamic_cast<HotelGeneratorUpgrade*>(FindUpgrade(upgradeType, upgradeNumber));
}

const HotelGeneratorUpgrade::GeneratorUpgradeLevel* GeneratorUpgradeController::generatorLevelInfo() const {
    return generatorInfo ? &generatorInfo->GetLevel(Level()) : nullptr;
}

void GeneratorUpgradeController::PlayUpgradeEffect() {
    if (upgradeEffectParticles) upgradeEffectParticles->Play();
}

void GeneratorUpgradeController::ApplyUpgradeArt() {
    // With 3 pieces of art, level 5 shows index 2. Without any the index is -1, and ShowOnly has
    // nothing to go through.
    ShowOnly(upgradeLevelArt, std::min(grabItemUpgradeInfo ? _itemLevel : Level(), static_cast<int>(upgradeLevelArt.size()) - 1));
}

// Items

void ItemUpgradeController::StoreUpgradeLevel() {
    // The base still takes the new level; clearing the flag afterwards makes Refresh apply
    // everything at once.
    BaseUpgradeController::StoreUpgradeLevel();
    isJustUpgraded = false;
}

void ItemUpgradeController::FindUpgradeInfo() {
    // Just one of the two is looked up, and the other is reset, so nothing stays from an earlier
    // call.
    generatorInfo = IsItemLinkedToGenerator ? FirstUpgradeOfType<HotelGeneratorUpgrade>(upgradeType) : nullptr;
    itemInfo = IsItemLinkedToGenerator ? nullptr : FirstUpgradeOfType<HotelItemUpgrade>(upgradeType);
    // An ingredient needs a definition of its own before the dish is looked up. Then itemInfo
    // becomes the dish's, while a generatorInfo found above stays; itemLevel changes only on this
    // path.
    if (!IsIngredient() || (!generatorInfo && !itemInfo)) return;
    itemInfo = FirstUpgradeOfType<HotelItemUpgrade>(itemWhoseIngredientIAmRefData.itemUpgrade);
    itemLevel = SavedUpgradeLevel(itemWhoseIngredientIAmRefData.itemUpgrade, itemWhoseIngredientIAmRefData.upgradeNumber);
}
