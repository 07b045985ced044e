/*
 * Runs a bubble through a list of timed colours and reports to its owner through callbacks. Init
 * resets it, stores the states and callbacks, shows it and launches the first state; Update then
 * drains the ring and moves on, or ends the bubble after the last colour. _stateCounter is the
 * index of the current state, and _isTimed tells whether Update has anything to count.
 */
#include "gameplay/presentation/action_bubble_view.h"

#include <limits>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/services/object_pool.h"

REGISTER(ActionBubbleView);

Ref<ObjectPool> ActionBubbleView::Pool;

void ActionBubbleView::Init(SceneObject* position, Picture* icon, std::vector<BubbleState> bubbleStates, Action<> bubbleButtonClicked,
                            Action<> onBubbleExpired, Action<int> bubbleStateChanged, const std::string& labelText) {
    // Puts the counter back to -1, so that LaunchNextState below begins at state 0.
    Clear();
    if (_countLabel) {
        _countLabel->SetText(labelText);
        _countLabel->Object().SetActive(!labelText.empty());
    }
    PinTo(position);
    _contentImage->sprite = icon;
    _bubbleStates = std::move(bubbleStates);
    _bubbleButtonClicked = std::move(bubbleButtonClicked);
    _expireCallback = std::move(onBubbleExpired);
    _bubbleStateChanged = std::move(bubbleStateChanged);
    SetFilledPercent(1, false);
    Show();
    LaunchNextState();
}

void ActionBubbleView::LaunchNextState() {
    _isTimed = false;
    _stateCounter++;
    // Called before the bounds check: with an empty list the owner still hears 0, and the bubble
    // then stays without a countdown.
    _bubbleStateChanged(_stateCounter);
    if (_stateCounter >= static_cast<int>(_bubbleStates.size())) return;
    const BubbleState& state = _bubbleStates[_stateCounter];
    SetSpriteSet(state.Color);
    // A time of 0 or less counts as endless, which also keeps Update from dividing by zero.
    _isTimed = !state.IsInfinityTime && state.Time > 0;
    _taskStartTime = Clock::Now();
}

float ActionBubbleView::SecondsOfColour() const {
    if (!_isTimed) return std::numeric_limits<float>::infinity();
    return _bubbleStates[static_cast<std::size_t>(_stateCounter)].Time - static_cast<float>(Clock::Now() - _taskStartTime);
}

void ActionBubbleView::Update() {
    if (!_isTimed) return;
    // After 1 of 4 seconds the ring is at 3 / 4 = 0.75.
    if (const float left = SecondsOfColour(); left > 0) SetFilledPercent(left / _bubbleStates[static_cast<std::size_t>(_stateCounter)].Time, false);
    else if (_stateCounter + 1 < static_cast<int>(_bubbleStates.size())) LaunchNextState();
    else ForceEnd();
}

void ActionBubbleView::Complete() {
    _isTimed = false;
    if (_animator) _animator->SetTrigger("Complete");
}

void ActionBubbleView::ForceEnd() {
    // Without this Update would expire the bubble again in the next frame.
    _isTimed = false;
    SetExpiredAnimation();
    _expireCallback();
}

void ActionBubbleView::Clear() {
    _isTimed = false;
    _stateCounter = -1;
    _taskStartTime = 0;
}
