#pragma once

#include "engine/core/find_component.h"
#include "framework/core/log.h"

// One of its kind in each scene, gone with its scene. The newest one counts.
// Its Wake registers it: a class that overrides it calls it first.
template <class T>
class Singleton : public Component {
public:
    // Found in the active scene also before it wakes, and while it is inactive.
    static T* Instance() {
        if (!_instance)
            if (Component* found = FindComponentInScene(TypeOf<T>())) static_cast<T*>(found)->Register();
        return _instance;
    }

    // Whether one is registered, without looking for it.
    static bool IsCreated() { return _instance; }

protected:
    virtual void Init() {}  // once, when it is first asked for or wakes

    void Wake() override {
        if (_instance && _instance != this) Log::Warning<T>("MonobehSingleton(" + TypeOf<T>().name + ") already created!");
        Register();
    }

    void Register() {
        if (!std::exchange(_isInited, true)) Init();
        _instance = static_cast<T*>(this);
    }

private:
    static inline Ref<T> _instance;
    bool _isInited = false;
};
