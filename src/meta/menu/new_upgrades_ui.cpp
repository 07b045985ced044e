#include "meta/menu/new_upgrades_ui.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/menu/menu_ui_controller.h"

REGISTER(NewUpgradesUI);

void NewUpgradesUI::Enabled() {
    EventsController::Subscribe<&NewUpgradesUI::OnUpgradeObtained>(this);
    EventsController::Subscribe<&NewUpgradesUI::OnWindowHide>(this);
}

void NewUpgradesUI::Disabled() {
    EventsController::Unsubscribe<&NewUpgradesUI::OnUpgradeObtained>(this);
    EventsController::Unsubscribe<&NewUpgradesUI::OnWindowHide>(this);
}

void NewUpgradesUI::OnUpgradeObtained(const UpgradeObtainedEvent&) { _isDue = true; }

void NewUpgradesUI::OnWindowHide(const WindowHideEvent&) {
    if (UIManager::IsAnyWindowOpened() || !MenuUIController::Instance()->IsInteractable()) return;
    if (std::exchange(_isDue, false)) StartRoutine(Reveal());
}

// As at the beginning of a level.
Routine NewUpgradesUI::Reveal() {
    for (BaseUpgradeController* binding : Scenes::FindAllInScene<BaseUpgradeController>()) binding->Refresh();
    co_await _entities.CheckForEntitiesUpgrades();
}
