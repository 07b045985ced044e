/*
 * Fades the menu's counters out while a window shows the money itself, and overrides their sorting
 * while money flies with a window open.
 */
#include "meta/menu/menu_wallet.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/canvas.h"
#include "framework/windows/ui_manager.h"
#include "ui/money_flights.h"

REGISTER(MenuWallet);

void MenuWallet::Wake() {
    _canvas = GetComponent<Canvas>();
    _canvasGroup = GetComponent<CanvasGroup>();
}

void MenuWallet::Update() {
    constexpr float FadeTime = 0.1f;  // seconds, as windows take
    const bool isDoubled = MoneyFlights::IsShownByWindow();
    const float step = Clock::RealDelta() / FadeTime;
    // Moves alpha towards its target by at most one step: a frame of 0.02 seconds allows 0.2.
    _canvasGroup->alpha = std::clamp(isDoubled ? 0.0f : 1.0f, _canvasGroup->alpha - step, _canvasGroup->alpha + step);
    _canvas->overrideSorting = MoneyFlights::IsMoving() && !isDoubled && UIManager::IsAnyWindowOpened();
}
