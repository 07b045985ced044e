#pragma once

#include "engine/core/bind.h"
#include "engine/core/component.h"

// Calls back after a while, on an object that outlives scenes and whoever asked.
class Coroutines : public Component {
public:
    // At once, and without a handle, if there is nothing to wait for.
    static RoutineHandle Wait(float gameSeconds, Action<> callback);
    static RoutineHandle WaitRealTime(float seconds, Action<> callback);

    static Coroutines& Script();

private:
    static Routine CallAfter(waits::Timed wait, Action<> callback);

    DESCRIBE(Coroutines, (Component), ())
};
