#pragma once

#include <vector>

#include "engine/core/scene_object.h"

// Keeps copies of one object that come and go while the game runs. A copy is free while its own switch is off: whoever
// takes one places it and switches it on, and gives it back by switching it off.
class ObjectPool : public Component {
public:
    // Sits on each object of a pool.
    class IPooled : public Component {
    public:
        Ref<ObjectPool> poolReference;

        void ReturnToPool();

        DESCRIBE(IPooled, (Component), (poolReference, ReturnToPool))
    };

    Ref<SceneObject> objectInstance;            // what is copied
    std::vector<Ref<SceneObject>> listOfObjects;  // all of them, in the order in which free ones are given out

    // A free object; the pool grows if there is none. Until it is switched on, the next call returns the same one, unless
    // it is among those to leave out.
    SceneObject* GetFromPool(const std::vector<Ref<SceneObject>>& leaveOut = {});

    // A free object that is on from now on, by what it is.
    template <class Kind>
    Kind& Take();

    // Makes so many more objects and returns the last of them.
    SceneObject* AddToPoolAndReturn(int count);
    // Makes every object free.
    void ForceResetPool();

protected:
    void Enabled() override;

private:
    void Claim(SceneObject& object);
    void ForgetDestroyed();

    DESCRIBE(ObjectPool, (Component), (objectInstance, listOfObjects, ForceResetPool))
};

template <class Kind>
Kind& ObjectPool::Take() {
    SceneObject& object = *GetFromPool();
    object.SetActive(true);
    return *object.GetComponent<Kind>();
}
