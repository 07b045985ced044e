#pragma once

#include <vector>

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"

class Text;
struct WindowQueuedShowEvent;

// Music, sounds, language, sign-in and support.
class SettingsWindow : public BaseWindow {
protected:
    void Wake() override;
    void Update() override;
    void Destroyed() override;

private:
    void UnlockCheats();
    void OnCheatsButtonClick();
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

    // Testers get in by swiping this way over the screen.
    std::vector<Vec2> _cheatSequence{{0, 1}, {0, 1}, {0, -1}, {0, -1}, {-1, 0}, {1, 0}, {-1, 0}, {1, 0}};
    std::size_t _cheatStep = 0;
    Ref<Button> _cheatsButton;
    Ref<Text> _debugId;

    DESCRIBE(SettingsWindow, (BaseWindow), (_cheatSequence, _cheatsButton, _debugId, _languageButton, _facebookLogin, _feedbackButton, _languageSymbols, _versionLabel, _userId,
                                            _attentionIndicator, _privacyText))
};
