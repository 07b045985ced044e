/*
 * Works out what a link to an upgrade is worth, in gold and in patience, at the level saved for
 * that upgrade. Both methods go the same way: look the upgrade up as a generator, then as a
 * service, and ask the one found with its saved level. Where neither is found, the answer is 0.
 */
#include "gameplay/upgrades/upgrade_link.h"

#include "gameplay/upgrades/location_upgrades.h"

namespace {

// The upgrade, if it is of that kind.
template <class T>
const T* Find(const UpgradeLink& link, UpgradeEntity entity) {
    // A numbered upgrade of another class than T comes back null from the dynamic_cast, just like
    // a wrong entity, so the callers need only one test.
    if (link.entity != entity) return nullptr;
    return link.number ? dynamic_cast<const T*>(FindUpgrade(link.type, *link.number)) : FirstUpgradeOfType<T>(link.type);
}

// Without a number, the level is read under number 0.
int LevelOf(const UpgradeLink& link) { return SavedUpgradeLevel(link.type, link.number.value_or(0)); }

}  // namespace

int UpgradeLink::Gold() const {
    if (const auto* generator = Find<HotelGeneratorUpgrade>(*this, UpgradeEntity::Generator)) return generator->GetLevel(LevelOf(*this)).GetLinkedItemGold();
    if (const auto* service = Find<HotelServiceUpgrade>(*this, UpgradeEntity::Service)) return service->GetServiceGold(LevelOf(*this));
    return 0;
}

float UpgradeLink::Patience() const {
    if (const auto* generator = Find<HotelGeneratorUpgrade>(*this, UpgradeEntity::Generator)) return generator->GetPatienceTime(LevelOf(*this));
    if (const auto* service = Find<HotelServiceUpgrade>(*this, UpgradeEntity::Service)) return service->GetPatienceTime(LevelOf(*this));
    return 0;
}
