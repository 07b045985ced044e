/*
 * Decides whether the menu's decoration button is shown and whether its mark is lit. Both are
 * worked out afresh from the profile at the start and after each event that can change the answer,
 * so nothing is remembered between calls.
 */
#include "meta/decoration/decoration_button_ui.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/config/global_config.h"
#include "meta/decoration/decoration_offers.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

REGISTER(DecorationButtonUI);

void DecorationButtonUI::Enabled() {
    // The event follows from GameEnd's parameter. Initialize takes none, so the lines below have
    // to name theirs.
    SubscribeWhileEnabled<&DecorationButtonUI::GameEnd>(this);
    SubscribeWhileEnabled<LocationInited, &DecorationButtonUI::Initialize>(this);
    SubscribeWhileEnabled<InsideEventStateChanged, &DecorationButtonUI::Initialize>(this);
    SubscribeWhileEnabled<DecorationModeStateChanged, &DecorationButtonUI::Initialize>(this);
}

void DecorationButtonUI::Initialize() {
    CheckForDecorationUnlock();
    CheckForIndicator();
}

void DecorationButtonUI::GameEnd(const Game_Clear& event) {
    // A lost level is ignored, for it opens nothing.
    if (event.win) Initialize();
}

void DecorationButtonUI::CheckForDecorationUnlock() {
    const bool isOpen = !GameEventsNode::IsInsideEvent() && GlobalConfigManager::Main().DecorationsUnlockLevel.IsOpenByProgress(false);
    // Hidden inside a live event, below the unlock level, or in a hotel whose table of decorations
    // is empty.
    GetComponent<MenuButton>()->Show(isOpen && !HotelDecorations::DataOf(ProgressNode::CurrentSelectedLocation()).empty());
}

void DecorationButtonUI::CheckForIndicator() { _attentionIndicator->SetActive(CanGetAnyLook(ProgressNode::CurrentSelectedLocation())); }

void DecorationButtonUI::HideIndicator() { _attentionIndicator->SetActive(false); }
