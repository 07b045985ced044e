/*
 * Decides when the menu's button to the skins is visible and when it carries its attention mark.
 * CheckForSkinsUnlock runs on waking and again on the two events that can change its answer. The
 * mark also follows NewSkinAvailableEvent, and goes out when the window is opened.
 */
#include "meta/skins/skins_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/config/global_config.h"
#include "framework/windows/ui_manager.h"
#include "meta/menu/menu_button.h"
#include "meta/skins/skins_window.h"
#include "profile/game_events_node.h"

REGISTER(SkinsButton);

void SkinsButton::Wake() {
    EventsController::Subscribe<&SkinsButton::OnNewSkinAvailable>(this);
    EventsController::Subscribe<Game_Clear, &SkinsButton::CheckForSkinsUnlock>(this);
    EventsController::Subscribe<InsideEventStateChanged, &SkinsButton::CheckForSkinsUnlock>(this);
    // The events tell only of changes, so the state at the start has to be read here.
    CheckForSkinsUnlock();
}

void SkinsButton::CheckForSkinsUnlock() {
    const AtLevelData& opens = GlobalConfigManager::Main().SkinsUnlockLevel;
    GetComponent<MenuButton>()->Show(!GameEventsNode::IsInsideEvent() && opens.IsOpenByProgress(false));
    // Only ever turns the mark on. At any other level it is left alone, so a mark set for a new
    // skin survives this check.
    if (opens.IsCurrentLevel()) attentionIndicator->SetActive(true);
}

void SkinsButton::OnNewSkinAvailable(const NewSkinAvailableEvent& event) { attentionIndicator->SetActive(event.isAvailable); }

void SkinsButton::Open() {
    attentionIndicator->SetActive(false);
    UIManager::Show<SkinsWindow>();
}
