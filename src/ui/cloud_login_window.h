#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Text;
struct AppleLoginEvent;
struct CloudLoginPendingWindowDeactivateEvent;
struct PlayGamesLoginEvent;

// Signs the player in to the cloud with the phone's account, or out of it. The first sign-in brings gems.
class CloudLoginWindow : public BaseWindow {
protected:
    void Wake() override;
    void Destroyed() override;

private:
    void OnAppleButtonClicked();
    void OnPlayGamesButtonClicked();
    bool CheckInternet() const;

    void CheckLoginButtons();
    void OnAppleLogin(const AppleLoginEvent& event);
    void OnPlayGamesLogin(const PlayGamesLoginEvent& event);
    void OnPendingEnded(const CloudLoginPendingWindowDeactivateEvent& event);

    // A phone has one of the two.
    Ref<Button> _appleLoginButton, _playGamesLoginButton;
    Ref<Text> _appleLoginText, _playGamesLoginText;
    Ref<SceneObject> _gemsApple, _gemsPlayGames;
    std::vector<Ref<Text>> _gemsAmountText;
    Ref<SceneObject> _pendingWindow;  // covers everything while the player signs in

    DESCRIBE(CloudLoginWindow, (BaseWindow), (_appleLoginButton, _playGamesLoginButton, _appleLoginText, _playGamesLoginText, _gemsApple, _gemsPlayGames,
                                              _gemsAmountText, _pendingWindow))
};

// Really sign out? Another phone would no longer find this hotel.
class SignOutWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void SignOut();

    Ref<Button> confirmButton;  // closeButton declines

    DESCRIBE(SignOutWindow, (BaseWindow), (confirmButton))
};

// Reminds the player that the hotel can be kept safe in the cloud.
class SynchronizationWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void OnCloudLoginClicked();

    Ref<Button> _cloudLoginButton;

    DESCRIBE(SynchronizationWindow, (BaseWindow), (_cloudLoginButton))
};
