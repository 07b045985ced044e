/*
 * Fills the menu's offer buttons with the offers that are running. The controller reads the list
 * at its start and again on each of the events it subscribes to, then binds one offer id to each
 * button and an empty id to those left over. A button keeps its id, and the rest follows from it:
 * whether it is seen, its picture and time, the countdown it moves on a timer update, and the
 * offer it names to the menu when pressed.
 */
#include "meta/menu/special_offer_buttons.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/rows.h"
#include "framework/time/timers_manager.h"
#include "meta/menu/menu_button.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/offers/offer_countdown.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "profile/purchases_node.h"
#include "ui/countdown_text.h"

REGISTER(SpecialOfferButtonUI);
REGISTER(SpecialOfferButtonsController);

void SpecialOfferButtonUI::Start() {
    // The controller may have bound an offer before this runs, so only a button that still has
    // none hides itself.
    if (offerTimerId.empty()) GetComponent<MenuButton>()->Show(false);
}

void SpecialOfferButtonUI::Enabled() {
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Add(::Bind<&SpecialOfferButtonUI::UpdateTimer>(this));
}
void SpecialOfferButtonUI::Disabled() {
    // Pairs with the Add in Enabled, so a disabled button isn't called on timer updates.
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Remove(::Bind<&SpecialOfferButtonUI::UpdateTimer>(this));
}

void SpecialOfferButtonUI::Bind(const std::string& offerId) {
    offerTimerId = offerId;
    GetComponent<MenuButton>()->Show(!offerId.empty());
    if (offerId.empty()) return;
    // Needs an id that GetOfferById can find, as the result is dereferenced at once.
    const SpecialOfferConfig& offer = *SpecialOffersMediator::GetOfferById(offerId);
    _offerButtonImage->sprite = offer.OfferInfo.OfferButtonSprite;
    _timerLabel->Object().SetActive(offer.OfferInfo.OfferTime != SpecialOfferConfig::Endless);
    _timerLabel->SetText(CountdownText(SpecialOffersMediator::GetOfferTime(offerId)));
}

void SpecialOfferButtonUI::UpdateTimer() {
    if (!offerTimerId.empty()) BeatOfferCountdown(offerTimerId, *_timerLabel, *_animParent);
}

void SpecialOfferButtonUI::OnButtonClicked() {
    if (MenuUIController* menu = MenuUIController::Instance(); menu && !offerTimerId.empty()) menu->OnOffersButtonClicked(offerTimerId);
}

void SpecialOfferButtonsController::Start() {
    EventsController::Subscribe<PurchaseManagerReady, &SpecialOfferButtonsController::CheckForOffersUnlocked>(this);
    EventsController::Subscribe<OfferReadyEvent, &SpecialOfferButtonsController::CheckForOffersUnlocked>(this);
    EventsController::Subscribe<AfterSceneLoadedEvent, &SpecialOfferButtonsController::CheckForOffersUnlocked>(this);
    EventsController::Subscribe<InsideEventStateChanged, &SpecialOfferButtonsController::CheckForOffersUnlocked>(this);
    // An event may have been fired before this subscribed, so the list is also read once here.
    CheckForOffersUnlocked();
}

void SpecialOfferButtonsController::CheckForOffersUnlocked() {
    // Until the store is ready the list counts as empty and the buttons hide; PurchaseManagerReady
    // brings us back here.
    const std::vector<OfferTimer> running = PurchasesManager::IsInitialized() ? SpecialOffersMediator::GetActiveOffers() : std::vector<OfferTimer>();
    // With three buttons and two offers, the third gets an empty id and hides. With five offers,
    // the last two have no button.
    for (std::size_t i = 0; i < OfferButtonUis.size(); i++) OfferButtonUis[i]->Bind(i < running.size() ? running[i].Id : "");
}
