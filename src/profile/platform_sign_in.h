#pragma once

#include <string>

#include "engine/core/bind.h"
#include "platform/account_service.h"

// Signing in to the cloud with the phone's own account: the iOS one, or that of Android's game services.
// The stored mark says that the last sign-in reached the cloud.
class AppleAuthController {
public:
    static constexpr const char* AppleUserIdKey = "AppleUserId";

    static bool IsSupported() { return AccountService::IsSupported(AccountService::Kind::Apple); }
    static bool IsLoggedInFirebase();
    static void SetLoggedInFirebaseWithApple(bool isLogged);
    static void PerformLoginWithAppleIdAndFirebase(Action<bool> firebaseAuthCallback);
    static void ForgetUser();

    // A text that no one can guess, for one sign-in.
    static std::string GenerateRandomString(int length);
};

class PlayGamesAuthController {
public:
    static bool IsAvailable() { return AccountService::IsSupported(AccountService::Kind::PlayGames); }
    static bool IsAuthenticated() { return AccountService::IsAuthenticated(AccountService::Kind::PlayGames); }
    static bool IsLoggedInFirebase();
    static void SetLoggedInFirebaseWithGoogle(bool isLogged);
    static void PerformLoginWithFirebase(Action<bool> firebaseAuthCallback);
    static void PerformSignOut();
};
