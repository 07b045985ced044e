#include "ui/costly.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/canvas.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/windows/window_state_controller.h"

REGISTER(Costly);

namespace {
// Seconds that it takes to read a button, and to notice that a tap came too early.
constexpr double ReadingTime = 0.6, NoticingTime = 0.3;
}  // namespace

bool Costly::IsResting() const { return Clock::Real() < _restsUntil; }

void Costly::Wake() {
    _canvasGroup = GetComponent<CanvasGroup>();
    if (!_canvasGroup) _canvasGroup = &Object().AddComponent<CanvasGroup>();
}

void Costly::Enabled() {
    RestFor(ReadingTime);
    SubscribeWhileEnabled<&Costly::OnTopWindowChanged>(this);
}

void Costly::Update() { _canvasGroup->interactable = !IsResting(); }

// Its window opened, or the one over it closed.
void Costly::OnTopWindowChanged(const TopStackWindowChangeEvent& event) {
    if (Object().IsUnder(event.windowState->Object())) RestFor(ReadingTime);
}

// After a tap it may mean something else. One that it didn't take was no decision, and the next one soon after isn't either.
void Costly::Clicked(const PointerEvent&) { RestFor(IsResting() ? NoticingTime : ReadingTime); }

void Costly::RestFor(double seconds) {
    _restsUntil = std::max(_restsUntil, Clock::Real() + seconds);
    _canvasGroup->interactable = false;
}
