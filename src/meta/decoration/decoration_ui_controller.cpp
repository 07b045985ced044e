/*
 * Runs the decoration mode in three steps: the menu, the bubbles over the hotel's things, and the
 * row of looks for one thing. Tapping a bubble fills the row, tapping a look previews it through
 * an event, and applying saves it while cancelling brings the saved one back. All ways to obtain a
 * look start in TryGet and end in ShowObtained, once ownership is stored. The active state of
 * _stylesTab is the only record of whether the row is open, and _choosedDecorationId tells whose
 * row it is.
 */
#include "meta/decoration/decoration_ui_controller.h"

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/resource_config.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/layout/screen_shape.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "meta/decoration/decoration_offers.h"
#include "meta/decoration/decoration_widgets.h"
#include "meta/menu/currency_counters.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "services/max_controller.h"
#include "ui/hud/camera_animation_controller.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/hud/stage_sprites_view.h"
#include "ui/settings_window.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(DecorationUIController);

namespace {

// Shared by the fades of both menus and of the front, and also the moment within a move at which
// the mode changes.
constexpr float FadeTime = 0.5f;  // seconds

Ref<DecorationUIController> instance;

HotelName CurrentHotel() { return ProgressNode::CurrentSelectedLocation(); }

// A hotel without a table keeps its front.
bool IsFrontHiddenByDefault() {
    const HotelDecorations* table = HotelDecorations::Of(CurrentHotel());
    return table && table->IsHideFrontByDefault;
}

// Videos and store purchases have no currency of the game, so their panels get no price icon.
bool IsPaidInGame(const DecorationSet& look) { return look.Resource != ResourceType::Ads && look.Resource != ResourceType::DirectedInapp; }

// So that tutorials can point at it.
void NameForTutorials(const std::string& name, SceneObject& object) {
    if (TutorialObjectCollectionUI::IsCreated()) TutorialObjectCollectionUI::Instance()->AddTutorialObject(name, &object);
}

void ReportPurchase(HotelName hotel, int thing, int look, ResourceType way, int count, const std::string& sku) {
    AnalyticsManager::SendEventDecorationPurchase(EnumName(hotel), std::to_string(thing), std::to_string(look), EnumName(way), std::to_string(count), sku);
}

void ReportGems(HotelName hotel, int thing, int look, int price) {
    const std::string item = EnumName(hotel) + " decor " + std::to_string(thing) + " skin " + std::to_string(look);
    AnalyticsManager::SendEventGemsUsed(item, price);
}

}  // namespace

DecorationUIController* DecorationUIController::Instance() { return instance; }

void DecorationUIController::Wake() {
    // The first to wake takes both places; another one waking while it is there changes neither.
    if (!instance) GameUIController::Decoration = instance = this;
}

void DecorationUIController::Start() {
    BlockInterface(false);
    coinsUIController->Init();
    gemsUIController->Init();
    _exitFromDecorationModeButton->Add(Bind<&DecorationUIController::LevelAnimFromDecorationToMenu>(this));
    _cancelStyleButton->Add(Bind<&DecorationUIController::CancelChooseSkin>(this));
    _applyStyleButton->Add(Bind<&DecorationUIController::ApplyChooseSkin>(this));
    EventsController::Subscribe<&DecorationUIController::OnInAppPurchase>(this);
    EventsController::Subscribe<&DecorationUIController::OnEscapeClicked>(this);
    // The store may answer at any time. ShowPrices does nothing unless the row is open, so it can
    // be tied to the event directly.
    EventsController::Subscribe<PurchaseManagerReady, &DecorationUIController::ShowPrices>(this);
    EventsController::Subscribe<ChangeLanguage, &DecorationUIController::OnLanguage>(this);
}

// Applied every frame, so the collection follows whatever ButtonScale returns at the moment.
void DecorationUIController::Update() { ScaleAll(_ipadScaleCollection, ButtonScale()); }

void DecorationUIController::BlockInterface(bool blocked) { InterfaceBlocker->SetActive(blocked); }
void DecorationUIController::OnSettingsClicked() { UIManager::Show<SettingsWindow>(); }

// The zoom and both fades start together. The mode changes after 0.5 seconds, when the fades are
// over, and the bubbles come only when the whole sequence has ended, so they don't appear over a
// moving picture.
void DecorationUIController::LevelAnimFromMenuToDecoration() {
    if (!_cameraAnimationController) _cameraAnimationController = Scenes::FindFirstInScene<CameraAnimationController>();
    if (!_stageSprites) _stageSprites = Scenes::FindFirstInScene<StageSpritesView>();
    SetupMode();
    // Stops a move that is still under way, in either direction. Otherwise its pending call could
    // set the mode back after this one has changed it.
    _way.Kill();
    Sequence way;
    way.Append(_cameraAnimationController->PlayZoomFromMenuToDecoration());
    way.Join(GameUIController::Menu->HideMenu(FadeTime)).Join(ShowMenu(FadeTime));
    way.InsertCall(FadeTime, Bind<&DecorationUIController::OnModeChanged>(this, true));
    _way = way.InGameTime().OnComplete(Bind<&DecorationUIController::UpdateBubbles>(this)).Play();
}

void DecorationUIController::LevelAnimFromDecorationToMenu() {
    _way.Kill();
    Sequence way;
    // Uses the camera controller that was found on the way in, so this move relies on the other
    // having run first.
    way.Append(_cameraAnimationController->PlayZoomFromDecorationToMenu());
    way.Join(GameUIController::Menu->ShowMenu(FadeTime)).Join(HideMenu(FadeTime));
    way.InsertCall(FadeTime, Bind<&DecorationUIController::OnModeChanged>(this, false));
    _way = way.InGameTime().Play();
}

// Called in the middle of both moves. On leaving, the condition in the last line is false, so the
// front comes back whatever the hotel's default is.
void DecorationUIController::OnModeChanged(bool isDecorating) {
    if (!isDecorating) _bubblesPool->ForceResetPool();
    if (GameUIController* level = GameUIController::Instance()) level->SetInteractable(false);
    EventsController::Fire(DecorationModeStateChanged{isDecorating});
    SetFrontHidden(isDecorating && IsFrontHiddenByDefault());
}

void DecorationUIController::SetFrontHidden(bool isHidden) {
    // Nothing to do without sprites or when they are already as wanted, so callers may repeat a
    // request without restarting the fade.
    if (!_stageSprites || _stageSprites->IsHidden() == isHidden) return;
    _frontFade.Kill();
    _frontFade = _stageSprites->ChangeSpritesVisibility(!isHidden, FadeTime).InGameTime().Play();
}

void DecorationUIController::OnEscapeClicked(const EscapeButtonClicked&) {
    // Ignored while a move, a blocker, a tutorial or a window has the screen. Otherwise it goes
    // back one step: from the row to the bubbles, and from the bubbles to the menu.
    if (!IsInteractable() || InterfaceBlocker->IsActiveSelf() || TutorialWindow::IsActive() || UIManager::IsAnyWindowOpened()) return;
    if (IsChoosing()) CancelChooseSkin();
    else LevelAnimFromDecorationToMenu();
}

void DecorationUIController::OnLanguage() {
    // Only what is on the screen is worded anew; the other step gets its texts when it is next
    // opened.
    if (IsChoosing()) ShowPrices();
    else if (IsInteractable()) UpdateBubbles();
}

// Brings back the buttons that belong to the bubbles. Hiding the row here is also what makes
// IsChoosing false.
void DecorationUIController::SetupMode() {
    _exitFromDecorationModeButton->Object().SetActive(true);
    _cancelStyleButton->Object().SetActive(false);
    _applyStyleButton->Object().SetActive(false);
    _stylesTab->Object().SetActive(false);
}

void DecorationUIController::UpdateBubbles() {
    _bubblesPool->ForceResetPool();
    _bubblesPool->Object().SetActive(true);
    const HotelName hotel = CurrentHotel();
    bool isAnyOpen = false;
    for (int i = 0; const DecorationType& thing : HotelDecorations::DataOf(hotel)) {
        // Null when the player has every look. Such a bubble isn't locked: it says so and still
        // opens the row, where looks can be swapped.
        const DecorationSet* next = FindNextLook(hotel, i);
        const bool isLocked = next && !IsOpen(*next);
        auto& bubble = _bubblesPool->Take<DecorationBubble>();
        // The flag is true only for an open look that costs nothing. A locked thing gets an empty
        // action, so a tap on it doesn't open the row.
        bubble.Init(thing.Position, thing.BubbleIcon, GetBubbleText(next), next && !isLocked && next->Price <= 0,
                    isLocked ? Action<>() : Bind<&DecorationUIController::SetupChooseDecoration>(this, i));
        bubble.EnableTooltip(isLocked, isLocked ? next->LevelOpen : 0);
        // Each bubble starts at 0.6 of its size and grows to full size in 0.2 seconds.
        bubble.Object().SetLocalScale({0.6f, 0.6f});
        Tween::Scale(&bubble.Object(), 1, 0.2f).Play();
        // Only the first unlocked bubble gets the name. If bubble 0 is locked and 1 and 2 are
        // open, it goes to 1: a locked one ends the condition before the flag is touched.
        if (!isLocked && !std::exchange(isAnyOpen, true)) NameForTutorials("decoration_spot", bubble.Object());
        i++;
    }
}

// The looks of one thing.

bool DecorationUIController::IsChoosing() const { return _stylesTab->IsActiveAndEnabled(); }

void DecorationUIController::SetupChooseDecoration(int choosedDecorationId) {
    const DecorationType& thing = HotelDecorations::DataOf(CurrentHotel())[static_cast<std::size_t>(choosedDecorationId)];
    // Set before the panels are made, because AddPanel and ShowPrices read it.
    _choosedDecorationId = choosedDecorationId;
    _exitFromDecorationModeButton->Object().SetActive(false);
    _cancelStyleButton->Object().SetActive(true);
    // Has to be active before ShowPrices is called below, which returns at once while the row is
    // closed.
    _stylesTab->Object().SetActive(true);
    PlaceStyles(thing);
    _bubblesPool->Object().SetActive(false);
    _stylesPool->ForceResetPool();
    // Emptied together with the pool, since the entries refer to panels that the pool has just
    // taken back.
    _chooseStyleCollection.clear();
    // Look 0, the one from the start, gets no panel. So look n stands at index n - 1 of the
    // collection, and ShowPrices, SetupChooseSkin and ShowObtained count on that.
    for (int i = 1; i < static_cast<int>(thing.DecorationSets.size()); i++) AddPanel(thing.DecorationSets[static_cast<std::size_t>(i)], i);
    ShowPrices();
    EventsController::Fire(DecorationChoosedStateChanged{choosedDecorationId, true});
    // The thing's own setting replaces the hotel's default while its row is open; cancelling
    // returns to the default.
    SetFrontHidden(thing.IsShowWithHidedFrontline);
}

void DecorationUIController::AddPanel(const DecorationSet& look, int number) {
    const DecorationsTypeData* saved = DecorationsNode::GetDataForDecoration(CurrentHotel(), _choosedDecorationId);
    const DecorationsSkinData* savedLook = DecorationsNode::GetDataForSkin(CurrentHotel(), _choosedDecorationId, number);
    const Action<> get = Bind<&DecorationUIController::TryGet>(this, number);
    // These decide what a tap on the panel does. A locked look ignores it, a look that costs
    // nothing and isn't owned goes straight to TryGet, and any other is previewed. A priced look
    // is therefore bought only through its price button.
    const bool isFree = look.Price <= 0, isOwned = savedLook && savedLook->isOwned;
    auto& panel = _stylesPool->Take<StylePanel>();
    // Without an icon of its own, a look shows its first part, so it needs at least one of the
    // two.
    panel.Init({
        .icon = look.Icon ? look.Icon : look.PartSprites.front(),
        .priceIcon = IsPaidInGame(look) ? ResourceConfigManager::GetSprite(look.Resource) : nullptr,
        .isChoosed = saved && saved->choosedSkin == number,
        .isPurchased = isOwned,
        .isFree = isFree,
        .onClick = !IsOpen(look) ? Action<>() : isFree && !isOwned ? get : Bind<&DecorationUIController::SetupChooseSkin>(this, number),
    });
    if (number == 1) NameForTutorials("decoration_style", panel.Object());
    _chooseStyleCollection.push_back(&panel);
}

// Again once the store answers.
void DecorationUIController::ShowPrices() {
    // The store's event can come before any thing has been chosen, when the number below would
    // mean nothing.
    if (!IsChoosing()) return;
    const std::vector<DecorationSet>& looks = HotelDecorations::DataOf(CurrentHotel())[static_cast<std::size_t>(_choosedDecorationId)].DecorationSets;
    for (int number = 1; StylePanel* panel : _chooseStyleCollection) {
        const DecorationSet& look = looks[static_cast<std::size_t>(number)];
        // The text is set in any case, but the button gets an action only while the look is on
        // sale. A video look without a video ready shows its text and does nothing.
        panel->SetPrice(GetPriceText(look), IsSoldNow(look) ? Bind<&DecorationUIController::TryGet>(this, number) : Action<>());
        number++;
    }
}

// The row opens where it leaves the thing in sight. At the bottom its lower edge lies outside the screen.
void DecorationUIController::PlaceStyles(const DecorationType& thing) {
    constexpr float CoveredAtBottom = 700;  // what stands lower in the hotel's picture, in its pixels
    constexpr float Height = 372, Outside = 48, BelowCounters = 104;
    // A greater y is lower in the picture. A thing at 900 gets the row at the top, one at 700 or
    // above it gets the row at the bottom.
    const bool isAtTop = thing.Position.y > CoveredAtBottom;
    const Vec2 edge{0.5f, isAtTop ? 1.0f : 0.0f};
    _stylesTab->SetAnchors(edge, edge);
    _stylesTab->SetSizeDelta({_stylesTab->Width(), isAtTop ? Height : Height + Outside});
    // Places the row's middle. At the top it lies 104 + 186 = 290 below the edge, so the row
    // covers 104 to 476. At the bottom the height is 420 and the middle lies at 162, so it reaches
    // from 48 below the screen's edge to 372 above it.
    _stylesTab->SetAnchoredPosition({0, isAtTop ? -BelowCounters - Height / 2 : (Height - Outside) / 2});
}

// A preview: the mark, the remembered number and the hotel's picture change, but the saved choice
// doesn't until ApplyChooseSkin. The apply button appears only for an owned look, so one that is
// merely previewed can't be saved with it.
void DecorationUIController::SetupChooseSkin(int choosedSkinId) {
    for (int number = 1; StylePanel* panel : _chooseStyleCollection) panel->SetChoosedState(number++ == choosedSkinId);
    _choosedDecorationSkin = choosedSkinId;
    EventsController::Fire(DecorationChangedEvent{_choosedDecorationId, choosedSkinId, false});
    const DecorationsSkinData* saved = DecorationsNode::GetDataForSkin(CurrentHotel(), _choosedDecorationId, choosedSkinId);
    _applyStyleButton->Object().SetActive(saved && saved->isOwned);
}

void DecorationUIController::CancelChooseSkin() {
    SetFrontHidden(IsFrontHiddenByDefault());
    SetupMode();
    UpdateBubbles();
    // The hotel may be showing a previewed look, so the saved one is sent out again.
    if (const DecorationsTypeData* saved = DecorationsNode::GetDataForDecoration(CurrentHotel(), _choosedDecorationId))
        EventsController::Fire(DecorationChangedEvent{_choosedDecorationId, saved->choosedSkin, false});
    EventsController::Fire(DecorationChoosedStateChanged{_choosedDecorationId, false});
}

void DecorationUIController::ApplyChooseSkin() {
    // The number was left by SetupChooseSkin, which has also shown the look already, so no change
    // of look is fired here.
    DecorationsNode::ChooseSkin(CurrentHotel(), _choosedDecorationId, _choosedDecorationSkin);
    SetupMode();
    UpdateBubbles();
    EventsController::Fire(DecorationChoosedStateChanged{_choosedDecorationId, false});
}

// Ways to get a look. Whoever taps twice pays once.

void DecorationUIController::TryGet(int number) {
    // At yields null for a number outside the table, and the check below then ends the attempt.
    const DecorationSet* look = At(HotelDecorations::DataOf(CurrentHotel())[static_cast<std::size_t>(_choosedDecorationId)].DecorationSets, number);
    const DecorationsSkinData* saved = DecorationsNode::GetDataForSkin(CurrentHotel(), _choosedDecorationId, number);
    if (!look || !saved || !IsOpen(*look)) return;
    // Read afresh from the profile at each tap: a second tap after a purchase finds the look owned
    // and only previews it.
    if (saved->isOwned) return SetupChooseSkin(number);
    switch (look->Resource) {
        case ResourceType::Ads:           return TryGetAdsSkin(number);
        case ResourceType::DirectedInapp: return TryGetDirectedInappSkin(number, *look);
        default:                          return TryBuySkin(number, *look);
    }
}

void DecorationUIController::TryBuySkin(int number, const DecorationSet& look) {
    if (!BalanceNode::CanSpend(look.Price, look.Resource)) {
        // Too little in the wallet leads to the shop, which is scrolled only when gold is lacking.
        // Nothing has been taken yet.
        if (ShopWindow* shop = UIManager::Show<ShopWindow>(); shop && look.Resource == ResourceType::Gold) shop->SetScroll(ResourceType::Gold);
        return;
    }
    const HotelName hotel = CurrentHotel();
    BalanceNode::RemoveResource(look.Price, look.Resource);
    // Ownership has to be stored before ShowObtained, which reads it to offer the apply button.
    DecorationsNode::BuySkin(hotel, _choosedDecorationId, number);
    ShowObtained(hotel, _choosedDecorationId, number);
    // A free claim isn't counted as a way of paying, but it is still reported below, with a count
    // of 0.
    if (look.Price > 0) DecorationsNode::CountWay(look.Resource);
    if (look.Price > 0 && look.Resource == ResourceType::Gems) ReportGems(hotel, _choosedDecorationId, number, look.Price);
    ReportPurchase(hotel, _choosedDecorationId, number, look.Resource, look.Price, "");
}

void DecorationUIController::TryGetAdsSkin(int number) {
    MaxController& videos = MaxController::Instance();
    if (!videos.IsRewardedVideoAvailable()) return;
    // The answer comes later, so hotel, thing and look are copied now instead of being read from
    // the screen then. A video that ends in any other state gives nothing.
    const auto onWatched = [screen = Ref(this), hotel = CurrentHotel(), thing = _choosedDecorationId, number](AdState state) {
        if (state == AdState::RewardReceived) OnVideoWatched(screen, hotel, thing, number);
    };
    videos.TryShowRewardedVideo("DecorationOpen", Bind(nullptr, onWatched));
}

// The player may have gone on meanwhile.
void DecorationUIController::OnVideoWatched(Ref<DecorationUIController> screen, HotelName hotel, int thing, int number) {
    DecorationsNode::BuySkin(hotel, thing, number);
    DecorationsNode::CountWay(ResourceType::Ads);
    ReportPurchase(hotel, thing, number, ResourceType::Ads, 1, "");
    // The look has been given by now, even if the screen is gone; only the display depends on it.
    if (screen) screen->ShowObtained(hotel, thing, number);
}

void DecorationUIController::TryGetDirectedInappSkin(int number, const DecorationSet& look) {
    auto* product = UniversalInapp::Find(look.InappId);
    if (!product) return;
    // The product carries the target through the purchase. When it completes, OnInAppPurchase
    // reads hotel, thing and look from it, not from what is open on the screen by then.
    product->SetDecorationInapp(CurrentHotel(), _choosedDecorationId, number, look.DecorationKey);
    PurchasesManager::BuyProduct(*product);
}

// It has been given already.
void DecorationUIController::OnInAppPurchase(const InAppPurchaseEvent& event) {
    // The event comes for other products too. Both casts have to succeed, or the purchase wasn't a
    // decoration.
    const auto* universal = dynamic_cast<const UniversalInapp*>(event.product);
    const auto* bought = universal ? dynamic_cast<const InappDecoration*>(universal->CurrentProduct()) : nullptr;
    if (!bought) return;
    ReportPurchase(bought->Hotel(), bought->DecorationType(), bought->SkinNumber(), ResourceType::DirectedInapp, 1, bought->ProductId());
    ShowObtained(bought->Hotel(), bought->DecorationType(), bought->SkinNumber());
}

// In the hotel and in the row, if the player still looks at it.
void DecorationUIController::ShowObtained(HotelName hotel, int thing, int number) {
    // Otherwise a late video or purchase would mark a panel in the row of another thing.
    if (!IsChoosing() || hotel != CurrentHotel() || thing != _choosedDecorationId) return;
    // Panel 0 belongs to look 1. At guards against a number without a panel.
    if (const Ref<StylePanel>* panel = At(_chooseStyleCollection, number - 1)) (*panel)->SetEnableForPurchaseState(false);
    SetupChooseSkin(number);
}
