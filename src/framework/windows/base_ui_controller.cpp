#include "framework/windows/base_ui_controller.h"

#include "engine/core/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"

REGISTER(BaseUIController);

Sequence BaseUIController::ShowMenu(float time) {
    Sequence show;
    show.Append(Tween::Fade(_canvasGroup, 1, time)).AppendCall(Bind<&BaseUIController::SwitchOn>(this));
    return show;
}

Sequence BaseUIController::HideMenu(float time) {
    Sequence hide;
    hide.AppendCall(Bind<&BaseUIController::SwitchOff>(this)).Append(Tween::Fade(_canvasGroup, 0, time));
    return hide;
}

void BaseUIController::SetInteractable(bool isEnabled) {
    _canvasGroup->interactable = _canvasGroup->blocksRaycasts = isEnabled;
}

bool BaseUIController::IsInteractable() const { return _canvasGroup->interactable; }
