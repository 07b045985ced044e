/*
 * Signs the player in to the cloud with the phone's account and remembers the outcome in a stored
 * mark for each kind of account. Both login methods go through SignIn; the account's answer
 * arrives in OnSignedIn, which hands the credential to FirebaseStorageManager, and the cloud's
 * answer ends in OnCloudAnswered. The caller's callback travels bound along this chain. The marks
 * live in StoredSettings, apart from the profile, and setting one also fires its login event.
 */
#include "profile/platform_sign_in.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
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

void Mark(Kind kind, bool isLogged) {
    if (kind == Kind::Apple) AppleAuthController::SetLoggedInFirebaseWithApple(isLogged);
    else PlayGamesAuthController::SetLoggedInFirebaseWithGoogle(isLogged);
}

void OnCloudAnswered(Kind kind, const Action<bool>& callback, bool isLogged) {
    // A cloud failure leaves the mark as it was: whoever was marked before still counts as signed
    // in at the next start.
    if (isLogged) Mark(kind, true);
    callback(isLogged);
}

// Only a refusal signs the player out. Whatever else went wrong may go well the next time.
void OnSignedIn(Kind kind, const Action<bool>& callback, AccountService::State state, const AccountCredential& credential) {
    if (state != AccountService::State::Authorized) {
        LogInfo("The player isn't signed in to the phone's account: " + EnumName(state));
        if (state != AccountService::State::Unknown) Mark(kind, false);
        callback(false);
        return;
    }
    // Stored before the cloud answers, so the id stays even if the cloud sign-in fails. ForgetUser
    // deletes it.
    if (kind == Kind::Apple) StoredSettings::SetString(AppleAuthController::AppleUserIdKey, credential.user);
    FirebaseStorageManager::Instance().SignIn(credential, Bind<&OnCloudAnswered>(kind, callback));
}

// Whoever is signed in gets no question at each start.
void SignIn(Kind kind, bool isSignedIn, const std::string& hashedNonce, Action<bool> callback) {
    AccountService::SignIn(kind, !isSignedIn, hashedNonce, Bind<&OnSignedIn>(kind, std::move(callback)));
}

}  // namespace

bool AppleAuthController::IsLoggedInFirebase() { return StoredSettings::GetInt(AppleLoggedInKey) == 1; }

void AppleAuthController::SetLoggedInFirebaseWithApple(bool isLogged) {
    LogInfo("Logged in firebase with apple = " + Text(isLogged));
    // The bool is stored as 1 or 0, and IsLoggedInFirebase accepts nothing but 1.
    StoredSettings::SetInt(AppleLoggedInKey, isLogged);
    EventsController::Fire(AppleLoginEvent{isLogged});
}

void AppleAuthController::PerformLoginWithAppleIdAndFirebase(Action<bool> firebaseAuthCallback) {
    const std::string nonce = GenerateRandomString(32);
    SignIn(Kind::Apple, IsLoggedInFirebase(), CryptoUtil::ComputeSha256Hash(nonce), std::move(firebaseAuthCallback));
}

void AppleAuthController::ForgetUser() {
    StoredSettings::Delete(AppleUserIdKey);
    SetLoggedInFirebaseWithApple(false);
}

std::string AppleAuthController::GenerateRandomString(int length) {
    static constexpr std::string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    // Ten digits, 25 capitals (there is no W), 26 small letters and three signs.
    static_assert(alphabet.size() == 64);
    if (length <= 0) throw std::invalid_argument("Expected nonce to have positive length");
    std::string text(static_cast<std::size_t>(length), '\0');
    // A failure must throw: the buffer still holds zeros, which would turn into a text of equal
    // letters.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(text.data()), length) != 1) throw std::runtime_error("there are no random bytes");
    // 256 is a multiple of 64, so each letter stands for four byte values and none is favoured: 5,
    // 69, 133 and 197 all give '5'.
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
    // Without the game services the callback runs at once, before this method returns.
    if (!IsAvailable()) firebaseAuthCallback(false);
    else SignIn(Kind::PlayGames, IsLoggedInFirebase(), {}, std::move(firebaseAuthCallback));
}

void PlayGamesAuthController::PerformSignOut() {
    if (!IsAvailable()) return;
    AccountService::SignOut(Kind::PlayGames);
    SetLoggedInFirebaseWithGoogle(false);
}
