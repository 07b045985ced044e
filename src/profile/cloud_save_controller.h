#pragma once

#include <string>

#include "framework/core/dont_destroy_singleton.h"
#include "platform/account_service.h"
#include "profile/firebase_storage_manager.h"

struct FirebaseStorageInitEvent;
struct ProfileData;

// Keeps a copy of the profile in the cloud, for a new phone. After each sign-in the cloud's copy and the phone's are
// compared, and the one that is further goes on. Nothing is uploaded before that: it could be the older one.
class CloudSaveController : public DontDestroySingleton<CloudSaveController> {
public:
    static bool IsAnyPlatformEnabled();   // can the player sign in on this phone?
    static bool IsLoggedToAnyPlatform();  // as the last sign-ins ended
    static std::string GetUserId();

    void Initialize();  // by itself, once the cloud has started
    void SignInByAppleId();
    void SignInByPlayGames();
    void SignOut();

    // Takes each save that was written; uploads one in 15 seconds.
    void StoreSave(const std::string& fileContent);
    // The next one is worth it: money, a won level, an upgrade.
    static void ForceNextSaveToUpload();

    bool IsFacebookPlatformEnabled = false;

protected:
    void Wake() override;
    void ApplicationPaused(bool paused) override;
    void ApplicationQuit() override;
    void Destroyed() override;

private:
    using Failure = FirebaseStorageManager::Failure;

    void OnCloudStarted(const FirebaseStorageInitEvent& event);
    void OnSwitchFile(const std::string& text);
    void OnNoSwitchFile();
    void ReadSwitchFile(const std::string& text);

    void SignInAgain();
    void OnCredentialState(AccountService::State state);
    void OnCredentialRevoked();
    void OnSignedIn(bool isLogged);
    void OnSignedInByPlayGames(bool isLogged);
    void OnSignInEnded();
    void FinishInitializing();

    void Compare();
    void CompareAgain();
    void OnCloudCopy(const std::string& text);
    void OnNoCloudCopy(Failure failure);
    void KeepLocal(bool isMerge);
    void TakeCloud(ProfileData cloudCopy, bool isMerge);
    void MigrateToCloud();
    bool IsCompared() const;
    void AllowUploads();
    void Upload(const std::string& save);
    void OnUploaded();
    void OnUploadFailed(Failure failure);

    bool isInitialized = false;
    int runningSignIns = 0;      // the start itself counts as one
    bool signWhileInit = false;  // the player returns: the cloud's copy counts as their own
    std::string comparedUser;    // with whose copy the profile was compared
    std::string cloudSavePath;
    bool isUploadForced = false;
    bool isUploading = false;    // one at a time: the older one must not arrive last
    std::string nextSave;        // what follows it, if anything
    double nextUpload = 0;       // seconds of real time
    double nextComparison = 0;

    DESCRIBE(CloudSaveController, (Component), ())
};
