#include "stations/transport/helicopters_controller.h"

#include "engine/core/register.h"
#include "engine/draw/renderer.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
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
    Ref<Renderer> Helicopter::*part;
    int underWindows, onTop;
} Parts[]{
    {&Helicopter::propeller, 1, 6},    {&Helicopter::foundation, 2, 7},    {&Helicopter::cheetahHead, 6, 10},
    {&Helicopter::cheetahPaws, 5, 9},  {&Helicopter::cheetahTongue, 7, 11},
};

std::vector<Vec2> PlacesOf(const std::vector<Ref<SceneObject>>& path) {
    std::vector<Vec2> places;
    for (const Ref<SceneObject>& point : path) places.push_back(point->Position());
    return places;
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
    if (UIManager::HowManyActiveWindows() == 0) ChangeLayers(false);
}

void Helicopter::ChangeLayers(bool haveWindows) const {
    for (const auto& [member, underWindows, onTop] : Parts) {
        Renderer* part = this->*member;
        if (!part) continue;
        part->sortingLayer = haveWindows ? SortingLayer::Default : SortingLayer::UI;
        part->sortingOrder = haveWindows ? underWindows : onTop;
    }
}

void HelicoptersController::Start() {
    EventsController::Subscribe<Game_Clear, &HelicoptersController::OnGameClear>(this);
}

void HelicoptersController::OnGameClear() {
    _lastCalledHelicopter = nullptr;
    _helicopterInFly = false;
}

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
    Tween::Path(_lastCalledHelicopter, PlacesOf(_helicopterArrivePath), FlightTime).InGameTime().OnComplete(Bind<&HelicoptersController::OnArrived>(this)).Play();
}

void HelicoptersController::OnArrived() {
    PlayState("Idle");
    _helicopterInFly = false;
}

void HelicoptersController::HelicopterLeaveAnimation() {
    _helicopterInFly = true;
    Tween::Path(_lastCalledHelicopter, PlacesOf(_helicopterLeavePath), FlightTime)
        .Delay(PauseBeforeLeaving)
        .InGameTime()
        .OnStart(Bind<&HelicoptersController::PlayState>(this, "top"))
        .OnComplete(Bind<&HelicoptersController::OnLeft>(this))
        .Play();
}

void HelicoptersController::OnLeft() {
    if (_lastCalledHelicopter) _lastCalledHelicopter->SetActive(false);
    _helicopterInFly = false;
}
