/*
 * Shows the consent text and waits for agreeButton. One click passes the consent on, then starts
 * the version check, and last closes the window by force.
 */
#include "ui/gdpr_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/windows/window_state_controller.h"
#include "services/max_controller.h"
#include "services/version_control_manager.h"

REGISTER(GdrpWindow);

void GdrpWindow::Start() {
    descriptionText->SetKey("GdprWindow/Description");
    agreeButton->Add(Bind<&GdrpWindow::OnButtonClick>(this));
}

void GdrpWindow::OnButtonClick() {
    // The consent is reported before the version check begins.
    MaxController::Instance().OnGdprAgreed();
    VersionControlManager::Instance()->CheckVersionUpdate(false);
    GetComponent<WindowStateController>()->ForcedHide();
}
