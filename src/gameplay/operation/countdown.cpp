/*
 * Adds up game time and shows the part gone by on a ring, if there is one. Run does a whole
 * countdown within a routine; otherwise Start comes first, then Advance once a frame, and Stop at
 * the end.
 */
#include "gameplay/operation/countdown.h"

#include "engine/core/clock.h"
#include "engine/core/scene_object.h"
#include "gameplay/operation/perform_timer.h"

Routine Countdown::Run(Ref<PerformTimer> newRing, float seconds) {
    Start(newRing, seconds);
    while (!IsOver()) {
        co_await NextFrame();
        Advance();
    }
    Stop();
}

void Countdown::Start(PerformTimer* newRing, float seconds) {
    ring = newRing;
    duration = seconds;
    passed = 0;
    // A countdown of 0 seconds is over at once, so its ring isn't shown.
    if (seconds > 0) Resume();
}

void Countdown::Resume() {
    if (!ring) return;
    ring->Object().SetActive(true);
    ring->SetTimerFill(Part());
}

bool Countdown::Advance() {
    passed += Clock::Delta();
    if (ring) ring->SetTimerFill(Part());
    return IsOver();
}

void Countdown::Stop() {
    passed = 0;
    if (!ring) return;
    ring->ResetTimer();
    ring->Object().SetActive(false);
}
