/*
 * Looks on each Update for a tap on its object and opens the purchase window. During a level, taps
 * count only while it is being played without a tutorial; decorating or an open window blocks them
 * everywhere.
 */
#include "stations/services/price_tag.h"

#include "engine/core/register.h"
#include "engine/ui/pointing.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"

REGISTER(PriceTag);

void PriceTag::Wake() { EventsController::Subscribe<&PriceTag::OnDecorating>(this); }

void PriceTag::OnDecorating(const DecorationModeStateChanged& event) { isDecorating = event.IsEnabled; }

void PriceTag::Update() {
    const bool isLevelBusy = LevelRun::IsLevelStarted() && (LevelRun::IsTutorActive() || !LevelRun::IsPlaying());
    if (isLevelBusy || isDecorating || !Pointing::IsTapped(Object()) || UIManager::IsAnyWindowOpened()) return;
    UIManager::Show(WindowsEnum::SpecialBuyWindow);
}
