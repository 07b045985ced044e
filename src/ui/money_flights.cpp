/*
 * Makes the amounts on counters change together with icons that fly to or from them. Each Purse
 * keeps two numbers: owned, the balance already dealt with, and shown, which a tween runs towards
 * it. Update compares owned with the real balance and starts a flight for the difference; a
 * balance event does the same at once for payments, and FlyFrom starts from a given place.
 * Counters share a list while they are enabled, from which FindCounter takes the one to use.
 */
#include "ui/money_flights.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "events/records/economy_events.h"
#include "events/while_enabled.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "profile/balance_node.h"
#include "ui/hud/gold_pool.h"

REGISTER(MoneyCounter);
REGISTER(MoneyFlights);

namespace {

constexpr float FirstArrival = 0.7f;  // of a flight's time. The counter runs from then on until the last icon has arrived
constexpr float PaymentTime = 0.7f;   // seconds
constexpr int MostIconsPaid = 5;

std::vector<Ref<MoneyCounter>> counters;  // those that are on

bool IsInFront(const MoneyCounter& counter) {
    const WindowStateController* window = UIManager::CurrentWindowState();
    return window && counter.Object().IsUnder(window->Object());
}

// That of the window in front, or of the screen behind it that the player sees.
const MoneyCounter* FindCounter(ResourceType type) {
    const MoneyCounter* found = nullptr;
    for (const MoneyCounter* counter : counters) {
        if (counter->Type() != type) continue;
        if (IsInFront(*counter)) return counter;
        if (counter->Object().GetComponentInParents<WindowStateController>()) continue;
        // Outside windows the last interactable counter wins, or the first one if none is
        // interactable.
        if (!found || CanvasGroup::IsInteractable(counter->Object())) found = counter;
    }
    return found;
}

}  // namespace

// Counters

void MoneyCounter::Enabled() { counters.push_back(this); }
void MoneyCounter::Disabled() { std::erase(counters, Ref(this)); }

void MoneyCounter::UpdateValueInfo() {
    const int amount = Amount();
    if (std::exchange(_shown, amount) != amount) currencyValueText->SetText(std::to_string(amount));
}

int MoneyCounter::Amount() const { return MoneyFlights::AmountOnShow(Type()); }

// Flights

void MoneyFlights::Purse::Show(int amount) {
    // A tween left running would overwrite the amount set here.
    count.Kill();
    owned = shown = amount;
}

int MoneyFlights::AmountOnShow(ResourceType type) {
    if (const MoneyFlights* flights = Instance())
        for (const Purse& purse : flights->_purses)
            if (purse.type == type) return purse.shown;
    // Without flights, or for a type that has no purse, the real balance is shown.
    return BalanceNode::GetResourceCount(type);
}

void MoneyFlights::FlyFrom(ResourceType type, Vec2 world, const MoneyFlight& flight) {
    MoneyFlights* flights = Instance();
    if (!flights) return;
    // Ends the secret before a counter is looked for, so if none is found, Follow can still show
    // the gain later.
    flights->_secretive = nullptr;
    const MoneyCounter* counter = FindCounter(type);
    if (!counter) return;
    for (Purse& purse : flights->_purses)
        if (purse.type == type) flights->Move(purse, *counter, world, flight);
}

void MoneyFlights::KeepSecret(const Component& by) {
    if (MoneyFlights* flights = Instance()) flights->_secretive = &by;
}

void MoneyFlights::ShowAtOnce() {
    if (MoneyFlights* flights = Instance())
        for (Purse& purse : flights->_purses) purse.Show(BalanceNode::GetResourceCount(purse.type));
}

int MoneyFlights::GetAnimationEntitiesAmount(int value) {
    // The limits are inclusive: 50 gives 5 icons, 51 gives 10, and 2001 gets past them all to 25.
    constexpr std::pair<int, int> steps[] = {{50, 5}, {250, 10}, {1000, 15}, {2000, 20}};
    for (const auto& [upTo, icons] : steps)
        if (value <= upTo) return icons;
    return 25;
}

bool MoneyFlights::IsMoving() {
    const MoneyFlights* flights = Instance();
    return flights && std::ranges::any_of(flights->_purses, &Purse::IsCounting);
}

bool MoneyFlights::IsShownByWindow() {
    return std::ranges::any_of(counters, [](const MoneyCounter* counter) { return IsInFront(*counter); });
}

void MoneyFlights::Enabled() { SubscribeWhileEnabled<BalanceChangedEvent, &MoneyFlights::FollowPayments>(this); }

// Whoever gives money may still say where it comes from.
void MoneyFlights::Update() {
    for (Purse& purse : _purses) Follow(purse);
    PlaySound();
}

// The window with the price may close in the same moment.
void MoneyFlights::FollowPayments() {
    for (Purse& purse : _purses)
        if (BalanceNode::GetResourceCount(purse.type) < purse.owned) Follow(purse);
}

void MoneyFlights::Follow(Purse& purse) {
    const int owned = BalanceNode::GetResourceCount(purse.type);
    // A secret holds back gains only; payments are still followed.
    if (owned == purse.owned || (_secretive && owned > purse.owned)) return;
    const MoneyCounter* counter = FindCounter(purse.type);
    // With no place given, the icons fly from or to the pointer. A gain without a usable counter
    // changes nothing, so it stays due until there is one.
    if (counter && CanvasGroup::IsInteractable(counter->Object())) Move(purse, *counter, View::Interface().ScreenToWorld(Input::PointerPosition()));
    else if (owned < purse.owned) purse.Show(owned);  // it was paid where nobody saw it
}

void MoneyFlights::Move(Purse& purse, const MoneyCounter& counter, Vec2 partner, const MoneyFlight& flight) {
    const int change = BalanceNode::GetResourceCount(purse.type) - purse.owned;
    if (change == 0) return;
    // Counted as dealt with at once, before the tween ends, or the next update would start a
    // second flight for the same change.
    purse.owned += change;
    purse.count.Kill();
    // Starts from what is shown now: if a run to 100 is cut off at 40 by a gain of 50, the new one
    // goes from 40 to 150. Both lambdas hold a reference, so the purse mustn't move in memory
    // meanwhile.
    purse.count = Tween::Value(this, [&purse] { return purse.shown; }, [&purse](int amount) { purse.shown = amount; }, purse.owned,
                               change > 0 ? flight.time * (1 - FirstArrival) : PaymentTime);
    if (change > 0) {
        // Never more icons than units gained: 3 gives 3 icons, 100 gives 10.
        const int icons = flight.icons.value_or(std::min(change, GetAnimationEntitiesAmount(change)));
        // For a flight of 1 second the counter waits 0.7 and then runs for 0.3.
        purse.count.Delay(flight.time * FirstArrival);
        _icons->AnimateBonus(partner, counter.AnimationPoint->Position(), icons, flight.time, flight.way, purse.type);
    } else {
        const int icons = std::min(-change, MostIconsPaid);
        _icons->AnimateBonus(counter.AnimationPointOut->Position(), partner, icons, PaymentTime, GoldPool::TrajectoryType::FullRandom, purse.type);
    }
    purse.count.Play();
}

// While a counter runs.
void MoneyFlights::PlaySound() {
    const bool isMoving = IsMoving();
    // Acts only when the state changes, so the loop isn't started anew in each update.
    if (std::exchange(_isHeard, isMoving) == isMoving) return;
    if (isMoving) SoundFXController::StartLoop(SoundType::ReceptionPayment, this);
    else SoundFXController::StopLoop(this);
}
