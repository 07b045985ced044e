#pragma once

#include <memory>

#include "gameplay/presentation/bubble_view.h"
#include "shared/custom_bubble.h"
#include "shared/hotel_position.h"

class ObjectPool;
class PlayableEntity;
class Request;
struct PetAbilityUseEvent;

// What a guest wishes, and how long it will still wait: green, yellow, red, blinking before the end. Stations show
// notices in the same bubble.
class RequestBubbleView : public BubbleView {
public:
    static constexpr float blinkConstTime = 3;  // seconds before the end

    // A bubble for what this role serves, or for a station's notice (All), still hidden; none where there is no level's
    // screen, or no bubbles for the role.
    static RequestBubbleView* Take(HotelPosition role);
    static std::map<HotelPosition, Ref<ObjectPool>> Pools;  // of the running hotel

    bool ignoreRequestEntity = false;     // taps go to PlayableEntity even while a request has its own station
    Ref<::PlayableEntity> PlayableEntity;  // what is tapped where no request decides it

    void ShowBubble(std::shared_ptr<Request> request);
    void ShowBubbleCustom(SceneObject* position, Picture* image, CustomBubble customBubble);
    void HideBubble();
    void ClearData();
    void MarkSpecial(bool state);  // the level is lost if it fails
    void IsOnRight(bool state) { _isLookingOnRight = state; }

    void OnBubbleButtonPressed() override;
    void OnMouseTapBehavior();
    void ApplyRequestBonusVisual();  // by the animation of its end: the rewards fly

    const std::shared_ptr<Request>& GetRequest() const { return _request; }

protected:
    void Wake() override;
    void Update() override;
    void Disabled() override;

private:
    void RequestUpdated(Request& request);
    void OnRequestTimeChanged(Request& request);
    void OnPetAbility(const PetAbilityUseEvent& event);
    ::PlayableEntity* Target() const;

    std::shared_ptr<Request> _request;
    bool _isLookingOnRight = true;

    DESCRIBE(RequestBubbleView, (BubbleView), (HideBubble, OnMouseTapBehavior, ApplyRequestBonusVisual))
};
