/*
 * Puts a dressing on the hotel, or takes it off, by swapping sprites and switching objects. The
 * base class asks its subclass for the condition when it is enabled and after a purchase, and
 * Dress then changes the scene once per change of state. The winter dressing goes up when its
 * offer is bought, with a camera trip if the menu is free. The live event's dressing also follows
 * the player into the event and out again.
 */
#include "meta/events/event_graphics.h"

#include <algorithm>
#include <utility>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "events/while_enabled.h"
#include "framework/windows/ui_manager.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/special_offers_mediator.h"
#include "profile/game_events_node.h"
#include "profile/purchases_node.h"
#include "ui/hud/camera_animation_controller.h"
#include "ui/hud/stage_sprites_view.h"

REGISTER(EventGraphics::Replacement);
REGISTER(EventGraphics);
REGISTER(ChristmasGraphics);
REGISTER(LiveEventGraphics);

void EventGraphics::Enabled() {
    // The method is virtual, so this pointer to the base's version still reaches the override in
    // ChristmasGraphics.
    SubscribeWhileEnabled<OfferPurchasedEvent, &EventGraphics::OnOfferPurchased>(this);
    if (IsActivateEventGraphics()) ActivateGraphics();
}

void EventGraphics::OnOfferPurchased(const OfferPurchasedEvent&) {
    if (IsActivateEventGraphics()) ActivateGraphics();
}

void EventGraphics::Dress(bool isDressed) {
    // The swap below is its own inverse: Sprite holds whichever picture isn't on show. A second
    // Dress(true) in a row would therefore bring the plain pictures back, and this check stops it.
    if (std::exchange(_isDressed, isDressed) == isDressed) return;
    for (Replacement& one : SpriteForReplace) std::swap(one.Target->sprite, one.Sprite);
    for (const Ref<SceneObject>& object : ObjectsForActivate) object->SetActive(isDressed);
    for (const Ref<SceneObject>& object : ObjectsForDeactivate) object->SetActive(!isDressed);
}

bool ChristmasGraphics::IsActivateEventGraphics() const { return PurchasesNode::Data().WasСhristmasDecorPurchased; }

void ChristmasGraphics::OnOfferPurchased(const OfferPurchasedEvent& event) {
    const SpecialOfferConfig* offer = SpecialOffersMediator::FindOffer(event.OfferId);
    // Other offers are passed over here. The dressing goes up only for one whose unique rewards
    // include it.
    if (!offer || std::ranges::find(offer->OfferInfo.UniqueRewards, UniqueRewards::ChristmasGraphics) == offer->OfferInfo.UniqueRewards.end()) return;
    if (!_cameraAnimationController) _cameraAnimationController = Scenes::FindFirstInScene<CameraAnimationController>();
    if (!_stageSprites) _stageSprites = Scenes::FindFirstInScene<StageSpritesView>();
    const MenuUIController* menu = MenuUIController::Instance();
    // The trip needs a menu that takes input and no gift being unpacked.
    const bool isFree = menu && menu->IsInteractable() && !UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow);
    if (isFree && _cameraAnimationController && _stageSprites) Reveal();
    else ActivateGraphics();  // the store may deliver in the middle of a level, or while a gift is unpacked
}

// To where the whole hotel is seen, and back to the menu.
void ChristmasGraphics::Reveal() {
    constexpr float FadeTime = 0.5f;
    // Relies on OnOfferPurchased having checked the menu, the camera and the stage sprites.
    MenuUIController& menu = *MenuUIController::Instance();
    // Open windows would cover the hotel during the trip.
    UIManager::ForceHideAll();
    Sequence()
        .Insert(0, _cameraAnimationController->PlayZoomFromMenuToGame())
        .Insert(0, menu.HideMenu(FadeTime))
        .Insert(0.5f, _stageSprites->ChangeSpritesVisibility(false, FadeTime))
        .InsertCall(1, Bind<&ChristmasGraphics::PlayPurchaseEffect>(this))
        .InsertCall(1, Bind<&ChristmasGraphics::ActivateGraphics>(this))
        .Insert(4, _cameraAnimationController->PlayZoomFromGameToMenu())
        .Insert(4, menu.ShowMenu(FadeTime))
        .Insert(4.5f, _stageSprites->ChangeSpritesVisibility(true, FadeTime))
        .InGameTime()
        .Play();
}

void ChristmasGraphics::PlayPurchaseEffect() {
    for (const Ref<ParticleSystem>& effect : PurchasedEffect) effect->Play();
}

// Unlike a purchase, a change of InsideEventStateChanged can also undress the hotel, since
// OnInsideEvent passes the condition on as it is.
void LiveEventGraphics::Enabled() {
    EventGraphics::Enabled();
    SubscribeWhileEnabled<InsideEventStateChanged, &LiveEventGraphics::OnInsideEvent>(this);
}

bool LiveEventGraphics::IsActivateEventGraphics() const {
    // The name has to match as well, so the dressing of one event stays down while the player is
    // inside another.
    return GameEventsNode::IsInsideEvent() && GameEventsNode::Data().lastActiveEventName == eventName;
}
