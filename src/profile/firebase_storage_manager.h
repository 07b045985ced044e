#pragma once

#include <string>

#include "engine/core/bind.h"
#include "framework/core/singleton_instance.h"
#include "platform/cloud_storage.h"

struct AccountCredential;

// The game's one client of the cloud: who is signed in, and files that everybody or only this player can read.
// Each request ends in exactly one of its handlers, on a later frame.
class FirebaseStorageManager : public Tracked, public SingletonInstance<FirebaseStorageManager> {
public:
    static constexpr const char* UnknownUserId = "unknown";
    static constexpr std::size_t MaxAllowedFileSize = 524288;  // bytes, both ways

    // Why there is no file. Only NotFound says that the cloud has none.
    // Changed: an upload would have replaced what it may not.
    enum class Failure { NotFound, Offline, TimedOut, TooLarge, Refused, Changed };

    FirebaseStorageManager();

    // Starts it once, and says so with FirebaseStorageInitEvent: also if there is no cloud, and every request will fail.
    void Initialize();

    bool HasCurrentUser() const { return isSignedIn; }
    const std::string& CurrentUserId() const { return currentUserId; }  // stays after a sign-out
    void SignIn(const AccountCredential& credential, Action<bool> resultHandler);
    void SignOut();

    void DownloadCloudFile(const std::string& fileName, Action<const std::string&> completeHandler, Action<Failure> failHandler, int timeoutMs);
    void UploadFileToCloud(const std::string& fileName, std::string bytes, const std::string& contentType, Action<> completeHandler = {},
                           Action<Failure> failHandler = {}, MayReplace mayReplace = {});

private:
    void OnDownloaded(Action<const std::string&> completeHandler, Action<Failure> failHandler, const HttpResponse& response);
    void OnUploaded(double began, std::size_t size, Action<> completeHandler, Action<Failure> failHandler, const HttpResponse& response);

    CloudStorage storage;
    bool isStarted = false;
    bool isSignedIn = false;
    std::string currentUserId = UnknownUserId;
};
