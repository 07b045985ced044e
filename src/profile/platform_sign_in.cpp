#include "profile/platform_sign_in.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/core/log.h"
#include "profile/crypto_util.h"
#include "profile/firebase_storage_manager.h"

namespace {

constexpr const char* AppleLoggedInKey = "AppleFirebaseLoggedIn";
constexpr const char* PlayGamesLoggedInKey = "PlayGamesFirebaseLoggedIn";

std::string Text(bool value) { return value ? "True" : "False"; }

using Kind = AccountService::Kind;

// The mark is set only by a sign-in that reached the cloud, and cleared by one that didn't.
void OnCloudAnswered(Kind kind, const Action<bool>& callback, bool isLogged) {
    if (kind == Kind::Apple) AppleAuthController::SetLoggedInFirebaseWithApple(isLogged);
    else PlayGamesAuthController::SetLoggedInFirebaseWithGoogle(isLogged);
    callback(isLogged);
}

void OnSignedIn(Kind kind, const Action<bool>& callback, const AccountCredential* credential) {
    if (!credential) {
        LogInfo("The player isn't signed in to the phone's account");
        OnCloudAnswered(kind, callback, false);
        return;
    }
    if (kind == Kind::Apple) StoredSettings::SetString(AppleAuthController::AppleUserIdKey, credential->user);
    FirebaseStorageManager::Instance().SignIn(*credential, Bind<&OnCloudAnswered>(kind, callback));
}

}  // namespace

bool AppleAuthController::IsLoggedInFirebase() { return StoredSettings::GetInt(AppleLoggedInKey) == 1; }

void AppleAuthController::SetLoggedInFirebaseWithApple(bool isLogged) {
    LogInfo("Logged in firebase with apple = " + Text(isLogged));
    StoredSettings::SetInt(AppleLoggedInKey, isLogged);
    EventsController::Fire(AppleLoginEvent{isLogged});
}

void AppleAuthController::PerformLoginWithAppleIdAndFirebase(Action<bool> firebaseAuthCallback) {
    const std::string nonce = GenerateRandomString(32);
    AccountService::SignIn(Kind::Apple, CryptoUtil::ComputeSha256Hash(nonce), Bind<&OnSignedIn>(Kind::Apple, std::move(firebaseAuthCallback)));
}

void AppleAuthController::ForgetUser() {
    StoredSettings::Delete(AppleUserIdKey);
    SetLoggedInFirebaseWithApple(false);
}

std::string AppleAuthController::GenerateRandomString(int length) {
    static constexpr std::string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    static_assert(alphabet.size() == 64);
    if (length <= 0) throw std::invalid_argument("Expected nonce to have positive length");
    std::string text(static_cast<std::size_t>(length), '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(text.data()), length) != 1) throw std::runtime_error("there are no random bytes");
    for (char& letter : text) letter = alphabet[static_cast<unsigned char>(letter) % alphabet.size()];
    return text;
}

bool PlayGamesAuthController::IsLoggedInFirebase() { return StoredSettings::GetInt(PlayGamesLoggedInKey) == 1; }

void PlayGamesAuthController::SetLoggedInFirebaseWithGoogle(bool isLogged) {
    Log::Info<PlayGamesAuthController>("Logged in firebase with Google = " + Text(isLogged));
    StoredSettings::SetInt(PlayGamesLoggedInKey, isLogged);
    EventsController::Fire(PlayGamesLoginEvent{isLogged});
}

void PlayGamesAuthController::PerformLoginWithFirebase(Action<bool> firebaseAuthCallback) {
    if (!IsAvailable()) firebaseAuthCallback(false);
    else AccountService::SignIn(Kind::PlayGames, {}, Bind<&OnSignedIn>(Kind::PlayGames, std::move(firebaseAuthCallback)));
}

void PlayGamesAuthController::PerformSignOut() {
    if (!IsAvailable()) return;
    AccountService::SignOut(Kind::PlayGames);
    SetLoggedInFirebaseWithGoogle(false);
}
