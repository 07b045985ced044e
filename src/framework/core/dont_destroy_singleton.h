#pragma once

#include "engine/core/find_component.h"
#include "engine/core/scene_object.h"

// A manager that sits in the boot scene and lives for the whole run. The newest one counts.
// Its Wake registers it: a class that overrides it calls it first.
template <class T>
class DontDestroySingleton : public Component {
public:
    // Also found before it wakes, if it is active. Never created here.
    static T* Instance() {
        if (!_instance && _living > 0) _instance = static_cast<T*>(FindActiveComponent(TypeOf<T>()));
        return _instance;
    }

protected:
    DontDestroySingleton() { _living++; }
    ~DontDestroySingleton() override { _living--; }

    void Wake() override {
        Object().KeepOverScenes();
        _instance = static_cast<T*>(this);
    }

private:
    static inline Ref<T> _instance;
    static inline int _living = 0;  // searching for one that isn't there would cost each frame more than all else
};
