/*
 * Flies a pooled helicopter in and out along two paths and keeps it drawn above the scene but
 * under open windows. GetHelicopter comes first, since both animations move the object it stored.
 * Each animation raises the flag that IsHelicopterInFly reports, and its completion handler lowers
 * it. Window events separately switch the sorting of a helicopter's parts.
 */
#include "stations/transport/helicopters_controller.h"

#include "engine/core/register.h"
#include "engine/draw/renderer.h"
#include "engine/motion/animator.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/window_events.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"

REGISTER(Helicopter);
REGISTER(HelicoptersController);

namespace {

constexpr float FlightTime = 5, PauseBeforeLeaving = 1;  // game seconds

// The order of its parts, beneath windows and above everything.
constexpr struct {
    // Pointers to members let ChangeLayers go through the parts in one loop. Both columns keep the
    // same order: propeller, foundation, paws, head, tongue.
    Ref<Renderer> Helicopter::*part;
    int underWindows, onTop;
} Parts[]{
    {&Helicopter::propeller, 1, 6},    {&Helicopter::foundation, 2, 7},    {&Helicopter::cheetahHead, 6, 10},
    {&Helicopter::cheetahPaws, 5, 9},  {&Helicopter::cheetahTongue, 7, 11},
};

// The points are read once here, so moving them later does not bend a flight already made.
Tween FlightAlong(SceneObject* helicopter, const std::vector<Ref<SceneObject>>& path) {
    std::vector<Vec2> places;
    for (const Ref<SceneObject>& point : path) places.push_back(point->Position());
    return Tween::Path(helicopter, places, FlightTime);
}

// A template, since it serves both renderers and the sorting group of the cabin.
template <class Drawn>
void Place(Drawn& part, bool haveWindows, int underWindows, int onTop) {
    part.sortingLayer = haveWindows ? SortingLayer::Default : SortingLayer::UI;
    part.sortingOrder = haveWindows ? underWindows : onTop;
}

}  // namespace

void Helicopter::Wake() {
    Car::Wake();
    EventsController::Subscribe<WindowAppearEvent, &Helicopter::OnWindowAppear>(this);
    EventsController::Subscribe<WindowHideEvent, &Helicopter::OnWindowHide>(this);
}

void Helicopter::OnWindowAppear() {
    ChangeLayers(true);
}

void Helicopter::OnWindowHide() {
    // With two windows open, closing one leaves a count of 1, and the helicopter stays beneath.
    if (UIManager::HowManyActiveWindows() == 0) ChangeLayers(false);
}

void Helicopter::ChangeLayers(bool haveWindows) const {
    for (const auto& [member, underWindows, onTop] : Parts) {
        Renderer* part = this->*member;
        if (!part) continue;
        for (Renderer* piece : part->Object().GetComponentsInChildren<Renderer>(true)) Place(*piece, haveWindows, underWindows, onTop);
    }
    if (cabin) Place(*cabin, haveWindows, 1, 6);
}

void HelicoptersController::Start() {
    EventsController::Subscribe<Game_Clear, &HelicoptersController::OnGameClear>(this);
}

// The next one may be the same object, which nothing must move then.
void HelicoptersController::OnGameClear() {
    flight.Kill();
    _lastCalledHelicopter = nullptr;
    _helicopterInFly = false;
}

// The path needs at least one point. SetActive is left to the caller, as in TestFly.
SceneObject* HelicoptersController::GetHelicopter() {
    _lastCalledHelicopter = HelicoptersObjects->GetFromPool();
    _lastCalledHelicopter->SetPosition(_helicopterArrivePath.front()->Position());
    return _lastCalledHelicopter;
}

SceneObject* HelicoptersController::GetActiveCar() const {
    return _lastCalledHelicopter;
}

void HelicoptersController::PlayState(const char* state) const {
    Animator* animator = _lastCalledHelicopter ? _lastCalledHelicopter->GetComponentInChildren<Animator>() : nullptr;
    if (animator) animator->Play(state);
}

void HelicoptersController::HelicopterArriveAnimation() {
    _helicopterInFly = true;
    PlayState("top");
    flight = FlightAlong(_lastCalledHelicopter, _helicopterArrivePath).InGameTime().OnComplete(Bind<&HelicoptersController::OnArrived>(this)).Play();
}

void HelicoptersController::OnArrived() {
    PlayState("Idle");
    _helicopterInFly = false;
}

// Counts as in flight from the call on, pause included: 1 + 5 = 6 game seconds until OnLeft.
void HelicoptersController::HelicopterLeaveAnimation() {
    _helicopterInFly = true;
    flight = FlightAlong(_lastCalledHelicopter, _helicopterLeavePath)
                 .Delay(PauseBeforeLeaving)
                 .InGameTime()
                 .OnStart(Bind<&HelicoptersController::PlayState>(this, "top"))
                 .OnComplete(Bind<&HelicoptersController::OnLeft>(this))
                 .Play();
}

void HelicoptersController::OnLeft() {
    // The reference is kept, so GetActiveCar still returns the hidden helicopter until the next
    // GetHelicopter or a game clear.
    if (_lastCalledHelicopter) _lastCalledHelicopter->SetActive(false);
    _helicopterInFly = false;
}

void HelicoptersController::TestFly() {
    constexpr float Stay = 3;  // seconds
    SceneObject* helicopter = GetHelicopter();
    helicopter->SetActive(true);
    Sequence show;
    // 5 + 3 + 5 = 13 seconds in all. The in-flight flag and the animator states are left alone,
    // and the helicopter is not hidden at the end.
    show.Append(FlightAlong(helicopter, _helicopterArrivePath).With(Ease::Linear)).AppendInterval(Stay);
    show.Append(FlightAlong(helicopter, _helicopterLeavePath).With(Ease::Linear));
    flight = show.InGameTime().Play();
}
