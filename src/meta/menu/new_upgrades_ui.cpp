/*
 * Remembers that an upgrade was obtained and reveals it once the last window closes and the menu
 * can be interacted with. Several upgrades obtained meanwhile share one reveal.
 */
#include "meta/menu/new_upgrades_ui.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/menu/menu_ui_controller.h"

REGISTER(NewUpgradesUI);

void NewUpgradesUI::Enabled() {
    SubscribeWhileEnabled<&NewUpgradesUI::OnUpgradeObtained>(this);
    SubscribeWhileEnabled<&NewUpgradesUI::OnWindowHide>(this);
}

void NewUpgradesUI::OnUpgradeObtained(const UpgradeObtainedEvent&) { _isDue = true; }

void NewUpgradesUI::OnWindowHide(const WindowHideEvent&) {
    if (UIManager::IsAnyWindowOpened() || !MenuUIController::Instance()->IsInteractable()) return;
    // The flag is read and cleared in one go, and only past the checks above, so a hide event that
    // comes too early leaves the reveal due.
    if (std::exchange(_isDue, false)) StartRoutine(Reveal());
}

// As at the beginning of a level.
Routine NewUpgradesUI::Reveal() {
    for (BaseUpgradeController* binding : Scenes::FindAllInScene<BaseUpgradeController>()) binding->Refresh();
    co_await _entities.CheckForEntitiesUpgrades();
}
