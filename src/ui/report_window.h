#pragma once

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"

class InputField;
class Text;

// Asks by which name the support may call the player, and then opens the help desk.
class ReportWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void OnSendButtonPressed();
    void OnMessageChanged();
    bool IsLongEnough() const;
    void ShowWhetherValid(bool isValid);

    Ref<InputField> Messagefield;
    Ref<Button> sendButton;
    Ref<Text> minSymbolsInfo;
    int minSymbolsInMessage = 2;
    Color placeholderColor, defaultColor, invalidColor;

    DESCRIBE(ReportWindow, (BaseWindow), (Messagefield, sendButton, minSymbolsInfo, minSymbolsInMessage, placeholderColor, defaultColor, invalidColor))
};
