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
    SetInteractable(false);  // not a frame later: a second finger may be on it, and a lesson about to begin
    Sequence hide;
    hide.Append(Tween::Fade(_canvasGroup, 0, time));
    return hide;
}

void BaseUIController::SetInteractable(bool isEnabled) {
    _canvasGroup->interactable = _canvasGroup->blocksRaycasts = isEnabled;
}

bool BaseUIController::IsInteractable() const { return _canvasGroup->interactable; }
