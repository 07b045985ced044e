/*
 * Lets other code close the window, by passing both ways of hiding on to its
 * WindowStateController.
 */
#include "ui/pending_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "framework/windows/window_state_controller.h"

REGISTER(PendingWindow);

void PendingWindow::Hide() { GetComponent<WindowStateController>()->Hide(); }
void PendingWindow::ForcedHide() { GetComponent<WindowStateController>()->ForcedHide(); }
