/*
 * Tells whether a window is on its way out: its object is being destroyed, or the
 * WindowStateController beside it has reached Disappear.
 */
#include "framework/windows/base_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "framework/windows/window_state_controller.h"

REGISTER(BaseWindow);

bool BaseWindow::IsLeaving() const {
    const auto* controller = GetComponent<WindowStateController>();
    return Object().IsBeingDestroyed() || (controller && controller->State() == WindowState::Disappear);
}
