/*
 * Hands out switched-off copies and makes a new one when none is free. No separate record of loans
 * exists: an object's own switch is the whole state. Clearing or quitting a level switches all of
 * them off.
 */
#include "framework/services/object_pool.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"

REGISTER(ObjectPool);
REGISTER(ObjectPool::IPooled);

void ObjectPool::Enabled() {
    // Objects listed before the game runs didn't pass through AddToPoolAndReturn, so they get
    // their mark here; without it ReturnToPool would do nothing.
    for (const Ref<SceneObject>& object : listOfObjects)
        if (object) Claim(*object);
    SubscribeWhileEnabled<Game_Clear, &ObjectPool::ForceResetPool>(this);
    SubscribeWhileEnabled<GameForceQuitEvent, &ObjectPool::ForceResetPool>(this);
}

SceneObject* ObjectPool::GetFromPool(const std::vector<Ref<SceneObject>>& leaveOut) {
    // Must come before the loop, which uses each reference without testing it.
    ForgetDestroyed();
    for (const Ref<SceneObject>& object : listOfObjects)
        if (!object->IsActiveSelf() && std::ranges::find(leaveOut, object.Id(), &Ref<SceneObject>::Id) == leaveOut.end()) return object;
    return AddToPoolAndReturn(1);
}

// New copies start out free, under the pool's object. A count of 0 makes none and returns null.
SceneObject* ObjectPool::AddToPoolAndReturn(int count) {
    SceneObject* last = nullptr;
    for (int i = 0; i < count; i++) {
        last = &Instantiate(*objectInstance, &Object());
        listOfObjects.push_back(last);
        Claim(*last);
        last->SetActive(false);
    }
    return last;
}

void ObjectPool::ForceResetPool() {
    ForgetDestroyed();
    // Switching an object off can run other code; an index stays usable if the list grows
    // meanwhile, where iterators might not.
    for (std::size_t i = 0; i < listOfObjects.size(); i++) listOfObjects[i]->SetActive(false);
}

void ObjectPool::Claim(SceneObject& object) {
    IPooled* mark = object.GetComponent<IPooled>();
    (mark ? *mark : object.AddComponent<IPooled>()).poolReference = this;
}

void ObjectPool::ForgetDestroyed() {
    std::erase_if(listOfObjects, [](const Ref<SceneObject>& object) { return !object; });
}

void ObjectPool::IPooled::ReturnToPool() {
    if (!poolReference) return;
    Object().SetActive(false);
    // Whoever took the object may have placed it under another parent, and would otherwise take it
    // along when destroyed.
    Object().SetParent(&poolReference->Object());
}
