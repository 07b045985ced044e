/*
 * Signs a player in, remembers them between runs of the game, and moves whole files to and from
 * the cloud. The constructor takes up the stored user, and Initialize makes the storage client and
 * gives it the stored token; until then sign-ins, downloads and uploads fail. A transfer that
 * passes the checks goes to the storage client, whose answer comes back to OnDownloaded or
 * OnUploaded, and these call one of the caller's two handlers. Refusals made here are posted as
 * jobs instead of being called directly.
 */
#include "profile/firebase_storage_manager.h"

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "platform/account_service.h"
#include "profile/crypto_util.h"
#include "profile/encryption_manager.h"

using Failure = FirebaseStorageManager::Failure;
using Result = HttpResponse::Result;

namespace {

// Who stays signed in when the game ends, and how a server knows them.
constexpr const char* UserKey = "CloudUserId";
constexpr const char* TokenKey = "CloudToken";  // ciphered
constexpr double UploadTimeout = 60;            // seconds

void LogCloud(const std::string& message) { LogInfo("[FirebaseStorageManager] " + message); }

// Asked only about answers that didn't succeed. Whatever has no case of its own counts as Refused.
Failure FailureOf(Result result) {
    switch (result) {
        case Result::NotFound: return Failure::NotFound;
        case Result::Changed: return Failure::Changed;
        case Result::TimedOut: return Failure::TimedOut;
        case Result::TooLarge: return Failure::TooLarge;
        case Result::Unreachable: return Failure::Offline;
        default: return Failure::Refused;
    }
}

}  // namespace

FirebaseStorageManager::FirebaseStorageManager() {
    // A stored user id decides this, not the token, so a player already counts as signed in before
    // Initialize has run.
    isSignedIn = StoredSettings::Has(UserKey);
    if (isSignedIn) currentUserId = StoredSettings::GetString(UserKey);
}

void FirebaseStorageManager::Initialize() {
    if (std::exchange(isStarted, true)) return;
    std::string address = GlobalConfigManager::Main().StorageUrl;
    if (address.empty()) LogError("[FirebaseStorageManager] Could not resolve all Firebase dependencies: there is no StorageUrl");
    // A bare name becomes a path below the game's data folder. What has a scheme or a leading
    // slash stays as it is.
    if (address.find("://") == std::string::npos && !address.starts_with('/')) address = Application::PersistentDataPath() + "/" + address;
    // This replaces the whole client, so the token has to be set after it.
    storage = CloudStorage(address);
    storage.SetToken(EncryptionManager::EncryptDecryptString(StoredSettings::GetString(TokenKey)));
    LogCloud("Cloud storage reference: " + address);
    LogCloud("Firebase Initialized");
    EventsController::Fire(FirebaseStorageInitEvent{});
}

void FirebaseStorageManager::SignIn(const AccountCredential& credential, Action<bool> resultHandler) {
    // A failed attempt leaves before SignOut, so whoever was signed in stays so.
    if (!isStarted || !Application::HasInternet()) {
        LogCloud("SignInWithCredentialAsync encountered an error: Network not reachable");
        Jobs::OnMainThread([resultHandler] { resultHandler(false); });
        return;
    }
    if (isSignedIn) LogCloud("Signing out current user");
    // This deletes the stored entries, so it has to come before the new ones are written.
    SignOut();
    // The cloud knows users by an id of its own, which doesn't tell their name.
    currentUserId = CryptoUtil::ComputeSha256Hash(credential.user).substr(0, 28);
    isSignedIn = true;
    // No answer of the cloud is awaited: success means here that the credential was taken over and
    // stored.
    storage.SetToken(credential.token);
    StoredSettings::SetString(UserKey, currentUserId);
    StoredSettings::SetString(TokenKey, EncryptionManager::EncryptDecryptString(credential.token));
    LogCloud("User signed in successfully, UserId: " + currentUserId);
    Jobs::OnMainThread([resultHandler] { resultHandler(true); });
}

void FirebaseStorageManager::SignOut() {
    // The id in memory is kept, but its stored entry goes, so the next start of the game begins
    // with UnknownUserId.
    isSignedIn = false;
    storage.SetToken({});
    StoredSettings::Delete(UserKey);
    StoredSettings::Delete(TokenKey);
}

void FirebaseStorageManager::DownloadCloudFile(const std::string& fileName, Action<const std::string&> completeHandler, Action<Failure> failHandler,
                                               int timeoutMs) {
    LogCloud("Download file: " + fileName);
    if (!isStarted || !Application::HasInternet()) {
        LogCloud("Network not reachable");
        Jobs::OnMainThread([failHandler] { failHandler(Failure::Offline); });
        return;
    }
    // The division by 1000.0 keeps fractions: 2500 milliseconds become 2.5 seconds.
    storage.Download(fileName, MaxAllowedFileSize, timeoutMs / 1000.0,
                     Bind<&FirebaseStorageManager::OnDownloaded>(this, completeHandler, failHandler));
}

void FirebaseStorageManager::OnDownloaded(Action<const std::string&> completeHandler, Action<Failure> failHandler, const HttpResponse& response) {
    if (response.Succeeded()) {
        LogCloud("File downloaded with size: " + std::to_string(response.body.size()));
        completeHandler(response.body);
    } else {
        LogCloud("File download error: " + response.error);
        failHandler(FailureOf(response.result));
    }
}

// What couldn't be downloaded again isn't uploaded.
void FirebaseStorageManager::UploadFileToCloud(const std::string& fileName, std::string bytes, const std::string& contentType,
                                               Action<> completeHandler, Action<Failure> failHandler, MayReplace mayReplace) {
    // Taken before the bytes are moved away, because OnUploaded still logs it.
    const std::size_t size = bytes.size();
    // Exactly 524288 bytes still pass. Unlike a download, an upload doesn't ask for the internet
    // first: a server that can't be reached shows in the response, which OnUploaded turns into
    // Offline.
    if (!isStarted || size > MaxAllowedFileSize) {
        const Failure failure = isStarted ? Failure::TooLarge : Failure::Offline;
        const std::string reason = isStarted ? std::to_string(size) + " bytes are too many" : "no cloud";
        LogError("[FirebaseStorageManager] " + fileName + " isn't uploaded: " + reason);
        Jobs::OnMainThread([failHandler, failure] { failHandler(failure); });
        return;
    }
    storage.Upload(fileName, std::move(bytes), contentType, UploadTimeout,
                   Bind<&FirebaseStorageManager::OnUploaded>(this, Clock::Real(), size, completeHandler, failHandler), std::move(mayReplace));
}

void FirebaseStorageManager::OnUploaded(double began, std::size_t size, Action<> completeHandler, Action<Failure> failHandler,
                                        const HttpResponse& response) {
    if (response.Succeeded()) {
        // Subtracted as doubles and only then narrowed, so a short time stays exact enough even
        // when the clock has run for long.
        LogCloud("Uploaded by time: " + NumberText(static_cast<float>(Clock::Real() - began)) + ", size: " + std::to_string(size));
        completeHandler();
    } else {
        LogCloud("File upload error: " + response.error);
        failHandler(FailureOf(response.result));
    }
}
