#pragma once

#include <string>

#include "engine/core/bind.h"

struct AccountCredential;

// The game's one client of the cloud: who is signed in, and files that everybody or only this player can read.
// Each request ends in exactly one of its handlers, on a later frame.
class FirebaseStorageManager : public Tracked {
public:
    static constexpr const char* UnknownUserId = "unknown";
    static constexpr std::size_t MaxAllowedFileSize = 524288;  // bytes, both ways

    // Why there is no file. Only NotFound says that the cloud has none.
    enum class Failure { NotFound, Offline, TimedOut, TooLarge, Refused };

    static FirebaseStorageManager& Instance();

    // Starts it once, and says so with FirebaseStorageInitEvent. Calls the handler in any case, also if the cloud can't start.
    void Initialize(Action<> completeHandler = {});
    bool IsStarted() const { return started; }

    bool HasCurrentUser() const;
    const std::string& CurrentUserId() const { return currentUserId; }

    void SignInByAppleId(const AccountCredential& credential, const std::string& rawNonce, Action<bool> resultHandler);
    void SignInByGoogle(const std::string& authCode, Action<bool> resultHandler);
    void SignOut();

    void DownloadCloudFile(const std::string& fileName, Action<const std::string&> completeHandler, Action<Failure> failHandler, int timeoutMs);
    void UploadFileToCloud(const std::string& fileName, std::string bytes, const std::string& contentType, Action<> completeHandler = {},
                           Action<> failHandler = {});

private:
    bool started = false;
    std::string currentUserId = UnknownUserId;
};
