/*
 * Takes the player's name and saves it on continue. The button is shown or hidden as the text
 * changes, so only a name that the field accepts can be confirmed.
 */
#include "ui/enter_name_window.h"

#include <utility>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "framework/windows/window_state_controller.h"
#include "profile/settings_node.h"

REGISTER(EnterNameWindow);

void EnterNameWindow::Start() {
    nameField->onValueChanged.Add(Bind<&EnterNameWindow::OnNameChanged>(this));
    continueButton->Add(Bind<&EnterNameWindow::OnButtonClicked>(this));
    // Called once by hand, as the field hasn't changed yet and the button must match its first
    // text.
    OnNameChanged();
}

void EnterNameWindow::OnNameChanged() { continueButton->Object().SetActive(nameField->HoldsName(2)); }

void EnterNameWindow::OnButtonClicked() {
    // Only the first tap counts; later ones during the closing would save and hide again.
    if (std::exchange(_isQuiting, true)) return;
    SettingsNode::SetUserName(nameField->GetText());
    GetComponent<WindowStateController>()->ForcedHide();
}
