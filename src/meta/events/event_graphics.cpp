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
#include "ui/hud/game_ui_controller.h"
#include "ui/hud/stage_sprites_view.h"

REGISTER(EventGraphics::Replacement);
REGISTER(EventGraphics);
REGISTER(ChristmasGraphics);
REGISTER(LiveEventGraphics);

void EventGraphics::Enabled() {
    SubscribeWhileEnabled<OfferPurchasedEvent, &EventGraphics::OnOfferPurchased>(this);
    if (IsActivateEventGraphics()) ActivateGraphics();
}

void EventGraphics::OnOfferPurchased(const OfferPurchasedEvent&) {
    if (IsActivateEventGraphics()) ActivateGraphics();
}

void EventGraphics::Dress(bool isDressed) {
    if (std::exchange(_isDressed, isDressed) == isDressed) return;
    for (Replacement& one : SpriteForReplace) std::swap(one.Target->sprite, one.Sprite);
    for (const Ref<SceneObject>& object : ObjectsForActivate) object->SetActive(isDressed);
    for (const Ref<SceneObject>& object : ObjectsForDeactivate) object->SetActive(!isDressed);
}

bool ChristmasGraphics::IsActivateEventGraphics() const { return PurchasesNode::Data().WasСhristmasDecorPurchased; }

void ChristmasGraphics::OnOfferPurchased(const OfferPurchasedEvent& event) {
    const SpecialOfferConfig* offer = SpecialOffersMediator::FindOffer(event.OfferId);
    if (!offer || std::ranges::find(offer->OfferInfo.UniqueRewards, UniqueRewards::ChristmasGraphics) == offer->OfferInfo.UniqueRewards.end()) return;
    UIManager::ForceHideAll();
    if (!_cameraAnimationController) _cameraAnimationController = Scenes::FindFirstInScene<CameraAnimationController>();
    if (!_stageSprites) _stageSprites = Scenes::FindFirstInScene<StageSpritesView>();
    MenuUIController* menu = MenuUIController::Instance();
    if (menu && _cameraAnimationController && _stageSprites) Reveal();
    else ActivateGraphics();
}

// To where the whole hotel is seen, and back to the menu.
void ChristmasGraphics::Reveal() {
    constexpr float FadeTime = 0.5f;
    MenuUIController& menu = *MenuUIController::Instance();
    Sequence()
        .Insert(0, _cameraAnimationController->PlayZoomFromMenuToGame())
        .Insert(0, menu.HideMenu(FadeTime))
        .InsertCall(0.5f, Bind<&ChristmasGraphics::SetLevelScreenInteractable>(this, false))
        .Insert(0.5f, _stageSprites->ChangeSpritesVisibility(false, FadeTime))
        .InsertCall(1, Bind<&ChristmasGraphics::PlayPurchaseEffect>(this))
        .InsertCall(1, Bind<&ChristmasGraphics::ActivateGraphics>(this))
        .Insert(4, _cameraAnimationController->PlayZoomFromGameToMenu())
        .Insert(4, menu.ShowMenu(FadeTime))
        .InsertCall(4.5f, Bind<&ChristmasGraphics::SetLevelScreenInteractable>(this, true))
        .Insert(4.5f, _stageSprites->ChangeSpritesVisibility(true, FadeTime))
        .InGameTime()
        .Play();
}

void ChristmasGraphics::SetLevelScreenInteractable(bool isInteractable) {
    if (GameUIController* screen = GameUIController::Instance()) screen->SetInteractable(isInteractable);
}

void ChristmasGraphics::PlayPurchaseEffect() {
    for (const Ref<ParticleSystem>& effect : PurchasedEffect) effect->Play();
}

void LiveEventGraphics::Enabled() {
    EventGraphics::Enabled();
    SubscribeWhileEnabled<InsideEventStateChanged, &LiveEventGraphics::OnInsideEvent>(this);
}

bool LiveEventGraphics::IsActivateEventGraphics() const {
    return GameEventsNode::IsInsideEvent() && GameEventsNode::Data().lastActiveEventName == eventName;
}
