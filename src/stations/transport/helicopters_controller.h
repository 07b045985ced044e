#pragma once

#include <vector>

#include "stations/transport/car.h"

class ObjectPool;
class Renderer;

// Flies over everything, but behind windows.
class Helicopter : public Car {
public:
    Ref<Renderer> propeller, foundation, cheetahHead, cheetahPaws, cheetahTongue;

    void ChangeLayers(bool haveWindows) const;

protected:
    void Wake() override;

private:
    void OnWindowAppear();
    void OnWindowHide();

    DESCRIBE(Helicopter, (Car), (propeller, foundation, cheetahHead, cheetahPaws, cheetahTongue))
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

protected:
    void Start() override;

private:
    void OnGameClear();
    void PlayState(const char* state) const;
    void OnArrived();
    void OnLeft();

    Ref<SceneObject> _lastCalledHelicopter;
    bool _helicopterInFly = false;

    DESCRIBE(HelicoptersController, (Component),
             (HelicoptersObjects, _helicopterArrivePath, _helicopterLeavePath, GetHelicopter, GetActiveCar, IsHelicopterInFly, HelicopterArriveAnimation,
              HelicopterLeaveAnimation))
};
