/*
 * Three windows around the cloud account: one signs in, one signs out, one leads to the first. A
 * sign-in button checks the connection, then opens the sign-out window if that account is already
 * in, or covers the screen and starts the sign-in. The result comes back through events: login
 * events redraw the buttons, and the pending event lifts the cover and may close the window.
 */
#include "ui/cloud_login_window.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/config/global_config.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "profile/cloud_save_controller.h"
#include "profile/platform_sign_in.h"
#include "profile/settings_node.h"
#include "ui/some_error_window.h"

REGISTER(CloudLoginWindow);
REGISTER(SignOutWindow);
REGISTER(SynchronizationWindow);

namespace {

// Gems are offered only while no profile at all is connected, so signing in with one account also
// takes the offer away from the other.
void ShowEntry(Text& label, SceneObject& gems, bool isSignedIn, const char* signInTerm) {
    label.SetKey(isSignedIn ? "CloudSaveLoginTab/SignedIn" : signInTerm);
    gems.SetActive(!isSignedIn && !SettingsNode::HaveAnyConnectedProfileToCloud());
}

}  // namespace

void CloudLoginWindow::Wake() {
    _appleLoginButton->Add(Bind<&CloudLoginWindow::OnAppleButtonClicked>(this));
    // Each button is hidden where its platform's sign-in can't be used.
    _appleLoginButton->Object().SetActive(AppleAuthController::IsSupported());
    _playGamesLoginButton->Add(Bind<&CloudLoginWindow::OnPlayGamesButtonClicked>(this));
    _playGamesLoginButton->Object().SetActive(PlayGamesAuthController::IsAvailable());
    for (const Ref<Text>& amount : _gemsAmountText) amount->SetText("+" + std::to_string(GlobalConfigManager::Main().facebookLoginReward));
    // Sets the first state; from here on the login events keep it up to date.
    CheckLoginButtons();
    EventsController::Subscribe<&CloudLoginWindow::OnAppleLogin>(this);
    EventsController::Subscribe<&CloudLoginWindow::OnPlayGamesLogin>(this);
    EventsController::Subscribe<&CloudLoginWindow::OnPendingEnded>(this);
}

void CloudLoginWindow::Destroyed() {
    // Matches the subscriptions in Wake, so that no event reaches a destroyed window.
    EventsController::Unsubscribe<&CloudLoginWindow::OnAppleLogin>(this);
    EventsController::Unsubscribe<&CloudLoginWindow::OnPlayGamesLogin>(this);
    EventsController::Unsubscribe<&CloudLoginWindow::OnPendingEnded>(this);
}

void CloudLoginWindow::CheckLoginButtons() {
    ShowEntry(*_appleLoginText, *_gemsApple, AppleAuthController::IsLoggedInFirebase(), "CloudSaveLoginTab/AppleLogin");
    ShowEntry(*_playGamesLoginText, *_gemsPlayGames, PlayGamesAuthController::IsLoggedInFirebase(), "CloudSaveLoginTab/PlayGamesLogin");
}

void CloudLoginWindow::OnAppleLogin(const AppleLoginEvent&) { CheckLoginButtons(); }
void CloudLoginWindow::OnPlayGamesLogin(const PlayGamesLoginEvent&) { CheckLoginButtons(); }

void CloudLoginWindow::OnAppleButtonClicked() {
    if (!CheckInternet()) return;
    // The same button signs out once its account is in. The cast drops the window that Show
    // returns, as this method returns nothing.
    if (AppleAuthController::IsLoggedInFirebase()) return static_cast<void>(UIManager::Show<SignOutWindow>());
    // The cover goes up before the sign-in starts, so that an end reported during the call can
    // still take it down.
    _pendingWindow->SetActive(true);
    CloudSaveController::Instance()->SignInByAppleId();
}

void CloudLoginWindow::OnPlayGamesButtonClicked() {
    if (!CheckInternet()) return;
    if (PlayGamesAuthController::IsLoggedInFirebase()) return static_cast<void>(UIManager::Show<SignOutWindow>());
    _pendingWindow->SetActive(true);
    CloudSaveController::Instance()->SignInByPlayGames();
}

// When offline it also opens the error window, so callers need only return. The connection is
// asked for again at the end, so the answer is the latest one.
bool CloudLoginWindow::CheckInternet() const {
    if (!Application::HasInternet()) UIManager::Show<SomeErrorWindow>(Object().Parent()->Rect());
    return Application::HasInternet();
}

// Every sign-in ends with this, whether or not it succeeded.
void CloudLoginWindow::OnPendingEnded(const CloudLoginPendingWindowDeactivateEvent& event) {
    _pendingWindow->SetActive(false);
    // With pendingOnly the window stays open for another try. One that is already leaving isn't
    // hidden twice.
    if (!event.pendingOnly && !IsLeaving()) GetComponent<WindowStateController>()->ForcedHide();
}

void SignOutWindow::Start() { confirmButton->Add(Bind<&SignOutWindow::SignOut>(this)); }

// Leaves the cloud save first, then Play Games. There is no such second step for Apple.
void SignOutWindow::SignOut() {
    CloudSaveController::Instance()->SignOut();
    PlayGamesAuthController::PerformSignOut();
    GetComponent<WindowStateController>()->ForcedHide();
}

void SynchronizationWindow::Start() { _cloudLoginButton->Add(Bind<&SynchronizationWindow::OnCloudLoginClicked>(this)); }

void SynchronizationWindow::OnCloudLoginClicked() {
    // Closes itself before the login window opens, so the two don't stack.
    GetComponent<WindowStateController>()->ForcedHide();
    UIManager::Show<CloudLoginWindow>();
}
