/*
 * Passes hints from tagged objects to the controller, which writes them to the log. Without a
 * controller nothing happens, and the personality is handed on but not used.
 */
#include "ui/tutorial/assistance_controller.h"

#include "engine/core/register.h"

REGISTER(AssistanceController);
REGISTER(Assistance);

void AssistanceController::Show(const std::string& hint, Personality*) {
    if (const AssistanceController* controller = Instance()) Log::Info(controller, "Hint: " + hint);
}

void Assistance::AddTo(SceneObject& object, const std::string& hint) {
    object.AddComponent<Assistance>().infoValue = hint;
}

void Assistance::Show(Personality* personality) const {
    AssistanceController::Show(infoValue, personality);
}
