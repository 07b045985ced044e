/*
 * Offers to clean a room at once for gems, through a bubble taken from a pool. Activate stores the
 * price and both callbacks and shows the bubble; a tap leads to Pay, and running out leads to
 * OnExpired. A set _actionBubble means that the offer still stands, and whichever of the two
 * clears it first reports the end.
 */
#include "gameplay/hotel/instant_cleaning_view.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "profile/balance_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(InstantCleaningView);

InstantCleaningSettings InstantCleaningView::Settings() {
    // A running test wins over the hotel's own settings; a location that isn't found gets default
    // ones.
    if (auto* test = BehaviorsManager::RunningTest<InstantCleaningBehavior>()) return test->GetSettings();
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    return hotel ? hotel->InstantCleaning : InstantCleaningSettings();
}

ActionBubbleView& InstantCleaningView::Activate(const InstantCleaningSettings& settings, Action<> onPaid, Action<> onEnded) {
    Deactivate();  // a lesson may offer what the hotel offers already
    // Kept so that Pay charges the same price that the bubble shows.
    price = settings.GemPricePerClean;
    _onPaid = std::move(onPaid);
    _onEnded = std::move(onEnded);
    _actionBubble = ActionBubbleView::Pool->GetFromPool()->GetComponent<ActionBubbleView>();
    _actionBubble->Init(_bubbleAttach, LocationConfig::Instance()->assistIcons.at("gemX"), settings.ShowBubbleSettings, Bind<&InstantCleaningView::Pay>(this),
                        Bind<&InstantCleaningView::OnExpired>(this), {}, std::to_string(price));
    return *_actionBubble;
}

// The bubble can still be tapped while it vanishes.
void InstantCleaningView::Pay() {
    if (!_actionBubble) return;
    // Too few gems leave the offer standing, so it can be tapped again after a purchase.
    if (!BalanceNode::CanSpend(price, ResourceType::Gems)) return UIManager::Show(WindowsEnum::InLevelBuyWindow);
    // Cleared before Complete is called: should the bubble report its end from there, OnExpired
    // finds nothing and _onEnded runs only once.
    std::exchange(_actionBubble, nullptr)->Complete();
    AnalyticsManager::SendEventGemsUsed("InstantCleaning", price);
    BalanceNode::RemoveGems(price, true);
    GuestRoom* room = GetComponent<GuestRoom>();
    room->MakeDirty(false);
    room->CleanAllTriggersState();
    _onPaid();
    _onEnded();
}

void InstantCleaningView::Deactivate() {
    if (_actionBubble) _actionBubble->ForceEnd();
}

void InstantCleaningView::OnExpired() {
    if (std::exchange(_actionBubble, nullptr)) _onEnded();
}
