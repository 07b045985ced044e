/*
 * Keeps the look of stations in step with their upgrades. The generator's lock is set on waking
 * and again on UpdateEntities, while the fish art changes only when its OnEntityUpdate is called.
 */
#include "gameplay/upgrades/upgrade_listener.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(ComplexGeneratorUpgrader);
REGISTER(UpgradeListener);
REGISTER(RollingFishArt);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<ComplexGeneratorUpgrader, &ComplexGeneratorUpgrader::upgradeController, &ComplexGeneratorUpgrader::SetUnlocked>(
        RevealOrder::ComplexGenerators);

void ComplexGeneratorUpgrader::Wake() {
    SetUnlocked();
    EventsController::Subscribe<UpdateEntities, &ComplexGeneratorUpgrader::OnUpdateEntities>(this);
}

void ComplexGeneratorUpgrader::OnUpdateEntities() {
    // While isJustUpgraded is set, the event leaves the old look standing. SetUnlocked can still
    // be called directly, and it is also handed to UpgradableKind above.
    if (upgradeController && !upgradeController->isJustUpgraded) SetUnlocked();
}

void ComplexGeneratorUpgrader::SetUnlocked() {
    // Without a controller the generator shows as locked.
    ShowLock(upgradeController && upgradeController->IsUnlocked(), Unlocked, Locked);
}

void RollingFishArt::OnEntityUpdate() {
    const int level = upgradeRef->Level();
    // at() throws for a level outside the list, so positionShift needs an entry for level 0 too:
    // three entries serve levels 0 to 2. The sticks know just two looks, wood at level 0 and metal
    // above it.
    Object().SetLocalPosition(positionShift.at(level));
    longStickSprite->sprite = level > 0 ? metalLongStick : woodLongStick;
    shortStickSprite->sprite = level > 0 ? metalShortStick : woodShortStick;
}
