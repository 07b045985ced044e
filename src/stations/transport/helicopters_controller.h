#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "stations/transport/car.h"

class ObjectPool;
class Renderer;
class SortingGroup;

// Flies over everything, but behind windows.
class Helicopter : public Car {
public:
    Ref<Renderer> propeller, foundation, cheetahHead, cheetahPaws, cheetahTongue;  // with what hangs on them
    Ref<SortingGroup> cabin;                                                       // the seat, with whoever sits there

    void ChangeLayers(bool haveWindows) const;

protected:
    void Wake() override;

private:
    void OnWindowAppear();
    void OnWindowHide();

    DESCRIBE(Helicopter, (Car), (propeller, foundation, cheetahHead, cheetahPaws, cheetahTongue, cabin))
};

// Lets helicopters come and go. Trees decide when.
class HelicoptersController : public Component {
public:
    Ref<ObjectPool> HelicoptersObjects;
    std::vector<Ref<SceneObject>> _helicopterArrivePath, _helicopterLeavePath;

    SceneObject* GetHelicopter();  // at the beginning of its way; the other calls are about this one
    SceneObject* GetActiveCar() const;
    bool IsHelicopterInFly() const { return _helicopterInFly; }
    void HelicopterArriveAnimation();
    void HelicopterLeaveAnimation();
    void TestFly();  // there and back, to see how it looks

protected:
    void Start() override;

private:
    void OnGameClear();
    void PlayState(const char* state) const;
    void OnArrived();
    void OnLeft();

    Tween flight;
    Ref<SceneObject> _lastCalledHelicopter;
    bool _helicopterInFly = false;

    DESCRIBE(HelicoptersController, (Component),
             (HelicoptersObjects, _helicopterArrivePath, _helicopterLeavePath, GetHelicopter, GetActiveCar, IsHelicopterInFly, HelicopterArriveAnimation,
              HelicopterLeaveAnimation, TestFly))
};
