/*
 * Registers the types of the player's own hotel and answers lookups in them: a zone by id, a
 * decoration within a zone, and the stage of the house.
 */
#include "framework/config/permanent_hotel_config.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/rows.h"

REGISTER(PermanentHotelConfig::GiftSettings);
REGISTER(PermanentHotelConfig);
REGISTER(PermanentZoneConfig::Life);
REGISTER(PermanentZoneConfig::ItemSettings);
REGISTER(PermanentZoneConfig::DecorationSet);
REGISTER(PermanentZoneConfig::DecorationType);
REGISTER(PermanentZoneConfig::ZoneConfig);
REGISTER(PermanentZoneConfig);
REGISTER(PermanentHotelConfigLite::DecorationPartData);
REGISTER(PermanentHotelConfigLite::ZoneData);
REGISTER(PermanentHotelConfigLite);

int PermanentHotelConfig::GetStage(int looks) const {
    // The stage is the number of thresholds reached: with 5, 12 and 20, having 12 looks gives 2.
    // Below the first threshold, or with none listed, it is 0.
    return static_cast<int>(std::ranges::count_if(HotelVisualUpgradeLevels, [&](int threshold) { return threshold <= looks; }));
}

const PermanentZoneConfig* PermanentHotelConfig::FindZone(int zoneId) const {
    const auto* zone = FindRow(_allZones, [](const Ref<PermanentZoneConfig>& one) { return one->Zone.Id; }, zoneId);
    // The row found is the list's Ref, so it is unwrapped to the zone itself.
    return zone ? zone->Get() : nullptr;
}

const PermanentZoneConfig::DecorationType* PermanentZoneConfig::FindDecoration(int decorationId) const {
    // Looks in this zone only, so the zone has to be found first.
    return FindRow(Zone.DecorationData, &DecorationType::Id, decorationId);
}
