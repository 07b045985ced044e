#pragma once

#include "engine/core/component.h"
#include "framework/services/sound_type.h"

// The one component that starts a scene: GameStart, GameInitMenu, or the GameSessionController of a hotel.
class MonoStartController : public Component {
public:
    SoundType Music = SoundType::Unknown;  // of the scene

    // The starter of the current scene, whatever its class.
    static MonoStartController* AbstractInstance();

protected:
    void Wake() override;
    void WarnOfSecond() const;

    DESCRIBE(MonoStartController, (Component), (Music))
};

// The first of its class in a scene counts.
template <class T>
class MonoStartControllerOf : public MonoStartController {
public:
    static T* Instance() { return _instance; }

protected:
    void Wake() override {
        MonoStartController::Wake();
        if (_instance) WarnOfSecond();
        else _instance = static_cast<T*>(this);
    }

private:
    static inline Ref<T> _instance;
};
