/*
 * Notes when the end began, on a clock that changes of the system time don't move.
 */
#include "platform/program_end.h"

#include <atomic>
#include <chrono>
#include <cmath>

namespace {

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Infinite until Begin, so no finite grace has passed before it. Atomic, so that other threads may
// ask.
std::atomic<double> endedAt = HUGE_VAL;

}  // namespace

void ProgramEnd::Begin() { endedAt = Now(); }

bool ProgramEnd::HasPassed(double grace) { return Now() > endedAt + grace; }
