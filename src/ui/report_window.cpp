/*
 * Asks for a name, stores it for the support and opens the help desk. The colours show whether the
 * text was accepted: they turn to invalid only when sending is refused, and back as soon as the
 * text is long enough.
 */
#include "ui/report_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "framework/windows/window_state_controller.h"
#include "profile/settings_node.h"
#include "services/helpshift_controller.h"

REGISTER(ReportWindow);

void ReportWindow::Start() {
    sendButton->Add(Bind<&ReportWindow::OnSendButtonPressed>(this));
    Messagefield->onValueChanged.Add(Bind<&ReportWindow::OnMessageChanged>(this));
    minSymbolsInfo->SetText(Localization::Format("ReportTab/MinSymbols", minSymbolsInMessage));
    // The field begins in its normal colours, though an empty one couldn't be sent yet.
    ShowWhetherValid(true);
}

bool ReportWindow::IsLongEnough() const { return Messagefield->HoldsName(minSymbolsInMessage); }

// What was refused stays red until it is long enough; nobody is scolded while still typing.
void ReportWindow::OnMessageChanged() {
    // There is no else branch on purpose of the rule above: a short text keeps whatever colour it
    // has.
    if (IsLongEnough()) ShowWhetherValid(true);
}

void ReportWindow::ShowWhetherValid(bool isValid) {
    Messagefield->label->color = isValid ? defaultColor : invalidColor;
    for (const Ref<Text>& hint : {Messagefield->placeholder, minSymbolsInfo}) hint->color = isValid ? placeholderColor : invalidColor;
}

void ReportWindow::OnSendButtonPressed() {
    if (!IsLongEnough()) {
        ShowWhetherValid(false);
        return;
    }
    // Stored before the help desk opens. From then on the settings window finds a name and no
    // longer asks for one.
    SettingsNode::SetUserSupportName(Messagefield->GetText());
    HelpshiftController::ShowFAQ();
    GetComponent<WindowStateController>()->ForcedHide();
}
