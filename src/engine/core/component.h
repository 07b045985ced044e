#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ref.h"
#include "engine/core/routine.h"

class SceneObject;
struct PointerEvent;

// What gives a scene object its looks and its behaviour. A class overrides the hooks that it needs; the others cost nothing.
class Component : public Tracked {
public:
    SceneObject& Object() const { return *object; }
    const std::string& Name() const;  // the object's
    const Type& GetType() const { return *type; }
    // Itself as an object of that class; none if it is no such. Searches ask so many that a cast, which compares names, costs too much.
    template <class T>
    T* As() { return Is(TypeOf<T>()) ? dynamic_cast<T*>(this) : nullptr; }

    // A disabled component is not updated, though its object may be active.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;

    RoutineHandle StartRoutine(Routine routine) const { return Routines::Start(this, std::move(routine)); }
    void StopAllRoutines() const { Routines::StopAll(*this); }

    template <class T>
    T* GetComponent() const;

    // Takes effect with the destruction of objects.
    void Destroy();

protected:
    virtual void Attached() {}  // right after it was made, before data is read into it
    virtual void Wake() {}      // once, when its object is first active: inside the call that creates or activates it
    virtual void Enabled() {}   // each time it becomes active and enabled
    virtual void Start() {}     // once, before its first frame: never inside the call that creates it
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void Disabled() {}
    virtual void Destroyed() {}  // if it ever woke
    virtual void ApplicationPaused(bool) {}
    virtual void ApplicationQuit() {}
    virtual void Clicked(const PointerEvent&) {}

private:
    bool Is(const Type& other) const;

    friend class SceneObject;
    friend class World;
    friend class Routines;
    friend struct ClassAccess;

    SceneObject* object = nullptr;
    const Type* type = nullptr;
    bool enabled = true;
    mutable int routines = 0;  // more than 0: some may be running
    bool woken = false, running = false, started = false;

    DESCRIBE(Component, (), (enabled))
};
