/*
 * Runs the permanent hotel's scene as a small state machine: the house with a bubble for each
 * zone, a zone, the zone with bubbles on its decorations, and the choice of a look. Start brings
 * the profile up to date and then builds the house. Taps on bubbles come back through bound
 * actions, which check profile and keys again before anything is bought. Moving between house and
 * zone sets _currentState at once, while the fade in _screenChange runs on and its last step
 * completes the switch.
 */
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/layout/screen_shape.h"
#include "framework/services/object_pool.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "meta/menu/currency_counters.h"
#include "meta/permanent_hotel/permanent_hotel_rewards_ui.h"
#include "meta/permanent_hotel/permanent_hotel_widgets.h"
#include "meta/permanent_hotel/permanent_hotel_zone_item.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "ui/settings_window.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(PermanentHotelUIController);

namespace {

constexpr float ScreenFadeTime = 0.5f, BubblesTime = 0.4f;  // seconds

// A hidden screen must also let touches through, or it would cover the one behind it; alpha alone
// does not do that.
void Show(CanvasGroup& screen, bool isShown) {
    screen.alpha = isShown;
    screen.interactable = screen.blocksRaycasts = isShown;
}

// Until it is unlocked in the profile, the hotel sleeps: no top bar, no zone bubbles, and the
// first background whatever was bought.
bool IsAsleep() { return !DecorationsNode::Data().PermanentHotelUnlocked; }

bool CanPayKeys(int keys) { return BalanceNode::CanSpend(keys, ResourceType::Keys); }

// A zone without a record in the profile counts as not owned.
bool IsZoneOwned(const PermanentZoneConfig::ZoneConfig& zone) {
    const PermanentHotelZoneSaveToken* record = DecorationsNode::GetPermanentHotelZoneByConfig(zone);
    return record && record->isOwned;
}

}  // namespace

void PermanentHotelUIController::Wake() {
    MonoStartControllerOf::Wake();
    if (!DecorationsNode::Data().PermanentHotelVisited) DecorationsNode::PermanentHotelVisited();
}

void PermanentHotelUIController::Start() {
    // This comes first, since the background and the zone bubbles below are built from what the
    // profile holds.
    CompleteProfile();
    SoundController::StartMusic();
    _keyUIController->Init();
    _gemsUIController->Init();
    _topBar->SetActive(!IsAsleep());
    _crownUIController->Object().SetActive(false);
    // Both bars start hidden without a fade, as they have no zone before SelectZone gives them
    // one.
    _allRewards->Hide(true);
    _miniRewards->Hide(true);
    SetBackgroundForHotel();
    _backButton->Add(Bind<&PermanentHotelUIController::OnBackClicked>(this));
    _swapDecorationModeButton->Add(Bind<&PermanentHotelUIController::SwapDecorationMode>(this));
    _exitFromDecorationChooseButton->Add(Bind<&PermanentHotelUIController::CancelStyleChoose>(this));
    EventsController::Subscribe<&PermanentHotelUIController::OnInAppPurchase>(this);
    EventsController::Subscribe<ProfileReplaced, &PermanentHotelUIController::CompleteProfile>(this);
    EventsController::Subscribe<ChangeLanguage, &PermanentHotelUIController::OnLanguage>(this);

    Show(*_canvasZoneScreen, false);
    Show(*_canvasMainScreen, true);
    if (!IsAsleep()) SetMainScreenMode();
    EventsController::Subscribe<SceneLoadedEvent, &PermanentHotelUIController::OnLoaded>(this);
}

// Nobody sees it before.
void PermanentHotelUIController::OnLoaded() {
    // It is meant to run once: if it stayed subscribed, another load event would create a second
    // tutorial. The escape button is heard only from here on.
    EventsController::Unsubscribe<SceneLoadedEvent, &PermanentHotelUIController::OnLoaded>(this);
    EventsController::Subscribe<&PermanentHotelUIController::OnEscape>(this);
    _mainTutorActive = !IsAsleep() && !DecorationsNode::Data().PermanentHotelMainTutorCompleted;
    // A sleeping hotel gets the introduction. One that is awake with its main tutorial unfinished,
    // say after the player left in the middle, goes on with the second part.
    if (IsAsleep()) Instantiate(introTutorial, &Object());
    else if (_mainTutorActive) Instantiate(tutorialKeysPart2, &Object());
}

void PermanentHotelUIController::CompleteProfile() { DecorationsNode::UpdatePermanentHotelDataSet(PermanentHotelConfig::Instance()); }

// Asked anew at each update, so the scale follows a change of the screen's shape without any
// event.
void PermanentHotelUIController::Update() { ScaleAll(_ipadScaleCollection, IsNarrowScreen() ? 0.9f : 1); }

void PermanentHotelUIController::BlockInterface(bool isBlocked) {
    _isBlockedByLesson = isBlocked;
    // Lessons and gifts block independently, and the blocker goes away only when neither needs it.
    // If a lesson ends while a chest is being handed out, the interface stays blocked.
    InterfaceBlocker->SetActive(_isBlockedByLesson || _isBlockedForGift);
}

void PermanentHotelUIController::BlockForGift(bool isBlocked) {
    _isBlockedForGift = isBlocked;
    // Passes the lesson's flag back unchanged, just to have the blocker worked out again.
    BlockInterface(_isBlockedByLesson);
}

void PermanentHotelUIController::OnSettingsClicked() { UIManager::Show<SettingsWindow>(); }
void PermanentHotelUIController::ReturnToHotel() { ProgressNode::ChangeLocation(ProgressNode::CurrentSelectedLocation(), true); }

void PermanentHotelUIController::OnBackClicked() {
    if (_screenChange.IsRunning()) return;  // a second tap would lead out of the hotel
    const bool isInZone = _currentState != PermanentHotelStates::MainScreen;
    // During the main tutorial, back leads from any state of a zone straight to the house.
    // AnimateToMainScreen has to come last: EnableZoneItemBubbles sets the state to Zone and would
    // otherwise overwrite MainScreen.
    if (_mainTutorActive && isInZone) {
        HideStyles();
        EnableZoneItemBubbles(false);
        return AnimateToMainScreen();
    }
    switch (_currentState) {
        case PermanentHotelStates::MainScreen:       return ReturnToHotel();
        case PermanentHotelStates::Zone:             return AnimateToMainScreen();
        case PermanentHotelStates::ZoneWithBubbles:  return EnableZoneItemBubbles(false);
        case PermanentHotelStates::DecorationInZone: return;  // it has a button of its own
    }
}

void PermanentHotelUIController::OnEscape(const EscapeButtonClicked&) {
    // Escape does nothing while a window, a tutorial or the blocker is up, so it can't get past
    // what the player has to finish first.
    if (UIManager::IsAnyWindowOpened() || TutorialWindow::IsActive() || InterfaceBlocker->IsActive()) return;
    if (_currentState == PermanentHotelStates::DecorationInZone) CancelStyleChoose();
    else OnBackClicked();
}

void PermanentHotelUIController::OnLanguage() {
    // Bubbles and styles are built again so that they take up the new language; in the other two
    // states nothing is rebuilt here.
    if (_currentState == PermanentHotelStates::ZoneWithBubbles) EnableZoneItemBubbles(true);
    if (_currentState == PermanentHotelStates::DecorationInZone) ShowStylesScreen(*_currentDecoration);
}

// The house

void PermanentHotelUIController::SetBackgroundForHotel() {
    const PermanentHotelConfig& config = PermanentHotelConfig::Instance();
    int looks = 0;
    for (const PermanentZoneConfig* zone : config.AllZones()) looks += DecorationsNode::GetPurchasedSkinsAmountInZone(zone->Zone);
    // The looks bought in all zones together decide the stage, cut to the last background there
    // is: with 4 backgrounds, a stage of 6 becomes 3.
    const int stage = IsAsleep() ? 0 : std::min(config.GetStage(looks), AvailableBackgroundsAmount() - 1);
    // A negative _stage means that there is nothing to compare with, so the sound is kept for
    // growth during a visit.
    const bool hasGrown = _stage >= 0 && stage > _stage;
    _stage = stage;
    ActivateBackground(stage);
    if (hasGrown) SoundFXController::Play(SoundType::UpgradeAppear);
}

void PermanentHotelUIController::ActivateBackground(int index) {
    // A wrong index leaves the present background standing; without this check the loop would
    // switch all of them off.
    if (index < 0 || index >= AvailableBackgroundsAmount()) return Log::Error(this, "Invalid index");
    for (int i = 0; i < AvailableBackgroundsAmount(); i++) _hotelBackgrounds[static_cast<std::size_t>(i)]->SetActive(i == index);
}

void PermanentHotelUIController::ActivateBackgroundAnimate(int index, float time, Action<> onComplete) {
    Sequence change;
    change.Append(Tween::Tint(_hotelFader, {0, 0, 0, 1}, time / 2));
    // The switch happens while the fader is fully black, so the player doesn't see the picture
    // jump. With a time of 1, that is after half a second.
    change.AppendCall(Bind<&PermanentHotelUIController::ActivateBackground>(this, index));
    change.Append(Tween::Tint(_hotelFader, {0, 0, 0, 0}, time / 2)).AppendCall(std::move(onComplete));
    change.Play();
}

void PermanentHotelUIController::SetMainScreenMode() {
    _zonesPool->ForceResetPool();
    // The list refers to bubbles that have just gone back to the pool, so it is emptied along with
    // it.
    _zoneBubbles.clear();
    for (const Ref<PermanentZoneConfig>& zone : PermanentHotelConfig::Instance().AllZones()) AddZoneBubble(*zone);
}

void PermanentHotelUIController::AddZoneBubble(const PermanentZoneConfig& zone) {
    auto& bubble = _zonesPool->Take<PermanentHotelZoneBubble>();
    _zoneBubbles.push_back(&bubble);
    bubble.Init({&zone.Zone, IsZoneOwned(zone.Zone), CanPayKeys(zone.Zone.KeyCount)},
                {Bind<&PermanentHotelUIController::SelectZone>(this, &zone), Bind<&PermanentHotelUIController::BuyZone>(this, &zone),
                 Bind<&PermanentHotelUIController::EnterZone>(this, &zone)});
    NameForTutorials(&bubble.Object(), "ZoneButton", zone.Zone.Id, "Default");
    NameForTutorials(&bubble.EnterButton(), "ZoneButton", zone.Zone.Id, "Enter");
}

void PermanentHotelUIController::UpdateZoneBubbles(int clickedZoneId) {
    for (const Ref<PermanentHotelZoneBubble>& bubble : _zoneBubbles) {
        // The enter button shows only on the zone just chosen, and only if it is owned, so
        // choosing another zone takes it away from the one before.
        bubble->SetEnterButton(bubble->ZoneId() == clickedZoneId && bubble->IsPurchased());
        bubble->SetImageColor(bubble->IsPurchased() || CanPayKeys(bubble->Price()));
    }
}

void PermanentHotelUIController::SelectZone(const PermanentZoneConfig* zone) {
    // A tap on a zone that is not owned ends here; buying has an action of its own.
    if (!IsZoneOwned(zone->Zone)) return;
    _crownUIController->SetZoneConfig(zone->Zone);
    _allRewards->Init(*zone);
    // The small bar is set up too, though only the large one is shown: its Init is what opens the
    // chest of a gift left waiting.
    _miniRewards->Init(*zone);
    _allRewards->Show(false);
    UpdateZoneBubbles(zone->Zone.Id);
}

void PermanentHotelUIController::BuyZone(const PermanentZoneConfig* zone) {
    // Checked again at the tap, since the bubble was drawn earlier and the keys or the profile may
    // have changed.
    if (IsZoneOwned(zone->Zone) || zone->Zone.IsComingSoon || !CanPayKeys(zone->Zone.KeyCount)) return;
    SoundFXController::Play(SoundType::UpgradeAppear);
    DecorationsNode::BuyPermanentHotelZone(zone->Zone);
    BalanceNode::RemoveResource(zone->Zone.KeyCount, ResourceType::Keys);
    // All bubbles are recoloured, not just the bought one. With 10 keys, buying a zone for 6
    // leaves 4, and another one for 5 is now out of reach.
    for (const Ref<PermanentHotelZoneBubble>& bubble : _zoneBubbles) {
        if (bubble->ZoneId() == zone->Zone.Id) bubble->SetPurchased();
        bubble->SetImageColor(bubble->IsPurchased() || CanPayKeys(bubble->Price()));
    }
    EventsController::Fire(SomethingPurchasedInPermanentHotelDecorationsEvent{});
}

void PermanentHotelUIController::EnterZone(const PermanentZoneConfig* zone) {
    // The state changes as soon as a fade starts, so the running fade is asked for as well; else a
    // zone could be entered while the last one is still fading out.
    if (IsZoneOwned(zone->Zone) && _currentState == PermanentHotelStates::MainScreen && !_screenChange.IsRunning()) AnimateToZoneScreen(*zone);
}

void PermanentHotelUIController::AnimateToZoneScreen(const PermanentZoneConfig& zone) {
    _currentState = PermanentHotelStates::Zone;
    // Must be set before ShowZoneItems and DustLeft, which both read the zone from here.
    _currentZone = &zone;
    _allRewards->Hide(false);
    ShowZoneItems();
    SoundFXController::Play(DustLeft() < 1 ? SoundType::Door : SoundType::UpgradeAppear);  // nobody has been there for years
    _canvasMainScreen->interactable = false;
    // The zone catches touches from the start of its fade, so none reach the house, but it reacts
    // to them only once OnZoneShown has made it interactable.
    _canvasZoneScreen->blocksRaycasts = true;
    Sequence change;
    change.Append(Tween::Fade(_canvasZoneScreen, 1, ScreenFadeTime)).AppendCall(Bind<&PermanentHotelUIController::OnZoneShown>(this));
    _screenChange = change.InGameTime().Play();
}

void PermanentHotelUIController::OnZoneShown() {
    _canvasZoneScreen->interactable = true;
    // The zone covers the house by now, so the bubbles can go without being seen to vanish.
    _zonesPool->Object().SetActive(false);
}

void PermanentHotelUIController::AnimateToMainScreen() {
    // The house gets its new look while the zone still hides it; the fade then reveals it.
    SetBackgroundForHotel();
    _currentState = PermanentHotelStates::MainScreen;
    _zonesPool->Object().SetActive(true);
    UpdateZoneBubbles(_currentZone->Zone.Id);
    _allRewards->Show(true);
    _allRewards->InstantlySetup();
    _canvasZoneScreen->interactable = false;
    Sequence change;
    change.Append(Tween::Fade(_canvasZoneScreen, 0, ScreenFadeTime)).AppendCall(Bind<&PermanentHotelUIController::OnMainScreenShown>(this));
    _screenChange = change.InGameTime().Play();
}

void PermanentHotelUIController::OnMainScreenShown() {
    // Items and bubbles go back to their pools only after the fade, or the zone would be emptied
    // before the player's eyes.
    _bubblesPool->ForceResetPool();
    _itemsPool->ForceResetPool();
    _canvasMainScreen->interactable = true;
    _canvasZoneScreen->blocksRaycasts = false;
}

// A zone

// What stands lower is drawn in front: the pool gives out its objects in the order in which they are drawn.
void PermanentHotelUIController::ShowZoneItems() {
    struct Part {
        const DecorationType* decoration;
        int number, order;
    };
    std::vector<Part> parts;
    for (const DecorationType& decoration : _currentZone->Zone.DecorationData)
        for (std::size_t i = 0; i < decoration.ItemSettings.size(); i++)
            parts.push_back({&decoration, static_cast<int>(i), decoration.ItemSettings[i].SortingOrder});
    // The sort is stable: orders 5, 2, 5 become 2, 5, 5, and the two equal ones keep their order
    // from the config, so the picture is the same at each visit.
    std::ranges::stable_sort(parts, {}, &Part::order);

    _itemsPool->ForceResetPool();
    for (const Part& part : parts) {
        auto& item = _itemsPool->Take<PermanentHotelZoneItem>();
        item.Object().SetName("ZoneItem_Id:" + std::to_string(part.decoration->Id));
        item.Init(*part.decoration, part.number, Saved(*part.decoration).choosedSkin);
    }
    _zoneBackground->sprite = _currentZone->Zone.Background;
    _dust->color.a = DustLeft();
}

// Each thing that was given a look takes its share of the dust away.
float PermanentHotelUIController::DustLeft() const {
    const std::vector<DecorationType>& decorations = _currentZone->Zone.DecorationData;
    // Skin 0 stands for a thing without a look. With 4 decorations of which 3 are bare, 0.75 of
    // the dust is left. A zone needs at least one decoration, as their number is the divisor.
    const auto isBare = [this](const DecorationType& decoration) { return Saved(decoration).choosedSkin == 0; };
    return static_cast<float>(std::ranges::count_if(decorations, isBare)) / static_cast<float>(decorations.size());
}

void PermanentHotelUIController::WipeDust() { Tween::Fade(_dust, DustLeft(), ScreenFadeTime).Play(); }

const DecorationsTypeData& PermanentHotelUIController::Saved(const DecorationType& decoration) const {
    // The record is dereferenced without a check, so the profile must hold one for each decoration
    // of the zone. This is why CompleteProfile runs at the start and again when the profile is
    // replaced.
    return *DecorationsNode::GetPermanentHotelDecorationByConfig(_currentZone->Zone, decoration);
}

void PermanentHotelUIController::EnableZoneItemBubbles(bool isEnabled) {
    // Showing builds the bubbles afresh, so they take up new prices, keys and progress; hiding
    // works on the ones that are there.
    if (isEnabled) {
        _bubblesPool->ForceResetPool();
        _itemBubblesCollection.clear();
        for (const DecorationType& decoration : _currentZone->Zone.DecorationData) AddItemBubble(decoration);
    }
    _currentState = isEnabled ? PermanentHotelStates::ZoneWithBubbles : PermanentHotelStates::Zone;
    // A hiding still under way ends with a reset of the pool, which would take away the bubbles
    // just built.
    _zoneBubblesAnimation.Kill();
    Sequence change;
    // All tweens start at 0 and so run together; the flag serves as the target scale, 1 or 0.
    for (const Ref<PermanentHotelBubble>& bubble : _itemBubblesCollection) change.Insert(0, Tween::Scale(&bubble->Object(), isEnabled, BubblesTime));
    if (!isEnabled) change.AppendCall(Bind<&ObjectPool::ForceResetPool>(_bubblesPool.Get()));
    _zoneBubblesAnimation = change.Play();
}

void PermanentHotelUIController::AddItemBubble(const DecorationType& decoration) {
    auto& bubble = _bubblesPool->Take<PermanentHotelBubble>();
    _itemBubblesCollection.push_back(&bubble);
    // Starts at nothing, because the tween in EnableZoneItemBubbles makes it grow.
    bubble.Object().SetLocalScale({0, 0});
    const bool isPurchased = Saved(decoration).isPurchased;  // and stays open, should others get it later
    bubble.Init({&decoration, CanPayKeys(decoration.KeysToUnlock), isPurchased || decoration.LevelOpen.IsOpenByProgress(false), isPurchased},
                Bind<&PermanentHotelUIController::OpenDecoration>(this, &decoration), Bind<&PermanentHotelUIController::BuyDecoration>(this, &decoration));
    NameForTutorials(&bubble.Object(), "ZoneItemButton", decoration.Id, "Default");
    NameForTutorials(bubble.ActivePurchaseButton(), "ZoneItemButton", decoration.Id, "Purchase");
}

void PermanentHotelUIController::OpenDecoration(const DecorationType* decoration) {
    // Hiding the bubbles changes the state at once, so a second tap on one that is still shrinking
    // has no effect.
    if (_currentState != PermanentHotelStates::ZoneWithBubbles || !Saved(*decoration).isPurchased) return;
    EnableZoneItemBubbles(false);
    ShowStylesScreen(*decoration);
}

void PermanentHotelUIController::BuyDecoration(const DecorationType* decoration) {
    // Asks profile and progress anew instead of relying on what the bubble showed when it was
    // built.
    const bool isForSale = !Saved(*decoration).isPurchased && decoration->LevelOpen.IsOpenByProgress(false);
    if (!isForSale || !CanPayKeys(decoration->KeysToUnlock)) return;
    BalanceNode::RemoveResource(decoration->KeysToUnlock, ResourceType::Keys);
    DecorationsNode::BuyPermanentHotelDecoration(_currentZone->Zone, *decoration);
    AnalyticsManager::SendEventPermanentHotel(_currentZone->Zone.ZoneName, std::to_string(decoration->Id), "", "");
    for (const Ref<PermanentHotelBubble>& bubble : _itemBubblesCollection)
        if (bubble->DecorationId() == decoration->Id) bubble->SetPurchased();
    EventsController::Fire(SomethingPurchasedInPermanentHotelDecorationsEvent{});
    // A purchase leads straight on to the choice of a look. OpenDecoration asks the profile
    // whether the thing is bought, so this has to follow the saving above.
    OpenDecoration(decoration);
}

void PermanentHotelUIController::NameForTutorials(SceneObject* object, const char* kind, int number, const char* part) {
    // The name is a key such as "ZoneItemButton,7,Purchase". Tutorials that look up an object by
    // it depend on this exact form, commas and order included.
    TutorialObjectCollectionPermanentHotelScene::Instance()->AddTutorialObject(std::string(kind) + "," + std::to_string(number) + "," + part, object);
}
