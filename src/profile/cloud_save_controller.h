#pragma once

#include <memory>
#include <set>
#include <string>

#include "framework/core/dont_destroy_singleton.h"
#include "platform/account_service.h"
#include "profile/firebase_storage_manager.h"

struct CloudCopy;
struct FirebaseStorageInitEvent;

// Keeps a copy of the profile in the cloud, for a new phone. After each sign-in, and whenever the player returns to the game,
// the cloud's copy and the phone's are compared: the one that is further goes on, with all that the other one has won or
// bought. Only what was compared is replaced: once another device has gone on, nothing is uploaded until the next return.
class CloudSaveController : public DontDestroySingleton<CloudSaveController> {
public:
    static bool IsAnyPlatformEnabled();   // can the player sign in on this phone?
    static bool IsLoggedToAnyPlatform();  // as the last sign-ins ended
    static std::string GetUserId();
    // The start has compared them, or didn't get an answer in time; always where there is no cloud.
    static bool IsReady();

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
    Routine GoOnWithoutAnswer();
    void TellReady();

    Routine Compare();
    void CompareAgain();
    void OnCloudCopy(const std::string& text);
    void OnNoCloudCopy(Failure failure);
    void Postpone();
    void PutAside(const std::string& damaged, Action<> next);
    void Choose(const std::shared_ptr<CloudCopy>& copy);
    void KeepLocal(bool isMerge, bool hasGained);
    void TakeCloud(CloudCopy& copy, bool isMerge);
    static void BeginAnew();
    void MigrateToCloud();
    bool CanUpload() const;
    bool IsCompared() const;
    void AllowUploads();
    void Upload(const std::string& save);
    void OnUploaded();
    void OnUploadFailed(bool wasAside, Failure failure);

    bool isInitialized = false, isReady = false;
    bool isAside = false;        // no frame may follow: nothing can wait for one
    int runningSignIns = 0;      // the start itself counts as one
    bool signWhileInit = false;  // the player returns: the cloud's copy counts as their own
    std::string comparedUser;    // with whose copy the profile was compared
    std::string cloudSavePath;
    std::size_t cloudCopy = 0;        // the hash of what is being compared
    std::set<std::size_t> ownCopies;  // of what was compared or uploaded: only that may be replaced
    bool isOvertaken = false;         // by another device
    bool isUploadForced = false;
    bool isUploading = false;    // one at a time: the older one must not arrive last
    std::string nextSave;        // what follows it, if anything
    double nextUpload = 0;       // seconds of real time
    double nextComparison = 0;

    DESCRIBE(CloudSaveController, (Component), ())
};
