#include "meta/menu/new_upgrades_ui.h"

#include <vector>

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

Routine NewUpgradesUI::Reveal() {
    constexpr double EffectDelay = 0.5;  // seconds, as at the beginning of a level
    std::vector<Ref<BaseUpgradeController>> improved;
    for (BaseUpgradeController* binding : Scenes::FindAllInScene<BaseUpgradeController>())
        if (binding->HasNewLevel()) improved.push_back(binding);
    for (BaseUpgradeController* binding : improved) binding->PlayUpgradeEffect();
    co_await Seconds(EffectDelay);
    for (BaseUpgradeController* binding : improved)
        if (binding && binding->HasNewLevel()) binding->ShowNewLevel();
}
