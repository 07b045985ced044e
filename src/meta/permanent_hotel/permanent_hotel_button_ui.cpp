/*
 * Keeps the menu's button to the permanent hotel in step with the profile. Start subscribes to the
 * events that can change the answer and then runs the full check once itself. That check shows or
 * hides the button and refreshes the mark, while a change of keys refreshes the mark alone. A
 * click asks for the hotel's scene and tells the game that the current hotel was left.
 */
#include "meta/permanent_hotel/permanent_hotel_button_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/config/permanent_hotel_config.h"
#include "framework/core/log.h"
#include "framework/services/scenes_manager.h"
#include "meta/menu/menu_button.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(PermanentHotelButtonUI);

namespace {

using ZoneData = PermanentHotelConfigLite::ZoneData;

bool CanPayKeys(int keys) { return BalanceNode::CanSpend(keys, ResourceType::Keys); }

// An unowned zone that is on sale is judged by its own price alone: with 5 keys and a zone for 8
// the answer is false, even if a decoration in it costs 3. Otherwise one decoration is enough that
// is known to the profile, not yet bought, open by progress and within the keys.
bool IsSomethingAffordable(const ZoneData& zone) {
    const PermanentHotelZoneSaveToken* record = DecorationsNode::GetPermanentHotelZoneById(zone.zoneId);
    if (record && !record->isOwned && !zone.isComingSoon) return CanPayKeys(zone.zoneKeysPrice);
    return std::ranges::any_of(zone.decorations, [&](const PermanentHotelConfigLite::DecorationPartData& part) {
        const DecorationsTypeData* decoration = DecorationsNode::GetPermanentHotelDecorationById(zone.zoneId, part.decorationId);
        return decoration && !decoration->isPurchased && part.levelOpen.IsOpenByProgress(false) && CanPayKeys(part.decorationKeysPrice);
    });
}

}  // namespace

void PermanentHotelButtonUI::Start() {
    EventsController::Subscribe<BehaviorsInitializedEvent, &PermanentHotelButtonUI::CheckForPermanentHotelButtonUnlocked>(this);
    EventsController::Subscribe<Game_Clear, &PermanentHotelButtonUI::CheckForPermanentHotelButtonUnlocked>(this);
    EventsController::Subscribe<InsideEventStateChanged, &PermanentHotelButtonUI::CheckForPermanentHotelButtonUnlocked>(this);
    EventsController::Subscribe<ProfileReplaced, &PermanentHotelButtonUI::CheckForPermanentHotelButtonUnlocked>(this);
    EventsController::Subscribe<KeysAmountChangedEvent, &PermanentHotelButtonUI::CheckForAvailableDecorations>(this);
    CheckForPermanentHotelButtonUnlocked();
}

void PermanentHotelButtonUI::CheckForPermanentHotelButtonUnlocked() {
    const bool isInEvent = GameEventsNode::IsInsideEvent(), isReached = GlobalConfigManager::Main().PermanentHotelUnlockLevel.IsOpenByProgress(false);
    const bool isEnabled = !isInEvent && isReached && DecorationsNode::KnowsPermanentHotel();
    Log::Info(this, std::string("Permanent hotel enabled - ") + (isEnabled ? "True" : "False"));
    if (!isEnabled) Log::Info(this, "Permanent hotel unavailable, reasons:");
    if (isInEvent) Log::Info(this, "Inside event");
    if (!isReached) Log::Info(this, "Not enough progress");
    GetComponent<MenuButton>()->Show(isEnabled);
    // Progress can open a decoration without any change of keys, so the mark is refreshed here
    // too.
    CheckForAvailableDecorations();
}

void PermanentHotelButtonUI::CheckForAvailableDecorations() {
    attentionIndicator->SetActive(std::ranges::any_of(PermanentHotelConfigLite::Instance().zonesData, IsSomethingAffordable));
}

void PermanentHotelButtonUI::OnClicked() {
    // The callback uses nothing of this button and is bound to no object, so it does not depend on
    // the button still being there.
    ScenesManager::GoToScene("Hotel_Permanent", Bind(nullptr, [] { EventsController::Fire(LocationChangeEvent{}); }));
    EventsController::Fire(HotelLeft{});
    TutorialWindow::CloseWindow();
}
