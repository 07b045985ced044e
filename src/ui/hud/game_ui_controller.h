#pragma once

#include <map>

#include "engine/core/component.h"
#include "gameplay/hotel_position.h"

class Camera;
class ObjectPool;

// What lies over a running level: counters, bubbles, boosters. It doesn't exist yet, so Instance is none.
class GameUIController : public Component {
public:
    static GameUIController* Instance() { return nullptr; }

    Ref<Camera> interfaceCameraRef;
    std::map<HotelPosition, Ref<ObjectPool>> bubbles;  // of requests, by the role that serves them
    Ref<ObjectPool> serviceBubbles, ActionBubbles;

    Camera* GetMainCamera() const { return nullptr; }  // the scene's

    void StartLevelAnimation() {}  // from the menu into the level, which then begins
    void EndLevelAnimation() {}    // and back
    void BlockInterface(bool) {}
};
