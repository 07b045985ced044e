#pragma once

#include "framework/windows/base_window.h"

class Text;
struct WindowQueuedShowEvent;

// Music, sounds, language, sign-in and support.
class SettingsWindow : public BaseWindow {
protected:
    void Wake() override;
    void Destroyed() override;

private:
    void OnLanguageButtonClick();
    void OnCloudLoginClicked();
    void OnFeedbackClicked();

    void ShowLanguage();
    void ShowUser();
    void ShowUnreadMessages();
    void OnWindowQueuedShow(const WindowQueuedShowEvent& event);

    Ref<Button> _languageButton, _facebookLogin, _feedbackButton;
    Ref<Text> _languageSymbols, _versionLabel, _userId;
    Ref<SceneObject> _attentionIndicator;  // the support has answered
    Ref<SceneObject> _privacyText;         // the law of California asks for it

    DESCRIBE(SettingsWindow, (BaseWindow), (_languageButton, _facebookLogin, _feedbackButton, _languageSymbols, _versionLabel, _userId,
                                            _attentionIndicator, _privacyText))
};
