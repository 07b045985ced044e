#include "ui/tutorial/assistance_controller.h"

#include "engine/core/register.h"

REGISTER(AssistanceController);

void AssistanceController::Show(const std::string& hint, Personality*) {
    Log::Info(this, "Hint: " + hint);
}
