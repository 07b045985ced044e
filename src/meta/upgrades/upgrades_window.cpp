/*
 * Lists the hotel's upgrades, shows the chosen one in detail and takes it from purchase through
 * delivery to receipt. Rows carry only type and number, _currentUpgradeConfig is the choice, and
 * State looks up its saved token anew each time. Refresh draws that token, and ShowAction leaves
 * in _buttonState what the next press will do, so drawing and pressing depend on each other. After
 * a press, a finished delivery or a closed shop the rows are filled again as well. While a
 * delivery runs, a call each second redraws its price and progress.
 */
#include "meta/upgrades/upgrades_window.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/resource_config.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_loader.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/timer_task.h"
#include "framework/time/timers_manager.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/location_config.h"
#include "meta/menu/currency_counters.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "meta/store/shop_window.h"
#include "meta/upgrades/upgrade_delivery_window.h"
#include "meta/upgrades/upgrade_views.h"
#include "profile/balance_node.h"
#include "profile/game_events_node.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/settings_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_manager.h"
#include "services/max_controller.h"
#include "ui/countdown_text.h"

REGISTER(UpgradesWindow);

namespace {

constexpr double MinutesPerGem = 15, MinutesPerVideo = 30;
constexpr double EffectSeconds = 5;
constexpr float LeastDifference = 0.01f;   // that is worth a row

std::string Term(const std::string& key) { return "UpgradesWindowTab/" + key; }

HotelName Hotel() { return ProgressNode::CurrentSelectedLocation(); }

// What was bought, for analytics.
std::string Description(const std::string& what, const UpgradeSaveToken& state) {
    // The saved level is the one before the purchase, so the level reported is the one being
    // bought: a saved 0 gives "Level: 1".
    return what + ":" + EnumName(state.upgradeType) + " Number: " + std::to_string(state.numberOfSameUpgradeType) + " Level: " + std::to_string(state.level + 1);
}

// The timer itself goes with its end.
void CompleteDelivery(const UpgradeSaveToken& state) {
    // A copy, not a reference, so that the id outlives the timer while ForceComplete is still
    // working with it.
    const std::string id = state.deliveryTimer->ActionId;
    TimersManager::Instance()->ForceComplete(id);
}

const std::string& ActiveConfig() { return LevelConfigLoader::Instance().currentActiveConfig; }

}  // namespace

// Special things appear once they are bought, and the inspector until he is paid off or comes no more.
bool UpgradesWindow::IsListed(const HotelUpgradeBase& upgrade, const UpgradeSaveToken& state) {
    // Comes first, so a retired upgrade leaves the list even if it is special and bought.
    if (upgrade.retiresAtLevel.IsOpenByProgress(true)) return false;
    if (upgrade.upgradeType == HotelUpgradeType::LocationSpecial) return state.level > 0;
    if (upgrade.upgradeType != HotelUpgradeType::Inspector) return true;
    const auto& bought = PurchasesNode::Data().PurchasedOffInspector;
    const auto hotel = bought.find(Hotel());
    // A hotel without an entry counts as not paid off.
    return hotel == bought.end() || !hotel->second;
}

// Each quarter of an hour begun costs a gem: 31 minutes cost 3, 15 cost 1. With next to nothing
// left it is still 1.
int UpgradesWindow::CalculateSpeedUpPrice(double minutes) { return std::max(1, static_cast<int>(std::ceil(minutes / MinutesPerGem))); }

void UpgradesWindow::Show() { GetComponent<WindowStateController>()->Show(); }

void UpgradesWindow::Start() {
    _goldImage->sprite = ResourceConfigManager::GetSprite(GameEventsNode::IsInsideEvent() ? ResourceType::EventGold : ResourceType::Gold);
    for (const Ref<CurrencyUIController>& currency : _wallet) currency->Init();
    // Of gold and event gold only the one in use stays in the wallet; its counterpart is hidden.
    const ResourceType absent = GameEventsNode::IsInsideEvent() ? ResourceType::Gold : ResourceType::EventGold;
    for (const Ref<CurrencyUIController>& currency : _wallet)
        if (currency->Type() == absent) currency->Object().SetActive(false);
    // Binds the row actions and selects the first upgrade shown. ScrollToFirst below may choose
    // another, and it needs those actions in place.
    FillUpgradeElementsData(true);

    _scroll->onValueChanged.Add(Bind<&UpgradesWindow::SetScrollButtons>(this));
    _scrollUpButton->Add(Bind<&UpgradesWindow::ScrollUp>(this));
    _scrollDownButton->Add(Bind<&UpgradesWindow::ScrollDown>(this));
    _actionButton->Add(Bind<&UpgradesWindow::OnActionButtonPressed>(this));
    _speedUpButton->Add(Bind<&UpgradesWindow::OnSpeedUpButtonPressed>(this));
    // Destroyed has to take this off again with false, or the timer would go on calling a window
    // that is gone.
    node_timers::NotifyEachSecond(Bind<&UpgradesWindow::OnTimerUpdate>(this), true);
    EventsController::Subscribe<&UpgradesWindow::OnDeliveryCompleted>(this);
    EventsController::Subscribe<ShopWindowClosed, &UpgradesWindow::RefreshAll>(this);
    EventsController::Subscribe<InspectorPurchasedEvent, &UpgradesWindow::OnInspectorPurchased>(this);
    EventsController::Subscribe<InAppPurchaseEvent, &UpgradesWindow::Refresh>(this);
    EventsController::Subscribe<PurchaseManagerReady, &UpgradesWindow::Refresh>(this);

    // The heights must be up to date before the scroll buttons and the first scroll are worked out
    // from them.
    LayoutController::Rebuild(*_content);
    // Stands for the top of the list, as no scroll event has come yet: the up button is hidden,
    // and the down button shows if the list is longer than the view.
    SetScrollButtons({0, 1});
    ScrollToFirst();
}

void UpgradesWindow::Destroyed() {
    node_timers::NotifyEachSecond(Bind<&UpgradesWindow::OnTimerUpdate>(this), false);
    // Tells listeners whether anything was bought for resources while this window lived.
    EventsController::Fire(UpgradesWindowClosedPurchaseState{_wasUpgradePurchased});
}

// The list.

// What has arrived comes first, then what is recommended after a lost level, then what the window was opened for.
void UpgradesWindow::ScrollToFirst() {
    // The flag skips arrivals and advice, but an upgrade asked for by ForceScrollUpgrade is still
    // shown.
    if (!ignoreAutoScrollLogic) {
        for (const UpgradeElement* row : _upgradeElementPanels) {
            const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(Hotel(), row->upgradeTypeReference, row->upgradeNumberReference);
            if (state && state->IsReadyToReceive()) return ScrollToUpgrade(row->upgradeTypeReference, row->upgradeNumberReference);
        }
        const MenuUIController* menu = MenuUIController::Instance();
        const Recommendation* advice = CheckForRecommendation();
        // Advice is followed only after a lost session, and not while a tutorial is in progress.
        if (advice && !ProgressNode::IsLastSessionWon && !(menu && menu->IsTutorInProgress()))
            return ScrollToUpgrade(advice->upgradeType, advice->upgradeNumber);
    }
    if (ForceScrollUpgrade != HotelUpgradeType::None) ScrollToUpgrade(ForceScrollUpgrade, ForceScrollUpgradeNumber);
}

const Recommendation* UpgradesWindow::CheckForRecommendation() {
    // Null stands both for recommendations switched off and for nothing to recommend, so callers
    // need one check.
    return GlobalConfigManager::Main().IsRecomendationsEnabled ? UpgradesNode::CheckForRecommendation() : nullptr;
}

void UpgradesWindow::ScrollToUpgrade(HotelUpgradeType type, int numberInType) {
    UpgradeElement* row = FindRow(type, numberInType);
    if (!row) return;
    ScrollToRow(*row);
    // Runs the same action as a press on the row, so that the details on show match the row
    // scrolled to.
    row->OnSelectButtonClicked();
}

// Into the middle of the list, as far as the list goes.
void UpgradesWindow::ScrollToRow(const UpgradeElement& row) {
    LayoutController::Rebuild(*_content);
    // hidden is the part of the list that doesn't fit into the view, and so the whole way it can
    // scroll.
    const float view = _view->Height(), hidden = _content->Height() - view;
    // The distance from the top of the list to the middle of the row: half of its own height plus
    // the active rows above. Hidden rows take no space and are left out.
    float middle = row.Object().Rect()->Height() / 2;
    for (const UpgradeElement* above : _upgradeElementPanels) {
        if (above == &row) break;
        if (above->Object().IsActiveSelf()) middle += above->Object().Rect()->Height();
    }
    // Position 1 is the top. With a view of 600, a content of 1800 and a middle at 990, (990 -
    // 300) / 1200 = 0.575, so the position is 0.425. The clamp holds rows near either end, and the
    // check avoids a division by zero when all fits.
    if (hidden > 0) _scroll->SetVerticalPosition(1 - std::clamp((middle - view / 2) / hidden, 0.f, 1.f));
}

UpgradeElement* UpgradesWindow::FindRow(HotelUpgradeType type, int number) const {
    for (UpgradeElement* row : _upgradeElementPanels)
        if (row->upgradeTypeReference == type && row->upgradeNumberReference == number) return row;
    return nullptr;
}

// Used for the first filling and for later updates. With selectFirst all rows lose their selection
// and the first one shown is chosen; without it the player's choice stays.
void UpgradesWindow::FillUpgradeElementsData(bool selectFirst) {
    const LocationConfig* hotel = LocationConfig::Instance();
    if (!hotel) return;
    const Recommendation* advice = CheckForRecommendation();
    std::size_t count = 0;
    HotelUpgradeBase* first = nullptr;
    for (HotelUpgradeBase* upgrade : hotel->HotelUpgrades()->setOfUpgradesForHotel) {
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(Hotel(), upgrade->upgradeType, upgrade->upgradeNumberId);
        // An upgrade without saved data takes no row, so count can lag behind the position in the
        // config.
        if (!state) continue;
        // Rows are reused in order, and further ones are copied from the first, so the window
        // needs at least one to begin with.
        if (count == _upgradeElementPanels.size())
            _upgradeElementPanels.push_back(&Instantiate(*_upgradeElementPanels.front(), _upgradeElementPanels.front()->Object().Parent()));
        UpgradeElement& row = *_upgradeElementPanels[count++];
        row.upgradeTypeReference = upgrade->upgradeType;
        row.upgradeNumberReference = upgrade->upgradeNumberId;
        row.isRecommended = advice && advice->upgradeType == upgrade->upgradeType && advice->upgradeNumber == upgrade->upgradeNumberId;
        // Assigned rather than added, so a reused row answers for its present upgrade only.
        row.OnSelectButtonClicked = Bind<&UpgradesWindow::OnUpgradeSelected>(this, Ref<HotelUpgradeBase>(upgrade));
        row.SetUpgradeName(Localization::Get(Term(upgrade->upgradeName)));
        row.FillLevelsData(upgrade->GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation()), state->level, state->isDelivering);
        row.SetDeliveryState(state->isDelivering, node_timers::IsRunning(state->deliveryTimer),
                             UpgradesNode::CanBuyUpgrade(*upgrade, *state, GameEventsNode::IsInsideEvent()));
        const bool isShown = UpgradesNode::IsOpen(*upgrade) && IsListed(*upgrade, *state);
        row.IsUpgradeEnabled(isShown);
        // A row that isn't listed keeps its place and its data and is only hidden.
        row.Object().SetActive(isShown);
        if (isShown && !first) first = upgrade;
        // An update must not move the selection, so there only the recommended look is set again,
        // with the chosen row marked as selected.
        if (selectFirst) row.SetPanelSelected(false);
        else row.CheckRecommended(upgrade == _currentUpgradeConfig);
    }
    if (!selectFirst || !first) return;
    // Without a former choice OnUpgradeSelected sees a change and marks the row, even if the same
    // upgrade was chosen before.
    _currentUpgradeConfig = nullptr;
    OnUpgradeSelected(first);
}

void UpgradesWindow::SetScrollButtons(Vec2 position) {
    // Close to an end counts as being there: at 0.995 the up button is already hidden.
    constexpr float AtTheEnd = 0.01f;
    const bool canScroll = _content->Height() > _view->Height();
    _scrollUpButton->Object().SetActive(canScroll && position.y <= 1 - AtTheEnd);
    _scrollDownButton->Object().SetActive(canScroll && position.y >= AtTheEnd);
}

void UpgradesWindow::ScrollBy(int rows) {
    const float hidden = _content->Height() - _view->Height();
    // One row as a share of the hidden part: a row of 180 with 1200 hidden moves the list by 0.15.
    // Positive rows go up, as 1 is the top.
    if (hidden > 0) _scroll->SetVerticalPosition(_scroll->VerticalPosition() + static_cast<float>(rows) * _upgradeElementPanels.front()->Object().Rect()->Height() / hidden);
}

// The chosen upgrade.

UpgradeSaveToken* UpgradesWindow::State() const {
    // Null without a choice as well as without saved data; callers must check before they draw or
    // act.
    return _currentUpgradeConfig ? UpgradesNode::GetDataForUpgrade(Hotel(), _currentUpgradeConfig->upgradeType, _currentUpgradeConfig->upgradeNumberId) : nullptr;
}

// Depends on the difficulty of the location. Needs a chosen upgrade, which a non-null State
// guarantees.
int UpgradesWindow::LevelCount() const { return _currentUpgradeConfig->GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation()); }

void UpgradesWindow::OnUpgradeSelected(Ref<HotelUpgradeBase> upgrade) {
    // Choosing the same upgrade again only refreshes, so its purchase effects may play to the end.
    if (upgrade != _currentUpgradeConfig) {
        if (UpgradeElement* before = _currentUpgradeConfig ? FindRow(_currentUpgradeConfig->upgradeType, _currentUpgradeConfig->upgradeNumberId) : nullptr)
            before->SetPanelSelected(false);
        if (UpgradeElement* row = FindRow(upgrade->upgradeType, upgrade->upgradeNumberId)) row->SetPanelSelected(true);
        _upgradeAnimation.Stop();
        // The stopped routine no longer gets to switch its effects off, so it is done here.
        ShowEffects(false);
    }
    // Set only now, because the old row had to be found through the former choice, and before
    // Refresh, which reads the new one.
    _currentUpgradeConfig = upgrade;
    Refresh();
}

void UpgradesWindow::RefreshAll() {
    FillUpgradeElementsData(false);
    Refresh();
}

void UpgradesWindow::Refresh() {
    const UpgradeSaveToken* state = State();
    if (!state) return;
    ShowLevels(*state);
    ShowDifferences(*state);
    ShowAction(*state);
}

void UpgradesWindow::ShowLevels(const UpgradeSaveToken& state) {
    const HotelUpgradeBase& upgrade = *_currentUpgradeConfig;
    // With 5 levels the last is 4: from there only one picture is shown, and the description is of
    // the level owned, not of the next.
    const bool isMaxed = state.level + 1 >= LevelCount();
    const auto show = [&](Image& picture, StarsPanel& stars, int level) {
        picture.sprite = upgrade.GetLevel(level).upgradeSpriteUI;
        stars.SetActiveCount(upgrade.GetLevel(level).starsCount);
    };
    _selectedUpgradeName->SetText(Localization::Get(Term(upgrade.upgradeName)));
    _selectedUpgradeDescription->SetText(upgrade.GetDescription(isMaxed ? state.level : state.level + 1));
    _maxLevelVisual->SetActive(isMaxed);
    _defaultLevelVisual->SetActive(!isMaxed);
    if (isMaxed) return show(*_maxUpgradeImage, *_maxUpgradeStars, state.level);
    show(*_previousUpgradeImage, *_previousUpgradeStars, state.level);
    show(*_nextUpgradeImage, *_nextUpgradeStars, state.level + 1);
}

void UpgradesWindow::ShowDifferences(const UpgradeSaveToken& state) {
    const bool isMaxed = state.level + 1 >= LevelCount();
    // True if this difficulty already allows as many levels as the hard one. ShowMaxed then takes
    // the new value of a parameter, and otherwise the old one.
    const bool isHighest = LevelCount() == _currentUpgradeConfig->GetMaxLevelInDifficulty(LevelDifficulty::Hard);
    // All rows go off first, since the next upgrade may need fewer of them.
    for (const UpgradeElementDifference* row : _upgradeDiffPanels) row->Object().SetActive(false);
    std::size_t count = 0;
    for (const UpgradeDiffParamsSetup& parameter : _currentUpgradeConfig->GetUpgradeParamsInfo(state.level)) {
        // Below the last level only a real change gets a row: 2 to 2.005 is left out. At the last
        // level a value other than 0 is enough, as nothing changes there any more.
        const bool isShown = (isMaxed && parameter.paramNewValue != 0) || std::abs(parameter.paramNewValue - parameter.paramOldValue) >= LeastDifference;
        if (!isShown) continue;
        if (count == _upgradeDiffPanels.size())
            _upgradeDiffPanels.push_back(&Instantiate(*_upgradeDiffPanels.front(), _upgradeDiffPanels.front()->Object().Parent()));
        UpgradeElementDifference& row = *_upgradeDiffPanels[count++];
        row.Object().SetActive(true);
        row.SetImage(GetParamSpriteByType(parameter.paramImage, parameter.upgradeParamId));
        // For the bars the count is of steps, not levels: 5 levels make 4 steps. Below the last
        // level that is at least 1, so the division by it is sound.
        if (isMaxed) row.ShowMaxed(parameter, isHighest);
        else row.ShowChange(parameter, state.level, LevelCount() - 1);
    }
}

Picture* UpgradesWindow::GetParamSpriteByType(ParamImage image, int id) const {
    const auto pictures = _paramsInfo.find(image);
    // A kind without pictures, or with too few, gives null. The id is expected to be 0 or more.
    if (pictures == _paramsInfo.end() || id >= static_cast<int>(pictures->second.size())) return nullptr;
    return pictures->second[static_cast<std::size_t>(id)];
}

// What the button does next, and what is said of the delivery.
void UpgradesWindow::ShowAction(const UpgradeSaveToken& state) {
    const HotelUpgradeBase& upgrade = *_currentUpgradeConfig;
    const bool isDelivering = node_timers::IsRunning(state.deliveryTimer);
    _upgradeDeliveryBackground->SetActive(isDelivering);
    _speedUpButton->Object().SetActive(isDelivering && MaxController::Instance().IsRewardedVideoAvailable());
    // Switched on for all cases first, because those below only switch it off.
    _actionButton->interactable = true;

    if (isDelivering) return ShowDelivery(state);
    if (state.deliveryTimer) {  // arrives within a second
        _actionButton->interactable = false;
        ShowDeliveryTexts("", "");
        return ShowButtonText(Localization::Get(Term("DeliveryReady")));
    }
    // The flag without a timer means that the upgrade has arrived and waits to be received.
    if (state.isDelivering) {
        _buttonState = ButtonActionState::GetDelivery;
        ShowDeliveryTexts(Localization::Get(Term("DeliveryReady")), "");
        return ShowButtonText(Localization::Get(Term("GetUpgrade")));
    }
    // Looks at the level owned now, not at the next one.
    if (const HotelUpgradeLevel& level = upgrade.GetLevel(state.level); level.inAppUpgrade) {
        _buttonState = ButtonActionState::InApp;
        ShowDeliveryTexts("", "");
        // Either way of selling is enough for the button. The price is named only for the product
        // itself, since a running offer has its own.
        const bool isForSale = PurchasesManager::IsForSale(level.inAppId), isInOffer = IsOfferLinked(level);
        _actionButton->interactable = isForSale || isInOffer;
        return ShowButtonText(Localization::Get(level.uniqDescription) +
                              (isForSale && !isInOffer ? " " + PurchasesManager::GetPriceString(level.inAppId) : ""));
    }
    if (state.level + 1 >= LevelCount()) {
        _actionButton->interactable = false;
        ShowDeliveryTexts("", "");
        return ShowButtonText(Localization::Get(Term("MaxLevel")));
    }
    const float minutes = upgrade.GetDeliveryTime(state.level + 1);
    // The same two conditions decide in Buy whether the level rises at once, so the text and the
    // purchase must stay in step.
    if (minutes == 0 || GameEventsNode::IsInsideEvent()) ShowDeliveryTexts(Localization::Get(Term("InstantDelivery")), "");
    else ShowDeliveryTexts(Localization::Get(Term("DeliveryTimeNoParam")), FullCountdownText(TimeSpan::FromMinutes(minutes)));
    const std::vector<ResourceRewardInfo>& price = Price(state);
    // Unavailable doesn't disable the button: a press then leads to the shop.
    _buttonState = BalanceNode::IsEnoughResources(price) ? ButtonActionState::Purchase : ButtonActionState::Unavailable;
    ShowPrice(price);
}

void UpgradesWindow::ShowDelivery(const UpgradeSaveToken& state) {
    const TimeSpan left = state.deliveryTimer->LeftTime();
    // Worked out from the time left on each redraw, so it falls while the player waits: 50 minutes
    // cost 4 gems, 45 cost 3.
    const int price = CalculateSpeedUpPrice(left.TotalMinutes());
    const bool isFree = _currentUpgradeConfig->IsFreeDelivery(state.level + 1);
    _buttonState = isFree || BalanceNode::CanSpend(price, ResourceType::Gems) ? ButtonActionState::IsDelivering : ButtonActionState::Unavailable;
    ShowButtonText(isFree ? Localization::Get(Term("Free")) : "");
    // Must follow ShowButtonText, which hides this view.
    _speedUpView->SetActive(!isFree);
    _gemsAmountText->SetText(std::to_string(price));
    // With less than 30 minutes left one video covers the rest, so the button says that it is
    // free.
    _speedUpButtonText->SetText(left.TotalMinutes() < MinutesPerVideo ? Localization::Get(Term("Free"))
                                                                      : Localization::Format(Term("SpeedUpTime"), static_cast<int>(MinutesPerVideo)));
    ShowDeliveryTexts(Localization::Get(Term("DeliveryTimeInNoParam")), FullCountdownText(left));

    // The config gives minutes, and the timer is read in seconds.
    const double whole = _currentUpgradeConfig->GetDeliveryTime(state.level + 1) * 60.0;
    // 15 minutes of a 60-minute delivery give 900 / 3600 = 0.25, and the car stands at a quarter
    // of its road. A delivery without a length counts as complete, which avoids dividing by 0.
    const float passed = whole > 0 ? static_cast<float>(std::clamp(state.deliveryTimer->TimePassed().TotalSeconds() / whole, 0.0, 1.0)) : 1;
    _upgradeDeliveryFiller->fillAmount = passed;
    _upgradeDeliveryCar->SetAnchoredPosition({passed * _upgradeDeliveryCar->Object().Parent()->Rect()->Width(), _upgradeDeliveryCar->AnchoredPosition().y});
}

void UpgradesWindow::ShowDeliveryTexts(const std::string& text, const std::string& time) {
    _deliveryText->SetText(text);
    _deliveryTimeText->SetText(time);
    // An empty text hides the whole block; an empty time hides only its own line.
    _upgradeDeliveryObject->SetActive(!text.empty());
    _deliveryTimeText->Object().SetActive(!time.empty());
}

// The button has three views, for text, price and speeding up. This method and ShowPrice each
// leave just their own on.
void UpgradesWindow::ShowButtonText(const std::string& text) {
    _resourcesView->SetActive(false);
    _speedUpView->SetActive(false);
    _purchaseButtonText->Object().SetActive(true);
    _purchaseButtonText->SetText(text);
}

void UpgradesWindow::ShowPrice(std::vector<ResourceRewardInfo> price) {
    // Works on the method's own copy, so the config keeps its zero parts. 100 gold and 0 gems end
    // up as one label without a plus.
    std::erase_if(price, [](const ResourceRewardInfo& part) { return part.Value == 0; });
    _purchaseButtonText->Object().SetActive(false);
    _speedUpView->SetActive(false);
    _resourcesView->SetActive(true);
    _plusView->SetActive(price.size() > 1);
    for (std::size_t i = 0; i < _buttonResources.size(); i++) {
        ResourseLabel& label = *_buttonResources[i];
        label.Object().SetActive(i < price.size());
        if (i >= price.size()) continue;
        label.Icon->sprite = ResourceConfigManager::GetSprite(price[i].Type);
        label.Label->SetText(std::to_string(price[i].Value));
    }
}

const std::vector<ResourceRewardInfo>& UpgradesWindow::Price(const UpgradeSaveToken& state) const {
    return _currentUpgradeConfig->GetPrice(state.level + 1, GameEventsNode::IsInsideEvent());
}

// An offer that runs sells the same, and more.
bool UpgradesWindow::IsOfferLinked(const HotelUpgradeLevel& level) const {
    const std::string& offer = level.linkedOfferId;
    // The offer must have been activated, not be bought yet and still have its timer. An empty id
    // means that no offer is linked.
    return !offer.empty() && !PurchasesNode::IsOfferPurchased(offer) && PurchasesNode::IsOfferOnceActivated(offer) && PurchasesNode::GetOfferTimerInfo(offer);
}

// The button.

void UpgradesWindow::OnActionButtonPressed() {
    // The press follows the last drawing, which may be a little old; Buy and HurryDelivery
    // therefore check the balance or the timer again.
    UpgradeSaveToken* state = State();
    if (!state) return;
    switch (_buttonState) {
        case ButtonActionState::Purchase: Buy(*state); break;
        case ButtonActionState::GetDelivery: GetDelivery(*state); break;
        case ButtonActionState::IsDelivering: HurryDelivery(*state); break;
        case ButtonActionState::InApp: BuyForMoney(_currentUpgradeConfig->GetLevel(state->level)); break;
        case ButtonActionState::Unavailable: OpenShop(*state); break;
    }
    // Done for refused actions as well, so the list and the button always match the profile after
    // a press.
    RefreshAll();
}

void UpgradesWindow::Buy(UpgradeSaveToken& state) {
    const std::vector<ResourceRewardInfo> price = Price(state);
    if (state.isDelivering || !BalanceNode::IsEnoughResources(price)) return;
    _wasUpgradePurchased = true;
    const bool isEvent = GameEventsNode::IsInsideEvent();
    for (const ResourceRewardInfo& part : price) {
        BalanceNode::RemoveResource(part.Value, part.Type);
        // Sent after the removal, so the balance reported is what is left.
        AnalyticsManager::SendEventSpendCurrency(part.Type, Description("BuyUpgrade", state), GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel,
                                                 BalanceNode::GetResourceCount(part.Type), part.Value, isEvent ? "event" : ActiveConfig(),
                                                 isEvent ? EnumName(GameEventsNode::Data().lastActiveEventName) : "");
    }
    // Taken out of the token before the calls that change the save.
    const HotelUpgradeType type = state.upgradeType;
    const int number = state.numberOfSameUpgradeType;
    // With a delivery the level doesn't rise yet and no effects play; that is left to the receipt.
    if (!isEvent && _currentUpgradeConfig->GetDeliveryTime(state.level + 1) != 0) return UpgradesNode::StartUpgradeDelivery(type, number);
    if (isEvent) GameEventsNode::LevelUpEventUpgrade(GameEventsNode::Data().lastActiveEventName, type, number);
    else UpgradesNode::LevelUpUpgrade(Hotel(), type, number);
    // Kept so that choosing another upgrade can stop it.
    _upgradeAnimation = StartRoutine(UpgradeAnimation());
}

void UpgradesWindow::GetDelivery(UpgradeSaveToken& state) {
    // With deliveries skipped there is no window to receive the upgrade, so the flag is cleared
    // and the level raised right here.
    if (SettingsNode::SkipDelivery()) {
        state.isDelivering = false;
        UpgradesNode::LevelUpUpgrade(Hotel(), state.upgradeType, state.numberOfSameUpgradeType);
        return;
    }
    GetComponent<WindowStateController>()->ForcedHide();
    UIManager::Show<UpgradeDeliveryWindow>();
}

void UpgradesWindow::HurryDelivery(const UpgradeSaveToken& state) {
    // The delivery may have ended since the button was drawn; then no gems are taken.
    if (!node_timers::IsRunning(state.deliveryTimer)) return;
    if (!_currentUpgradeConfig->IsFreeDelivery(state.level + 1)) {
        // Counted afresh, so it can be lower than the price last shown, by the time that has
        // passed since.
        const int price = CalculateSpeedUpPrice(state.deliveryTimer->LeftTime().TotalMinutes());
        if (!BalanceNode::CanSpend(price, ResourceType::Gems)) return;
        AnalyticsManager::SendEventGemsUsed(Description("SpeedDeliveryUpgrade", state), price);
        BalanceNode::RemoveGems(price, false);
    }
    CompleteDelivery(state);
}

void UpgradesWindow::BuyForMoney(const HotelUpgradeLevel& level) {
    // A running offer takes the place of the single product: its window opens, and nothing is
    // bought here.
    if (IsOfferLinked(level)) {
        if (MenuUIController* menu = MenuUIController::Instance()) menu->OnOffersButtonClicked(PurchasesNode::GetAvailableOfferId({level.linkedOfferId}));
        return;
    }
    auto* product = UniversalInapp::Find(level.inAppId);
    if (!product) return;
    // The product has to know the hotel before the purchase starts.
    product->SetInspectorInapp(Hotel());
    PurchasesManager::BuyProduct(*product);
}

// At what the player is short of; gems are what it shows anyway.
void UpgradesWindow::OpenShop(const UpgradeSaveToken& state) {
    SoundFXController::Play(SoundType::ButtonRefused);
    ShopWindow* shop = UIManager::Show<ShopWindow>();
    // During a delivery only gems can be short, for hurrying it, so the shop stays where it opens.
    if (!shop || state.isDelivering) return;
    for (const ResourceRewardInfo& part : Price(state))
        if (part.Type != ResourceType::Gems && !BalanceNode::CanSpend(part.Value, part.Type)) shop->SetScroll(part.Type);
}

Routine UpgradesWindow::UpgradeAnimation() {
    ShowEffects(true);
    co_await Seconds(EffectSeconds);
    ShowEffects(false);
}

void UpgradesWindow::ShowEffects(bool state) {
    for (SceneObject* effect : _upgradeEffects) effect->SetActive(state);
}

void UpgradesWindow::OnSpeedUpButtonPressed() {
    MaxController& videos = MaxController::Instance();
    const HotelUpgradeBase* upgrade = _currentUpgradeConfig;
    if (!upgrade || !videos.IsRewardedVideoAvailable()) return;
    // Keeps type and number instead of the current choice, which may change while the video runs.
    // The window is held as a Ref, to be checked before use.
    const auto hurry = [window = Ref(this), type = upgrade->upgradeType, number = upgrade->upgradeNumberId](AdState result) {
        OnVideoWatched(window, type, number, result);
    };
    // Bound to no owner, so the reward still counts if the window has been closed by then.
    videos.TryShowRewardedVideo("SpeedUpDelivery", Bind(nullptr, hurry));
}

// The delivery may have arrived while the video was running, and the player may have chosen another upgrade or left before
// it began.
void UpgradesWindow::OnVideoWatched(Ref<UpgradesWindow> window, HotelUpgradeType type, int number, AdState result) {
    const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(Hotel(), type, number);
    if (result != AdState::RewardReceived || !state) return;
    if (node_timers::IsRunning(state->deliveryTimer)) {
        TimerTask& timer = *state->deliveryTimer;
        const TimeSpan earlier = TimeSpan::FromMinutes(MinutesPerVideo);
        // End and start move together, so the whole length stays the same and the bar stays right:
        // with 15 of 60 minutes passed, a video makes it 45 passed and 15 left, from 0.25 to 0.75.
        timer.ChangeInvokeTime(timer.EventInvokeTime - earlier);
        timer.ChangeStartTime(timer.TimerStartTime - earlier);
        UpgradesNode::Save();
        // With 20 minutes left, taking off 30 puts the end in the past, so the delivery is
        // completed at once. Otherwise others are told that it got shorter.
        if (timer.LeftTime() <= TimeSpan()) CompleteDelivery(*state);
        else EventsController::Fire(UpgradeSpeedUp{});
    }
    // Redraws whatever is chosen now, which need not be the upgrade that was hurried.
    if (window) window->Refresh();
}

void UpgradesWindow::OnTimerUpdate() {
    // Only the action part changes with time, so levels and differences aren't drawn again. Once
    // the timer has run out this does nothing, and OnDeliveryCompleted brings the list up to date.
    if (const UpgradeSaveToken* state = State(); state && node_timers::IsRunning(state->deliveryTimer)) ShowAction(*state);
}

void UpgradesWindow::OnDeliveryCompleted(const UpgradeDeliveryCompletedEvent&) { RefreshAll(); }
