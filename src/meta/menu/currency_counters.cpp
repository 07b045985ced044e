/*
 * Fills the counters for the currencies and lets their tabs open the shop. The screen calls Init,
 * which finds the tab, hooks it up and shows the value; likes and crowns supply their own Amount.
 * The silver counter also compares the current main coin with silver, at Init, when a location is
 * ready and after a win, and shows or hides its tab accordingly.
 */
#include "meta/menu/currency_counters.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/layout_group.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/config/resource_config.h"
#include "framework/windows/ui_manager.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"

REGISTER(CurrencyUIController);
REGISTER(GoldUIController);
REGISTER(GemsUIController);
REGISTER(KeyUIController);
REGISTER(LikesUIController);
REGISTER(EventGoldUIController);
REGISTER(CrownUIController);
REGISTER(SilverUIController);

namespace {

void OpenShop() { UIManager::Show<ShopWindow>(); }

}  // namespace

void CurrencyUIController::Init() {
    if (!currencyTab) currencyTab = GetComponent<Button>();
    if (currencyTab) currencyTab->AddOnce(Bind<&OpenShop>());
    UpdateValueInfo();
}

int LikesUIController::Amount() const { return BalanceNode::Data().Likes; }

void CrownUIController::SetZoneConfig(const PermanentZoneConfig::ZoneConfig& zone) {
    // Only the address is kept, so the zone must outlive its use here. It is set before
    // UpdateValueInfo because Amount reads it.
    _currentZone = &zone;
    Object().SetActive(true);
    UpdateValueInfo();
}

int CrownUIController::Amount() const { return _currentZone ? DecorationsNode::GetCrownsAmount(*_currentZone) : 0; }

void SilverUIController::Init() {
    // First, since it may find the currencyTab that CheckForEnabled switches.
    CurrencyUIController::Init();
    CheckForEnabled();
}

// Its own object stays active, so that it hears of the next change.
void SilverUIController::CheckForEnabled() {
    const ResourceConfig::Resource* coin = ResourceConfigManager::CurrentMainCoin();
    // No main coin at all counts as not paid in silver.
    const bool isPaid = coin && coin->Key == ResourceType::Silver;
    if (ignoreLayout) ignoreLayout->ignoreLayout = !isPaid;
    if (currencyTab) currencyTab->Object().SetActive(isPaid);
}

void SilverUIController::Enabled() {
    CurrencyUIController::Enabled();
    SubscribeWhileEnabled<LocationInited, &SilverUIController::CheckForEnabled>(this);
    SubscribeWhileEnabled<&SilverUIController::OnGameClear>(this);
}

void SilverUIController::OnGameClear(const Game_Clear& event) {
    if (event.win) CheckForEnabled();
}
