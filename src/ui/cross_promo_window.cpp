/*
 * Opens the linked game's store page when the install button is tapped, then closes the window,
 * whether or not the player installs anything.
 */
#include "ui/cross_promo_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "framework/windows/window_state_controller.h"
#include "platform/store_page.h"

REGISTER(CrossPromoWindow);

void CrossPromoWindow::Start() { installButton->Add(Bind<&CrossPromoWindow::OnInstallClicked>(this)); }

void CrossPromoWindow::OnInstallClicked() {
    StorePage::OpenOther(crossPromoLink);
    GetComponent<WindowStateController>()->ForcedHide();
}
