#include "profile/cloud_save_controller.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/session/level_run.h"
#include "framework/util/helper.h"
#include "framework/windows/ui_manager.h"
#include "profile/platform_sign_in.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors_manager.h"

REGISTER(CloudSaveController);

namespace {

constexpr double UploadPause = 15;  // seconds of real time
constexpr int SwitchFileTimeout = 5000, SaveTimeout = 10000;  // milliseconds

void LogSave(const std::string& message) { LogInfo("[CloudSaveController] " + message); }
std::string Text(bool value) { return value ? "True" : "False"; }
std::string SwitchFile() { return GlobalConfigManager::GetPlatformConfigFilePath("loginPlatforms") + ".json"; }

// Another profile begins the game anew. A level is over when its result has been seen.
bool IsLevelRunning() { return LevelRun::IsLevelStarted(); }

void ForgetIfRevoked(AccountService::State state) {
    if (state == AccountService::State::Revoked || state == AccountService::State::NotFound) AppleAuthController::ForgetUser();
}

// How far a profile has come: by won levels, then by the number of saves.
struct Standing {
    int levelsPassed;
    std::int64_t saveVersion;
    auto operator<=>(const Standing&) const = default;
};

}  // namespace

bool CloudSaveController::IsAnyPlatformEnabled() { return AppleAuthController::IsSupported() || PlayGamesAuthController::IsAvailable(); }

bool CloudSaveController::IsLoggedToAnyPlatform() {
    return AppleAuthController::IsLoggedInFirebase() || PlayGamesAuthController::IsLoggedInFirebase();
}

std::string CloudSaveController::GetUserId() { return ProfileManager::Data().uid.value_or(""); }

void CloudSaveController::Wake() {
    DontDestroySingleton::Wake();
    EventsController::Subscribe<&CloudSaveController::OnCloudStarted>(this);
}

void CloudSaveController::ApplicationPaused(bool) {
    ForceNextSaveToUpload();
    ProfileManager::Save(false);
}

void CloudSaveController::ApplicationQuit() { ApplicationPaused(true); }

// Others may have recorded something after that.
void CloudSaveController::Destroyed() {
    if (Application::IsQuitting()) ProfileManager::Save(false);
}

void CloudSaveController::OnCloudStarted(const FirebaseStorageInitEvent&) { Initialize(); }

void CloudSaveController::Initialize() {
    LogSave("Initialize CloudSaveController");
    isInitialized = signWhileInit = true;
    runningSignIns = 1;
    FirebaseStorageManager::Instance().DownloadCloudFile(SwitchFile(), Bind<&CloudSaveController::OnSwitchFile>(this),
                                                         Bind<&CloudSaveController::OnNoSwitchFile>(this), SwitchFileTimeout);
}

void CloudSaveController::OnSwitchFile(const std::string& text) {
    Helper::WriteFile(Helper::GetDataFilePath(SwitchFile()), text);
    ReadSwitchFile(text);
    SignInAgain();
    OnSignInEnded();
}

void CloudSaveController::OnNoSwitchFile() {
    if (const std::optional<std::string> text = Helper::ReadFile(Helper::GetDataFilePath(SwitchFile()))) ReadSwitchFile(*text);
    SignInAgain();
    OnSignInEnded();
}

void CloudSaveController::ReadSwitchFile(const std::string& text) {
    try {
        IsFacebookPlatformEnabled = ParseJson(text, SwitchFile()).value("FacebookEnabled", false);
    } catch (const std::exception& error) {
        LogWarning(std::string("[CloudSaveController] ") + error.what());
    }
}

// Whoever was signed in when the game last ended is so again.
void CloudSaveController::SignInAgain() {
    LogSave("Platforms state Facebook:" + Text(IsFacebookPlatformEnabled) + " Apple:" + Text(AppleAuthController::IsSupported()) +
            " Google:" + Text(PlayGamesAuthController::IsAvailable()));
    if (AppleAuthController::IsSupported()) {
        const Action<> onRevoked = Bind<&CloudSaveController::OnCredentialRevoked>(this);
        if (!AccountService::Revoked().Has(onRevoked)) AccountService::Revoked().Add(onRevoked);
        if (const std::string user = StoredSettings::GetString(AppleAuthController::AppleUserIdKey); !user.empty()) {
            runningSignIns++;
            AccountService::GetCredentialState(user, Bind<&CloudSaveController::OnCredentialState>(this));
        }
    }
    if (PlayGamesAuthController::IsAvailable() && PlayGamesAuthController::IsLoggedInFirebase()) SignInByPlayGames();
}

void CloudSaveController::OnCredentialState(AccountService::State state) {
    using State = AccountService::State;
    ForgetIfRevoked(state);
    if (state == State::Unknown) LogWarning("Error while trying to get credential state");
    const bool isSignedIn = state == State::Authorized && Application::HasInternet() && AppleAuthController::IsLoggedInFirebase() &&
                            FirebaseStorageManager::Instance().HasCurrentUser();
    if (isSignedIn) LogSave("Firebase already have logged user");
    OnSignedIn(isSignedIn);
}

// It may be about somebody else who used this phone.
void CloudSaveController::OnCredentialRevoked() {
    const std::string user = StoredSettings::GetString(AppleAuthController::AppleUserIdKey);
    if (!user.empty()) AccountService::GetCredentialState(user, Bind<&ForgetIfRevoked>());
}

void CloudSaveController::SignInByAppleId() {
    LogSave("Signing in by Apple, while initializing: " + Text(signWhileInit));
    runningSignIns++;
    if (Application::HasInternet()) AppleAuthController::PerformLoginWithAppleIdAndFirebase(Bind<&CloudSaveController::OnSignedIn>(this));
    else OnSignInEnded();
}

void CloudSaveController::SignInByPlayGames() {
    LogSave("Signing in by PlayGames, while initializing: " + Text(signWhileInit));
    runningSignIns++;
    if (Application::HasInternet()) PlayGamesAuthController::PerformLoginWithFirebase(Bind<&CloudSaveController::OnSignedInByPlayGames>(this));
    else OnSignInEnded();
}

void CloudSaveController::SignOut() {
    LogSave("Signing out");
    AppleAuthController::SetLoggedInFirebaseWithApple(false);
    FirebaseStorageManager::Instance().SignOut();
}

void CloudSaveController::OnSignedIn(bool isLogged) {
    if (isLogged) Compare();
    else OnSignInEnded();
}

void CloudSaveController::OnSignedInByPlayGames(bool isLogged) {
    signWhileInit |= isLogged;
    OnSignedIn(isLogged);
}

void CloudSaveController::OnSignInEnded() {
    if (--runningSignIns == 0) FinishInitializing();
}

void CloudSaveController::FinishInitializing() {
    LogSave("CloudSaveController Initialized");
    signWhileInit = false;
    EventsController::Fire(CloudLoginPendingWindowDeactivateEvent{false});
    EventsController::Fire(CloudInitializationProcessCompleteEvent{});
}

void CloudSaveController::Compare() {
    FirebaseStorageManager& cloud = FirebaseStorageManager::Instance();
    comparedUser.clear();
    nextSave.clear();
    cloudSavePath = ReplaceAll(GlobalConfigManager::Main().userSandboxPath, "{UserId}", cloud.CurrentUserId()) + "game.json";
    AnalyticsManager::SetUserProperty("FirebaseUserId", cloud.CurrentUserId());
    cloud.DownloadCloudFile(cloudSavePath, Bind<&CloudSaveController::OnCloudCopy>(this), Bind<&CloudSaveController::OnNoCloudCopy>(this),
                            SaveTimeout);
}

// Only a cloud that surely has no copy gets the phone's. Else the phone's stays here until they could be compared.
void CloudSaveController::OnNoCloudCopy(Failure failure) {
    if (failure == Failure::NotFound) {
        MigrateToCloud();
    } else {
        LogSave("The cloud copy couldn't be read: the local profile stays, and isn't uploaded");
        OnSignInEnded();
    }
}

void CloudSaveController::OnCloudCopy(const std::string& text) {
    ProfileData cloud;
    ProgressDataContainer cloudProgress;
    try {
        cloud = ProfileData::Parse(text, cloudSavePath);
        const auto progress = cloud.Dict.find(TypeOf<ProgressDataContainer>().name);
        if (progress == cloud.Dict.end()) throw DataError(cloudSavePath + ": it has no progress");
        if (!ProfileManager::DeserializeNode(TypeOf<ProgressDataContainer>(), &cloudProgress, progress->second)) throw DataError(cloudSavePath);
    } catch (const DataError& error) {
        LogWarning(std::string("[CloudSaveController] ") + error.what());
        OnNoCloudCopy(Failure::Refused);
        return;
    }

    const Standing local{ProgressNode::TotalLevelsPassed(), ProfileManager::Data().saveVersion};
    const Standing remote{cloudProgress.TotalLevelsPassed, cloud.saveVersion};
    LogSave("localSaveVersion: " + std::to_string(local.saveVersion) + ", cloudSaveVersion: " + std::to_string(remote.saveVersion));
    LogSave("localLevelsPassed: " + std::to_string(local.levelsPassed) + ", cloudLevelsPassed: " + std::to_string(remote.levelsPassed));

    // Two accounts become one when the player signs in later with a copy that belongs to somebody else. Equal ones
    // leave the phone as it is, but merged ones take the cloud's.
    const bool isMerge = !signWhileInit && cloud.uid != FirebaseStorageManager::Instance().CurrentUserId();
    const bool isCloudFurther = remote > local || (isMerge && remote == local);
    if (!isCloudFurther) KeepLocal(isMerge);
    else if (IsLevelRunning()) OnSignInEnded();  // they are compared again after it
    else TakeCloud(std::move(cloud), isMerge);
}

void CloudSaveController::KeepLocal(bool isMerge) {
    ProfileData& profile = ProfileManager::Data();
    if (isMerge) {
        LogSave("User selected local account");
        profile.migratedFrom = profile.uid;
    }
    profile.uid = FirebaseStorageManager::Instance().CurrentUserId();
    AllowUploads();
    if (isMerge && !IsLevelRunning()) UIManager::TryToHideAllWindows();
    OnSignInEnded();
}

void CloudSaveController::TakeCloud(ProfileData cloudCopy, bool isMerge) {
    if (isMerge) {
        LogSave("User selected remote account");
        cloudCopy.migratedFrom = ProfileManager::Data().uid;
        cloudCopy.uid = FirebaseStorageManager::Instance().CurrentUserId();
        AllowUploads();
    }
    ProfileManager::SetData(std::move(cloudCopy));
    ProfileManager::Save(true);
    ProfileManager::LoadDataFromSave();
    BehaviorsManager::ApplyStoredDataToFiles();
    if (!isMerge) AllowUploads();

    // A game that runs already begins again with the new profile.
    if (SettingsNode::gameInitializationStarted) {
        UIManager::TryToHideAllWindows();
        Scenes::Load("StartScreen");
        BehaviorsManager::Reinitialize();
        EventsController::Fire(ProfileReplaced{});
    }
    OnSignInEnded();
}

void CloudSaveController::MigrateToCloud() {
    ProfileData& profile = ProfileManager::Data();
    const std::string& user = FirebaseStorageManager::Instance().CurrentUserId();
    LogSave("UserId migrated from " + profile.uid.value_or("") + " to " + user);
    AllowUploads();
    profile.migratedFrom = profile.uid;
    profile.uid = user;
    SettingsNode::SetAppleConnected();
    ProfileManager::Save(true);
    OnSignInEnded();
}

bool CloudSaveController::IsCompared() const { return !comparedUser.empty() && comparedUser == FirebaseStorageManager::Instance().CurrentUserId(); }

void CloudSaveController::AllowUploads() {
    comparedUser = FirebaseStorageManager::Instance().CurrentUserId();
    isUploadForced = true;
}

void CloudSaveController::ForceNextSaveToUpload() {
    if (CloudSaveController* controller = Instance()) controller->isUploadForced = true;
}

void CloudSaveController::StoreSave(const std::string& fileContent) {
    if (!isInitialized || !Application::HasInternet() || !IsLoggedToAnyPlatform()) return;
    if (!IsCompared()) {
        CompareAgain();
        return;
    }
    if (!isUploadForced && Clock::Real() < nextUpload) return;
    isUploadForced = false;
    nextUpload = Clock::Real() + UploadPause;
    if (isUploading) nextSave = fileContent;
    else Upload(fileContent);
}

void CloudSaveController::Upload(const std::string& save) {
    isUploading = true;
    FirebaseStorageManager::Instance().UploadFileToCloud(cloudSavePath, save, "application/json", Bind<&CloudSaveController::OnUploaded>(this),
                                                         Bind<&CloudSaveController::OnUploadFailed>(this));
}

void CloudSaveController::OnUploaded() {
    isUploading = false;
    const std::string save = std::exchange(nextSave, {});
    if (!save.empty() && IsCompared()) Upload(save);
}

void CloudSaveController::OnUploadFailed(Failure) { OnUploaded(); }

// The last comparison came to no end.
void CloudSaveController::CompareAgain() {
    if (runningSignIns > 0 || Clock::Real() < nextComparison || IsLevelRunning()) return;
    nextComparison = Clock::Real() + UploadPause;
    signWhileInit = true;
    runningSignIns = 1;
    SignInAgain();
    OnSignInEnded();
}
