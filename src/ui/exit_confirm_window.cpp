/*
 * Quits the application when the player confirms; nothing else happens here.
 */
#include "ui/exit_confirm_window.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/ui/button.h"

REGISTER(ExitConfirmWindow);

void ExitConfirmWindow::Start() { confirmButton->Add(Bind<&Application::Quit>()); }
