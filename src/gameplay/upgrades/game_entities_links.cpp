/*
 * Gathers the rooms and stations of the scene that follow upgrades and brings their looks up to
 * the saved levels, either in a timed reveal or at once. Both ways first call GrabEntitiesLinks,
 * which fills and sorts the list a single time. The reveal picks its stations and rooms by the
 * isJustUpgraded flag of their controllers, which is set elsewhere and which nothing here clears.
 * Stations come first, in RevealOrder, and the rooms follow together.
 */
#include "gameplay/upgrades/game_entities_links.h"

#include <algorithm>

#include "engine/core/scenes.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

namespace {

// Game seconds that the player gets to see the effect, and then the new look.
constexpr double EffectDelay = 0.5, FastEffectDelay = 0.2;

// Stations of these three orders take over their level in Apply, but their controller isn't asked
// for new art.
bool HasArt(RevealOrder order) {
    return order != RevealOrder::ItemUsers && order != RevealOrder::ProductionResources && order != RevealOrder::Reception;
}

// A station or room without a controller counts as not new.
bool IsNew(const BaseUpgradeController* binding) {
    return binding && binding->isJustUpgraded;
}

}  // namespace

const std::vector<Ref<GuestRoom>>& GameEntitiesLinks::GetGuestRooms() {
    // As long as no room has been found, each call searches again; after that the list stays as it
    // is.
    if (guestRooms.empty())
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) guestRooms.push_back(room);
    return guestRooms;
}

void GameEntitiesLinks::GrabEntitiesLinks() {
    // The flag is set before the work, so later calls return here and stations that join the scene
    // afterwards are not in the list.
    if (std::exchange(linksGrabbed, true)) return;
    GetGuestRooms();
    bool hasReception = false;
    for (Component* component : Scenes::FindAllInScene<Component>()) {
        const UpgradableKind* kind = UpgradableKind::Of(*component);
        // The parts of the desk share one upgrade.
        if (!kind || (kind->order == RevealOrder::Reception && std::exchange(hasReception, true))) continue;
        entities.push_back({component, kind});
    }
    // The sort goes by the order in which RevealOrder declares its values. It must be stable:
    // stations of the same order stay as they were found, and FollowsItsLike compares neighbours.
    std::stable_sort(entities.begin(), entities.end(), [](const Entity& a, const Entity& b) { return a.kind->order < b.kind->order; });
}

// None also when the station has gone since the list was made.
BaseUpgradeController* GameEntitiesLinks::Entity::Binding() const {
    return station ? kind->binding(*station) : nullptr;
}

void GameEntitiesLinks::Entity::Apply() const {
    if (!station) return;
    // The station takes over its level before the art is drawn.
    kind->apply(*station);
    if (BaseUpgradeController* binding = Binding(); binding && HasArt(kind->order)) binding->ApplyUpgradeArt();
}

Routine GameEntitiesLinks::CheckForEntitiesUpgrades() {
    GrabEntitiesLinks();
    for (std::size_t i = 0; i < entities.size(); i++) {
        // The binding is fetched anew at each step, because the routine pauses between them and a
        // station may be gone by then; Apply checks for that too.
        if (!IsNew(entities[i].Binding())) continue;
        entities[i].Binding()->PlayUpgradeEffect();
        SoundFXController::Play(SoundType::UpgradeAppear);
        co_await Seconds(EffectDelay);
        entities[i].Apply();
        // This wait comes after the new look and depends on the station just shown, not on the
        // next one.
        co_await Seconds(FollowsItsLike(i) ? FastEffectDelay : EffectDelay);
    }

    int newRooms = 0;
    for (const Ref<GuestRoom>& room : guestRooms) {
        if (!room || !IsNew(room->upgradeController)) continue;
        room->upgradeController->PlayUpgradeEffect();
        if (newRooms++ == 0) SoundFXController::Play(SoundType::UpgradeAppear);  // once for all
    }
    // Rooms start their effects together and change their looks together. Both waits run even if
    // no room is new, so a reveal with nothing to show still takes 0.5 + 0.5 = 1 second.
    co_await Seconds(EffectDelay);
    for (const Ref<GuestRoom>& room : guestRooms)
        if (room && IsNew(room->upgradeController)) room->upgradeController->ApplyVisualUpgrades();
    co_await Seconds(EffectDelay);
}

// A row of services that share one upgrade is shown quickly.
bool GameEntitiesLinks::FollowsItsLike(std::size_t index) const {
    // The first timed service counts as following, and each later one is compared with its
    // neighbour before it, new or not. Three new ones with the upgrades A, A, B therefore wait
    // 0.2, 0.2 and 0.5 seconds.
    if (entities[index].kind->order != RevealOrder::TimedServices) return false;
    if (index == 0 || entities[index - 1].kind->order != RevealOrder::TimedServices) return true;
    const BaseUpgradeController *own = entities[index].Binding(), *before = entities[index - 1].Binding();
    return own && before && own->upgradeType == before->upgradeType && own->upgradeNumber == before->upgradeNumber;
}

void GameEntitiesLinks::InstantlyApplyUpgrades() {
    GrabEntitiesLinks();
    // Doesn't look at isJustUpgraded. Complex generators are left out, and so are stations without
    // a binding, for which Apply would still call the kind's apply.
    for (const Entity& entity : entities)
        if (entity.kind->order != RevealOrder::ComplexGenerators && entity.Binding()) entity.Apply();
    for (const Ref<GuestRoom>& room : guestRooms)
        if (room && room->upgradeController) room->upgradeController->ApplyVisualUpgrades();
}
