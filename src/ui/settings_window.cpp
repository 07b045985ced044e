/*
 * Fills the settings window when it wakes and keeps it up to date through signals from the
 * localization, the help desk and the window events. Its buttons open other windows over it or
 * call the support. In developer builds a sequence of swipes also uncovers a cheats button and an
 * installation id.
 */
#include "ui/settings_window.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/services/swipe_input.h"
#include "framework/windows/ui_manager.h"
#include "platform/install_attribution.h"
#include "platform/service_settings.h"
#include "profile/ads_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/settings_node.h"
#include "services/helpshift_controller.h"
#include "ui/cloud_login_window.h"
#include "ui/cloud_user_label.h"
#include "ui/language_change_window.h"
#include "ui/report_window.h"

REGISTER(SettingsWindow);

void SettingsWindow::Wake() {
    _versionLabel->SetText(Application::Version());
    _privacyText->SetActive(AdsNode::Data().IsFromCalifornia);
    // Without a platform to sign in with, the login button would lead nowhere, so it is hidden.
    _facebookLogin->Object().SetActive(CloudSaveController::IsAnyPlatformEnabled());
    _facebookLogin->Add(Bind<&SettingsWindow::OnCloudLoginClicked>(this));
    _feedbackButton->Add(Bind<&SettingsWindow::OnFeedbackClicked>(this));
    _languageButton->Add(Bind<&SettingsWindow::OnLanguageButtonClick>(this));
    ShowLanguage();
    ShowUnreadMessages();

    // These three sources live on after the window, so each subscription made here has its
    // counterpart in Destroyed.
    Localization::Changed().Add(Bind<&SettingsWindow::ShowLanguage>(this));
    HelpshiftController::OnMessageCountChanged().Add(Bind<&SettingsWindow::ShowUnreadMessages>(this));
    EventsController::Subscribe<&SettingsWindow::OnWindowQueuedShow>(this);
}

// Any other swipe than the next one begins the sequence anew.
void SettingsWindow::Update() {
    // Once the sequence is complete _cheatStep equals its size. Stopping here keeps the index
    // below inside the vector, and UnlockCheats from running again.
    if (!ServiceSettings::Main().DeveloperBuild || _cheatStep == _cheatSequence.size()) return;
    const Vec2 swipe = SwipeInput::GetSwipeDirection();
    // No swipe in this frame: progress stays, so there may be any pause between two swipes.
    if (swipe == Vec2{}) return;
    // After {0, 1} twice the step is 2 and {0, -1} is due. A third {0, 1} sets it back to 0 and
    // isn't itself counted as a new first step.
    _cheatStep = swipe == _cheatSequence[_cheatStep] ? _cheatStep + 1 : 0;
    if (_cheatStep == _cheatSequence.size()) UnlockCheats();
}

void SettingsWindow::UnlockCheats() {
    _cheatsButton->Object().SetActive(true);
    _cheatsButton->SetOnly(Bind<&SettingsWindow::OnCheatsButtonClick>(this));
    _debugId->Object().SetActive(true);
    _debugId->SetText("AppsF ID:" + InstallAttribution::InstallationId());
}

void SettingsWindow::Destroyed() {
    // Must name the same methods as in Wake, or a change of language or a new message would call a
    // window that is gone.
    Localization::Changed().Remove(Bind<&SettingsWindow::ShowLanguage>(this));
    HelpshiftController::OnMessageCountChanged().Remove(Bind<&SettingsWindow::ShowUnreadMessages>(this));
    EventsController::Unsubscribe<&SettingsWindow::OnWindowQueuedShow>(this);
}

void SettingsWindow::ShowLanguage() {
    _languageSymbols->SetText(LanguageSymbols(Localization::Current()));
    // The label with the user's id begins with a translated text, so it has to be built again with
    // each language.
    ShowUser();
}

void SettingsWindow::ShowUser() { ShowCloudUser(*_userId, Localization::Get("CloudSaveLoginTab/YourId") + " "); }
void SettingsWindow::ShowUnreadMessages() { _attentionIndicator->SetActive(HelpshiftController::GetUnreadMessagesCount() > 0); }

// The player comes back from the sign-in.
void SettingsWindow::OnWindowQueuedShow(const WindowQueuedShowEvent&) { ShowUser(); }

void SettingsWindow::OnCheatsButtonClick() { UIManager::Show(WindowsEnum::CheatsWindow); }
void SettingsWindow::OnLanguageButtonClick() { UIManager::Show<LanguageChangeWindow>(Object().Parent()->Rect()); }
void SettingsWindow::OnCloudLoginClicked() { UIManager::Show<CloudLoginWindow>(Object().Parent()->Rect()); }

// The support wants to know a name before it talks to anybody.
void SettingsWindow::OnFeedbackClicked() {
    // ReportWindow stores the name, so the next tap goes straight to the support.
    if (SettingsNode::Data().UserSupportName.empty()) UIManager::Show<ReportWindow>(Object().Parent()->Rect());
    else HelpshiftController::CallHelpshift();
}
