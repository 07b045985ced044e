/*
 * Sells a booster pack or a life for gems or a rewarded video. Each Show overload fills the shared
 * widgets and binds the video button to its own handler, then ends in Open, which binds the
 * purchase and shows the window. The booster field tells Buy which offer is on, with None meaning
 * a life. Close sets _isServed, which the purchase and both video requests check first, so a
 * window that is closing starts nothing new. The video callbacks are static and hold only a Ref,
 * so they can pay after the window has gone.
 */
#include "meta/results/extra_game_window.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/booster_config.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/level_start_window.h"
#include "meta/store/shop_window.h"
#include "profile/ads_node.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "services/max_controller.h"

REGISTER(ExtraGameWindow);

namespace {

// The price of one life.
int LifePrice() {
    // A generic lambda, so that one formula reads both the event table and the global one. With a
    // LivePrice of 20 and a LiveRestoreAmount of 3 the result is 60.
    const auto price = [](const auto& table) { return table.LivePrice * table.LiveRestoreAmount; };
    return GameEventsNode::IsInsideEvent() ? price(GameEventsConfigManager::Main()) : price(GlobalConfigManager::Main());
}

bool HasAllLives() { return GameEventsNode::IsInsideEvent() ? LivesNode::IsMaxEventLives() : LivesNode::IsMaxLives(); }

// Whether the player is in an event is asked when the life is given. For a video that is when the
// reward arrives, not when the window was opened.
void AddLife() {
    if (GameEventsNode::IsInsideEvent()) LivesNode::AddEventLive();
    else LivesNode::AddLive();
}

void OpenShop() { UIManager::Show<ShopWindow>(); }

// The comparison is strict: with a limit of 3, counters 0, 1 and 2 still allow a video, and 3 does
// not.
bool MayWatchForLife() { return AdsNode::Data().FreeLivesCounter < GlobalConfigManager::Main().RewardLivesLimit; }

}  // namespace

// The type must have a config entry, because info is used without a null check. The text keys are
// built from the enum's name, so a new booster needs both a title and a description under that
// name.
void ExtraGameWindow::Show(BoosterType type) {
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(type);
    booster = type;
    boosterHolder->SetActive(true);
    resourceHolder->SetActive(false);
    eventLivesHolder->SetActive(false);
    title->SetKey("BoostersTab/" + EnumName(type));
    description->SetKey("AdditionalWindowTab/Description" + EnumName(type));
    boosterImage->sprite = BoostersNode::GetSprite(type, "big");
    amountText->SetText("x" + std::to_string(info->PackAmount));
    priceText->SetText(std::to_string(info->Price));

    // A booster is offered either for gems or for a video, so exactly one of the two buttons is
    // visible.
    const bool isForVideo = BoostersNode::IsBoosterForAds(type);
    actionButton->Object().SetActive(!isForVideo);
    adButton->Object().SetActive(isForVideo);
    adButton->SetOnly(Bind<&ExtraGameWindow::WatchForBoosters>(this));
    Open();
}

// The string is ignored: whether event lives or ordinary ones are meant follows from the player's
// present state. Unlike the booster offer, the video can stand beside the purchase here, as long
// as the limit isn't reached.
void ExtraGameWindow::Show(const std::string&) {
    const bool isInsideEvent = GameEventsNode::IsInsideEvent();
    boosterHolder->SetActive(false);
    resourceHolder->SetActive(!isInsideEvent);
    eventLivesHolder->SetActive(isInsideEvent);
    title->SetKey("AdditionalWindowTab/LivesGone");
    description->SetKey("AdditionalWindowTab/Lives");
    priceText->SetText(std::to_string(LifePrice()));
    adButton->Object().SetActive(MayWatchForLife());
    adButton->SetOnly(Bind<&ExtraGameWindow::WatchForLife>(this));
    Open();
}

void ExtraGameWindow::Open() {
    actionText->SetKey("AdditionalWindowTab/BuyBtn");
    actionButton->SetOnly(Bind<&ExtraGameWindow::Buy>(this));
    auto* controller = GetComponent<WindowStateController>();
    // In a running level the game has to wait behind the window, so the pause is switched on
    // before the window shows. The main menu needs none.
    if (Scenes::ActiveName() != "MainMenu") controller->EnablePause(true);
    controller->Show();
}

void ExtraGameWindow::Close() {
    // Set before hiding, so that a tap arriving while the window leaves already finds it served.
    _isServed = true;
    GetComponent<WindowStateController>()->ForcedHide();
}

// Asked anew at each update, since a video can become available or run out while the window is
// open.
void ExtraGameWindow::Update() { adButton->interactable = MaxController::Instance().IsRewardedVideoAvailable(); }
void ExtraGameWindow::Disabled() { actionButton->RemoveAll(); }

void ExtraGameWindow::Buy() {
    if (_isServed) return;  // tapped twice
    if (booster == BoosterType::None) BuyLife();
    else BuyBoosters();
}

void ExtraGameWindow::BuyLife() {
    // Lives may have filled up since the window opened. Then it closes without taking gems.
    if (HasAllLives()) return Close();
    const bool isInsideEvent = GameEventsNode::IsInsideEvent();
    const int level = isInsideEvent ? GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel : ProgressNode::TotalLevelsPassed();
    // When the gems don't suffice, the window stays open and unserved beneath the shop, so the
    // player can come back and buy. The level goes only into the analytics record.
    if (!Pay(LifePrice(), isInsideEvent ? "RestoreEventLives" : "RestoreLives", level)) return OpenShop();
    AddLife();
    Close();
    UIManager::Show<LevelStartWindow>();
}

void ExtraGameWindow::BuyBoosters() {
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(booster);
    if (!Pay(info->Price, EnumName(booster), ProgressNode::TotalLevelsPassed())) return OpenShop();
    BoostersNode::AddBooster(booster, info->PackAmount, 0);
    AnalyticsNode::AddPurcasedBoostersStat(info->PackAmount);
    Close();
}

// False if the gems don't suffice.
bool ExtraGameWindow::Pay(int price, const std::string& item, int level) {
    // Checked first, so a refused payment neither reports a purchase nor touches the balance.
    if (!BalanceNode::CanSpend(price, ResourceType::Gems)) return false;
    AnalyticsManager::SendEventGemsUsed(item, price, level);
    BalanceNode::RemoveGems(price, true);
    return true;
}

void ExtraGameWindow::WatchForLife() {
    // Availability is checked again because the button only knows the state of the last update.
    // The callback has no owner and captures a Ref, which lets it run after the window has gone.
    if (!_isServed && MaxController::Instance().IsRewardedVideoAvailable())
        MaxController::Instance().TryShowRewardedVideo("FreeLife", Bind(nullptr, [window = Ref(this)](AdState state) { OnLifeVideo(window, state); }));
}

// A video may need some seconds to begin. What it has earned is given even if the player has closed the window by then.
void ExtraGameWindow::OnLifeVideo(Ref<ExtraGameWindow> window, AdState state) {
    if (state != AdState::RewardReceived) return;
    // Counted before MayWatchForLife is asked below, so that the answer includes this video.
    AdsNode::RewardLiveUsed();
    AddLife();
    // The life is already given here. A player who has left the window isn't thrown into the level
    // start window.
    if (!window || window->IsLeaving()) return;
    window->adButton->Object().SetActive(MayWatchForLife());
    window->Close();
    UIManager::Show<LevelStartWindow>();
}

void ExtraGameWindow::WatchForBoosters() {
    if (!_isServed && MaxController::Instance().IsRewardedVideoAvailable())
        MaxController::Instance().TryShowRewardedVideo(
            "BoosterForReward", Bind(nullptr, [window = Ref(this), type = booster](AdState state) { OnBoosterVideo(window, type, state); }));
}

void ExtraGameWindow::OnBoosterVideo(Ref<ExtraGameWindow> window, BoosterType type, AdState state) {
    if (state != AdState::RewardReceived) return;
    // Taken once, before anything is given: it decides both whether the booster is activated and
    // whether there is still a window to close. The pack and the event don't depend on it.
    const bool isOpen = window && !window->IsLeaving();
    BoostersNode::AddBooster(type, BoosterConfigManager::Get(type)->PackAmount, 0);
    if (isOpen) BoostersNode::ActivateBooster(type);  // it is for the level that is about to begin
    EventsController::Fire(AdForPrebooster{});
    if (isOpen) window->Close();
}
