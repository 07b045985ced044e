/*
 * Remembers the first starter to wake, of whatever class; another is taken only when current is
 * empty.
 */
#include "framework/core/mono_start_controller.h"

#include "engine/core/register.h"
#include "framework/core/log.h"

REGISTER(MonoStartController);

namespace {
Ref<MonoStartController> current;
}

MonoStartController* MonoStartController::AbstractInstance() { return current; }

void MonoStartController::Wake() {
    if (!current) current = this;
}

// Passing the type instead of the object leaves the place out of the line.
void MonoStartController::WarnOfSecond() const { Log::Info(typeid(*this), "CommonStarter(" + GetType().name + ") already created!"); }
