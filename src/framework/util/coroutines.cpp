/*
 * Runs callbacks after a delay in game or real time, on one component that is made at first use
 * and kept over scenes. The routine belongs to that component, so what a callback refers to must
 * live until it has run or its handle was stopped.
 */
#include "framework/util/coroutines.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(Coroutines);

namespace {
constexpr float Instant = 1e-5f;  // seconds
Ref<Coroutines> script;
}  // namespace

Coroutines& Coroutines::Script() {
    if (!script) {
        SceneObject& object = SceneObject::Create("Coroutines");
        object.KeepOverScenes();
        script = &object.AddComponent<Coroutines>();
    }
    return *script;
}

RoutineHandle Coroutines::Wait(float gameSeconds, Action<> callback) {
    if (gameSeconds > Instant) return Script().StartRoutine(CallAfter(Seconds(gameSeconds), std::move(callback)));
    // Runs before the caller has received any handle.
    callback();
    return {};
}

RoutineHandle Coroutines::WaitRealTime(float seconds, Action<> callback) {
    if (seconds > Instant) return Script().StartRoutine(CallAfter(RealSeconds(seconds), std::move(callback)));
    callback();
    return {};
}

Routine Coroutines::CallAfter(waits::Timed wait, Action<> callback) {
    co_await wait;
    callback();
}
