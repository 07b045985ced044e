/*
 * Shows one request, or a plain picture for a station, in a bubble taken from a pool. ShowBubble
 * ties the view to a request and to the events of its person; Update then draws the time left,
 * while the callbacks recolour, lock or finish the bubble. Finishing only starts the closing
 * animation and clears the tap target: the request is kept until Disabled, which also drops the
 * subscriptions. ShowBubbleCustom sets no request, so Update has nothing to do for it.
 */
#include "gameplay/presentation/request_bubble_view.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/services/object_pool.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/request.h"

REGISTER(RequestBubbleView);

namespace {

// Values without a case are matched to a colour by name: one called Red would give
// BubbleColor::Red, and one whose name is no colour gives Purple.
BubbleColor ColorOf(CustomBubble special) {
    switch (special) {
        case CustomBubble::ServiceRequest:  return BubbleColor::White;
        case CustomBubble::OrangeBubble:    return BubbleColor::Orange;
        case CustomBubble::TurquoiseBubble: return BubbleColor::Turquoise;
        case CustomBubble::PinkBubble:      return BubbleColor::Pink;
        case CustomBubble::YellowBubble:    return BubbleColor::LightYellow;
        default:                            return ParseEnum<BubbleColor>(EnumName(special)).value_or(BubbleColor::Purple);  // one that data adds
    }
}

// Each speed other than Normal and Bad comes out green, RequestSpeed::Perfect among them.
BubbleColor ColorOf(RequestSpeed patience) {
    switch (patience) {
        case RequestSpeed::Normal: return BubbleColor::Yellow;
        case RequestSpeed::Bad:    return BubbleColor::Red;
        default:                   return BubbleColor::Green;
    }
}

}  // namespace

std::map<HotelPosition, Ref<ObjectPool>> RequestBubbleView::Pools;

// A role whose pool is listed but already gone is treated like a role without a pool, so callers
// have to check for null.
RequestBubbleView* RequestBubbleView::Take(HotelPosition role) {
    const auto pool = Pools.find(role);
    return pool == Pools.end() || !pool->second ? nullptr : pool->second->GetFromPool()->GetComponent<RequestBubbleView>();
}

void RequestBubbleView::Wake() {
    BubbleView::Wake();
    // This subscription belongs to the view and not to one request, so OnPetAbility has to find
    // out itself whether the event concerns the guest shown.
    EventsController::Subscribe<&RequestBubbleView::OnPetAbility>(this);
}

void RequestBubbleView::ShowBubble(std::shared_ptr<Request> request) {
    _request = std::move(request);
    PinTo(_request->GetAttachTransform());
    // Both events come from the person and pass the request they concern, so the handlers compare
    // it with _request. Disabled has to remove the same two bindings, or a bubble back in the pool
    // would go on listening to its former guest.
    _request->person->OnRequestUpdate.Add(Bind<&RequestBubbleView::RequestUpdated>(this));
    _request->person->OnRequestDecay.Add(Bind<&RequestBubbleView::OnRequestTimeChanged>(this));
    _contentImage->sprite = _request->Icon();
    // Called directly so that the colour is right from the start, without waiting for the first
    // decay event.
    OnRequestTimeChanged(*_request);
    Show();
    if (_animator) _animator->SetBool("Locked", _request->IsLocked());
    // A pooled view can return with this overlay still on from the last cat ability, as Disabled
    // doesn't hide it.
    if (specialBubble) specialBubble->Object().SetActive(false);
    SoundFXController::Play(SoundType::BubbleAppear);
}

void RequestBubbleView::ShowBubbleCustom(SceneObject* position, Picture* image, CustomBubble customBubble) {
    PinTo(position);
    _contentImage->sprite = image;
    Object().SetActive(true);
    if (customBubble == CustomBubble::ServiceRequest) SetSpriteSet(BubbleColor::White);
    else if (customBubble == CustomBubble::None) SetSpriteSet(BubbleColor::Green);
    // Update returns early without a request, so the bar is filled once here and stays full.
    SetFilledPercent(1, false);
    Object().SetLocalScale({1, 1});
    Object().SetAsLastSibling();
    if (_animator) _animator->SetBool("Locked", false);
    // The blinking images may still be on from a request that used this view before.
    SetActiveLastImages(false);
    BubbleImagesVisibility(true);
    SoundFXController::Play(SoundType::BubbleAppear);
}

void RequestBubbleView::Update() {
    if (!_request) return;
    if (_request->SpecialFreezeApplied()) {
        // During the freeze the ordinary bar is left as it was and only the overlay moves: with a
        // remaining share of 0.25 its filler stands at 0.75.
        if (specialBubble) specialBubble->fillerImage->fillAmount = 1 - _request->GetSpecialFreezeRemainingPercent();
        return;
    }
    const float left = 1 - _request->BubbleExpirePercent();
    SetFilledPercent(left, false);
    SetFadePercent(1, false);

    const float remaining = _request->GetRemainingTime();
    // Blinking covers the last blinkConstTime seconds, the boundary included, and stops once the
    // request has expired.
    const bool isBlinking = _request->CurrentState() != RequestState::Expired && remaining <= blinkConstTime;
    SetActiveLastImages(isBlinking);
    if (!isBlinking) return;
    SetFilledPercent(left, true);
    // The pattern is read from 0 to 1 over the blinking time: with 3 seconds left at 0, with 1.5
    // at 0.5, at the end at 1. The clamp keeps the fade valid where the curve goes beyond that
    // range.
    SetFadePercent(std::clamp(_blinkPattern.At(1 - remaining / blinkConstTime), 0.0f, 1.0f), true);
}

void RequestBubbleView::OnRequestTimeChanged(Request& request) {
    if (&request != _request.get()) return;
    const std::optional<CustomBubble> special = request.SpecialBubble();
    // A special colour wins over patience, so such a bubble doesn't turn yellow or red as the
    // guest waits.
    SetSpriteSet(special ? ColorOf(*special) : ColorOf(request.CurrentSpeed()));
}

void RequestBubbleView::RequestUpdated(Request& request) {
    if (&request != _request.get()) return;
    if (_animator) _animator->SetBool("Locked", request.IsLocked());
    if (request.IsLocked()) Object().SetAsLastSibling();
    else Object().SetAsFirstSibling();

    // Only Expired and Finished go on to ClearData; in other states the update ends with the lock
    // and the sibling order.
    if (request.CurrentState() == RequestState::Expired) SetExpiredAnimation();
    else if (request.CurrentState() != RequestState::Finished) return;
    else if (_animator) _animator->SetTrigger("Complete");
    ClearData();
}

// The same event switches the overlay on and off, by abilityActive. Other pets, other guests and
// bubbles without a request are ignored.
void RequestBubbleView::OnPetAbility(const PetAbilityUseEvent& event) {
    const bool isOurs = event.petType == PetType::Cat && event.guestRef && _request && _request->person == event.guestRef;
    if (isOurs && specialBubble) specialBubble->Object().SetActive(event.abilityActive);
}

void RequestBubbleView::HideBubble() {
    if (!Object().IsActive()) return;  // whoever takes it next would lose it at once
    if (_animator) _animator->SetTrigger("Complete");
    ClearData();
}

// The request itself is left in place, because the closing animation still needs it for
// ApplyRequestBonusVisual.
void RequestBubbleView::ClearData() {
    PlayableEntity = nullptr;
    ignoreRequestEntity = false;
}

void RequestBubbleView::MarkSpecial(bool state) {
    if (_specialMark) _specialMark->SetActive(state);
}

void RequestBubbleView::Disabled() {
    ClearData();
    MarkSpecial(false);
    if (!_request) return;
    // The person may be gone before the bubble is, and then there is nothing to unsubscribe from.
    // The request is released last, since the events are reached through it.
    if (_request->person) {
        _request->person->OnRequestUpdate.Remove(Bind<&RequestBubbleView::RequestUpdated>(this));
        _request->person->OnRequestDecay.Remove(Bind<&RequestBubbleView::OnRequestTimeChanged>(this));
    }
    _request = nullptr;
}

// The leading :: names the class, which the member PlayableEntity hides here. A request without a
// station gives no target: the member is used only when there is no request or ignoreRequestEntity
// is set.
void RequestBubbleView::OnBubbleButtonPressed() {
    ::PlayableEntity* target = _request && !ignoreRequestEntity ? _request->PlayableEntity() : PlayableEntity.Get();
    if (target && target->Object().IsActive()) target->OnMouseTapBehavior(true);
}

void RequestBubbleView::OnMouseTapBehavior() {
    ::PlayableEntity* target = _request ? _request->PlayableEntity() : PlayableEntity.Get();
    if (_isInteractable && target) target->OnMouseTapBehavior(false);
}

// Fires nothing unless a request is still held and has a bonus, so it has to run before Disabled.
void RequestBubbleView::ApplyRequestBonusVisual() {
    if (_request && _request->requestBonus) EventsController::Fire(RequestRewarded{ContentImageTransform(), *_request->requestBonus, _isLookingOnRight});
}
