/*
 * Ties a timed station to its upgrades: it listens for UpdateEntities and Game_Clear, and opens or
 * blocks itself by whether it's unlocked. Subclasses extend the virtual handlers.
 */
#include "stations/items/generator_entity_over_time.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(GeneratorEntityOverTime);

// Only the registration matters, which runs while static objects are initialised; nobody reads the
// value.
[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<GeneratorEntityOverTime, &GeneratorEntityOverTime::upgradeController, &GeneratorEntityOverTime::ApplyUpgradesToGenerator>(
        RevealOrder::TimedGenerators);

void GeneratorEntityOverTime::Wake() {
    PlayableEntityOverTime::Wake();
    // Both handlers are virtual, so a subclass overrides them and needn't subscribe again.
    EventsController::Subscribe<Game_Clear, &GeneratorEntityOverTime::OnGameClear>(this);
    EventsController::Subscribe<UpdateEntities, &GeneratorEntityOverTime::OnUpdateEntities>(this);
}

void GeneratorEntityOverTime::OnUpdateEntities() {
    if (!upgradeController->isJustUpgraded) ApplyUpgradesToGenerator();
}

void GeneratorEntityOverTime::ApplyUpgradesToGenerator() {
    const bool isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    SetForcedBlock(!isOpen);
}
