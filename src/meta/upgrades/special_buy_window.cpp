/*
 * Sells one upgrade for in-game resources and then shows its result in the hotel. Init reads the
 * saved level and the config, and leaves the offer in _price and _isForSale, which the button
 * press relies on. A press pays, raises the level, closes the window and lets the station in the
 * scene play its effect. A service purchase of the same type joins at the closing step, so nothing
 * is paid or levelled up here in that case.
 */
#include "meta/upgrades/special_buy_window.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/purchase_events.h"
#include "events/while_enabled.h"
#include "framework/core/log.h"
#include "framework/layout/text_icons.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(SpecialBuyWindow);

namespace {

constexpr double EffectSeconds = 0.5;  // of sparks, before the new look is there

std::string PriceText(const std::vector<ResourceRewardInfo>& price) {
    std::string text;
    for (const ResourceRewardInfo& part : price) text += TextIcons::GetIconCode(part.Type) + std::to_string(part.Value);
    return text;
}

// The targeted update goes out only after the sparks have had their half second.
Routine PlayUpgradeEffect(Ref<BaseUpgradeController> station, HotelUpgradeType type) {
    station->PlayUpgradeEffect();
    co_await Seconds(EffectSeconds);
    EventsController::Fire(TargetedEntityUpdate{type});
}

// Without a running test of this kind nothing is sent or logged.
void ReportToTest() {
    const auto* test = BehaviorsManager::RunningTest<MechanicsUnlockBehavior>();
    if (!test) return;
    const std::string payer = BalanceNode::Data().IsMadeFirstPurchase ? "1" : "0";
    AnalyticsManager::SendEventMechanicsUnlock(test->Name, test->Variant(), "show", payer, "none");
    Log::Info<SpecialBuyWindow>("!!!!!!! SEND purchase event for MechUnlock_2 test!!!!!!");
    Log::Info<SpecialBuyWindow>("!!!!!!! conversion = show !!!!!!");
    Log::Info<SpecialBuyWindow>("!!!!!!! Is Payer = " + payer + " !!!!!!");
    Log::Info<SpecialBuyWindow>("!!!!!!! Metric Param = none !!!!!!");
}

}  // namespace

void SpecialBuyWindow::Show(HotelUpgradeType upgradeType) {
    Init(upgradeType);
    GetComponent<WindowStateController>()->Show();
}

void SpecialBuyWindow::Init(HotelUpgradeType specialType) {
    _specialType = specialType;
    inAppPrice->Object().SetActive(false);
    const LocationConfig* location = LocationConfig::Instance();
    const UpgradeSaveToken* saved = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), specialType, 0);
    // The number 0 has to match in the save, in the config and in the later level-up, or the
    // window would show one station and raise another.
    _specialInfo = location && location->HotelUpgrades() ? location->HotelUpgrades()->GetUpgradeConfigByType(specialType, 0) : nullptr;
    if (!saved || !_specialInfo) return;
    // Levels count from 0, so with a maximum of 3 a saved level 1 is still for sale (2 < 3), and
    // level 2 is not (3 < 3 fails).
    _isForSale = saved->level + 1 < _specialInfo->GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation());
    // The flag adds 1 while there is something to sell, so texts and picture show the next level,
    // and at the end the level already owned.
    const int level = saved->level + _isForSale;
    if (_isForSale) _price = _specialInfo->GetPrice(level, false);
    purchaseButton->interactable = _isForSale;
    _priceText->SetText(_isForSale ? PriceText(_price) : Localization::Get("UpgradesWindowTab/MaxLevel"));
    title->SetText(Localization::Get("UpgradesWindowTab/" + _specialInfo->upgradeName));
    description->SetText(_specialInfo->GetDescription(level));
    picture->sprite = _specialInfo->GetLevel(level).upgradeSpriteUI;
}

void SpecialBuyWindow::Start() {
    // Show has already called Init; this fills the window when it was opened another way, or when
    // no config was found before.
    if (!_specialInfo) Init(_specialType);
}

void SpecialBuyWindow::Enabled() {
    // Disabled takes the handler off again, so that opening the window repeatedly doesn't make one
    // press count twice.
    purchaseButton->SetOnly(Bind<&SpecialBuyWindow::OnButtonClick>(this));
    SubscribeWhileEnabled<&SpecialBuyWindow::OnServiceInAppPurchase>(this);
}

void SpecialBuyWindow::Disabled() { purchaseButton->RemoveAll(); }

void SpecialBuyWindow::OnButtonClick() {
    if (!_isForSale) return;
    // Too few resources leave _isForSale as it is, so the player can press again after a visit to
    // the shop.
    if (!BalanceNode::IsEnoughResources(_price)) {
        UIManager::Show<ShopWindow>();
        return;
    }
    // Cleared before paying, so a second press ends at the first check. Only Init can set it
    // again.
    _isForSale = false;
    Pay();
    UpgradesNode::LevelUpUpgrade(ProgressNode::CurrentSelectedLocation(), _specialType, 0);
    ShowInHotel();
    ReportToTest();
}

void SpecialBuyWindow::Pay() const {
    for (const ResourceRewardInfo& part : _price) {
        BalanceNode::RemoveResource(part.Value, part.Type);
        // Each part is taken from the balance, but only gems above zero are reported as used.
        if (part.Type != ResourceType::Gems || part.Value <= 0) continue;
        AnalyticsManager::SendEventGemsUsed(EnumName(_specialType), part.Value);
    }
}

void SpecialBuyWindow::OnServiceInAppPurchase(const ServiceInAppPurchase& event) {
    if (event.hotelUpgradeType == _specialType) ShowInHotel();
}

// Closes the window first, then looks for the station; with none of this type in the scene,
// closing is all that happens.
void SpecialBuyWindow::ShowInHotel() {
    GetComponent<WindowStateController>()->ForcedHide();
    for (BaseUpgradeController* station : Scenes::FindAllInScene<BaseUpgradeController>())
        if (station->upgradeType == _specialType) {
            // The station runs the routine, not this window, which has just been told to hide.
            // Only the first match plays it.
            station->StartRoutine(PlayUpgradeEffect(station, _specialType));
            return;
        }
}
