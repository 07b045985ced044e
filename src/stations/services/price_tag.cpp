#include "stations/services/price_tag.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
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
    if (Input::Touches().empty() || isLevelBusy || isDecorating || UIManager::IsAnyWindowOpened()) return;
    const auto isHit = [this](const Touch& touch) { return IsHit(touch); };
    if (std::ranges::any_of(Input::Touches(), isHit)) UIManager::Show(WindowsEnum::SpecialBuyWindow);
}

bool PriceTag::IsHit(const Touch& touch) const {
    if (touch.phase != Touch::Phase::Began || Pointing::IsOverInterface(touch)) return false;
    const Collider2D* hit = Pointing::ColliderAt(touch.position);
    return hit && &hit->Object() == &Object();
}
