/*
 * Keeps the phone's profile and its copy in the cloud in step. Initialize reads the switch file
 * and signs the player in again; a sign-in that succeeds runs Compare, which downloads the cloud's
 * copy and ends by keeping the phone's, taking the cloud's, migrating or postponing. StoreSave
 * uploads only after such a comparison has settled for the current user. runningSignIns counts
 * what is still open, so each path out of a sign-in or comparison has to reach OnSignInEnded
 * exactly once.
 */
#include "profile/cloud_save_controller.h"

#include <functional>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/session/level_run.h"
#include "framework/time/time_helper.h"
#include "framework/util/helper.h"
#include "framework/windows/ui_manager.h"
#include "profile/cloud_copy.h"
#include "profile/platform_sign_in.h"
#include "profile/game_events_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors_manager.h"

REGISTER(CloudSaveController);

namespace {

// Also the least time between two comparisons that the controller starts by itself.
constexpr double UploadPause = 15;  // seconds of real time
constexpr double StartTimeout = 20;  // seconds: longer than it takes to sign in and to compare the profiles
constexpr int SwitchFileTimeout = 5000, SaveTimeout = 10000;  // milliseconds

void LogSave(const std::string& message) { LogInfo("[CloudSaveController] " + message); }
std::string Text(bool value) { return value ? "True" : "False"; }
std::string SwitchFile() { return GlobalConfigManager::GetPlatformConfigFilePath("loginPlatforms") + ".json"; }

// Another profile begins the game anew. A level is over when its result has been seen.
bool IsLevelRunning() { return LevelRun::IsLevelStarted(); }

// Other states, Unknown among them, keep the user: a question that got no clear answer must not
// sign anybody out.
void ForgetIfRevoked(AccountService::State state) {
    if (state == AccountService::State::Revoked || state == AccountService::State::NotFound) AppleAuthController::ForgetUser();
}

// How far a profile has come: by won levels, then by the number of saves.
struct Standing {
    // The order of the fields is the rule: the defaulted comparison goes from top to bottom, so 12
    // levels with 5 saves beat 11 levels with 900.
    int levelsPassed;
    std::int64_t saveVersion;
    auto operator<=>(const Standing&) const = default;
};

// std::hash promises the same result for the same text only within one run of the program.
std::size_t HashOf(const std::string& copy) { return std::hash<std::string>()(copy); }

}  // namespace

bool CloudSaveController::IsAnyPlatformEnabled() { return AppleAuthController::IsSupported() || PlayGamesAuthController::IsAvailable(); }

bool CloudSaveController::IsLoggedToAnyPlatform() {
    return AppleAuthController::IsLoggedInFirebase() || PlayGamesAuthController::IsLoggedInFirebase();
}

std::string CloudSaveController::GetUserId() { return ProfileManager::Data().uid.value_or(""); }

bool CloudSaveController::IsReady() {
    const CloudSaveController* controller = Instance();
    // Without a controller there is nothing to wait for, so that counts as ready.
    return !controller || controller->isReady;
}

void CloudSaveController::Wake() {
    DontDestroySingleton::Wake();
    EventsController::Subscribe<&CloudSaveController::OnCloudStarted>(this);
}

// While the game is put aside, the player may go on with another device.
void CloudSaveController::ApplicationPaused(bool paused) {
    // Set before the save below, since StoreSave doesn't queue behind a running upload while the
    // game is aside.
    isAside = paused;
    if (!paused && CanUpload()) CompareAgain();
    ForceNextSaveToUpload();
    ProfileManager::Save(false);
}

void CloudSaveController::ApplicationQuit() { ApplicationPaused(true); }

// Others may have recorded something after that.
void CloudSaveController::Destroyed() {
    if (Application::IsQuitting()) ApplicationPaused(true);
}

void CloudSaveController::OnCloudStarted(const FirebaseStorageInitEvent&) { Initialize(); }

void CloudSaveController::Initialize() {
    LogSave("Initialize CloudSaveController");
    isInitialized = signWhileInit = true;
    // The first count belongs to this start itself and is given back after SignInAgain. Without
    // it, a sign-in that fails at once would bring the count to 0 before the next one began. With
    // a stored Apple user it goes 1, 2, then 1 when the switch file is dealt with, and 0 when the
    // sign-in is answered.
    runningSignIns = 1;
    StartRoutine(GoOnWithoutAnswer());
    FirebaseStorageManager::Instance().DownloadCloudFile(SwitchFile(), Bind<&CloudSaveController::OnSwitchFile>(this),
                                                         Bind<&CloudSaveController::OnNoSwitchFile>(this), SwitchFileTimeout);
}

void CloudSaveController::OnSwitchFile(const std::string& text) {
    // Kept on the device for a later start at which the download fails; OnNoSwitchFile reads it.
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
        // Text that can't be parsed leaves the flag as it was, while a file without this entry
        // turns it off.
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
        // SignInAgain runs before each repeated comparison, so the handler would otherwise be
        // added again and again.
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
    // An authorized Apple user isn't enough: the cloud needs its own login, a current user and
    // internet. If one is missing, OnSignedIn closes this sign-in without a comparison.
    const bool isSignedIn = state == State::Authorized && Application::HasInternet() && AppleAuthController::IsLoggedInFirebase() &&
                            FirebaseStorageManager::Instance().HasCurrentUser();
    if (isSignedIn) LogSave("Firebase already have logged user");
    OnSignedIn(isSignedIn);
}

// It may be about somebody else who used this phone.
void CloudSaveController::OnCredentialRevoked() {
    const std::string user = StoredSettings::GetString(AppleAuthController::AppleUserIdKey);
    // Only the state of the user stored here decides. This question is no sign-in, so it leaves
    // runningSignIns alone.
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
    // Success doesn't end the sign-in yet; it stays counted until the comparison is through.
    if (isLogged) StartRoutine(Compare());
    else OnSignInEnded();
}

void CloudSaveController::OnSignedInByPlayGames(bool isLogged) {
    // With this set, Choose sees no merge, even if the cloud's profile carries another uid.
    // FinishInitializing clears it again.
    signWhileInit |= isLogged;
    OnSignedIn(isLogged);
}

void CloudSaveController::OnSignInEnded() {
    if (--runningSignIns == 0) FinishInitializing();
}

void CloudSaveController::FinishInitializing() {
    LogSave("CloudSaveController Initialized");
    signWhileInit = false;
    // Told after each round of sign-ins, also when the timeout has told it before, so listeners
    // must bear hearing both events more than once.
    TellReady();
}

// Nobody is kept out because a sign-in gets no answer. It may still come later.
Routine CloudSaveController::GoOnWithoutAnswer() {
    co_await RealSeconds(StartTimeout);
    // Only the waiting ends here. runningSignIns is left as it is, so a late answer still runs its
    // comparison and closes its own count.
    if (!isReady) TellReady();
}

void CloudSaveController::TellReady() {
    isReady = true;
    EventsController::Fire(CloudLoginPendingWindowDeactivateEvent{false});
    EventsController::Fire(CloudInitializationProcessCompleteEvent{});
}

// The timers of a profile that comes in go by this device's clock.
Routine CloudSaveController::Compare() {
    // This stops uploads until AllowUploads names the user again. The queued save goes too, as it
    // dates from before the comparison.
    comparedUser.clear();
    nextSave.clear();
    nextComparison = Clock::Real() + UploadPause;
    co_await Until([] { return TimeHelper::IsReady(); });
    FirebaseStorageManager& cloud = FirebaseStorageManager::Instance();
    cloudSavePath = ReplaceAll(GlobalConfigManager::Main().userSandboxPath, "{UserId}", cloud.CurrentUserId()) + "game.json";
    AnalyticsManager::SetUserProperty("FirebaseUserId", cloud.CurrentUserId());
    cloud.DownloadCloudFile(cloudSavePath, Bind<&CloudSaveController::OnCloudCopy>(this), Bind<&CloudSaveController::OnNoCloudCopy>(this),
                            SaveTimeout);
}

// Only a cloud that surely has no copy gets the phone's. Else the phone's stays here until they could be compared.
void CloudSaveController::OnNoCloudCopy(Failure failure) {
    if (failure == Failure::NotFound) MigrateToCloud();
    else Postpone();
}

// comparedUser stays empty on this path, so the next StoreSave asks for another comparison instead
// of uploading.
void CloudSaveController::Postpone() {
    LogSave("The cloud copy couldn't be read: the local profile stays, and isn't uploaded");
    OnSignInEnded();
}

void CloudSaveController::OnCloudCopy(const std::string& text) {
    // Remembered because AllowUploads adds it to ownCopies, which lets a later upload replace just
    // this copy.
    cloudCopy = HashOf(text);
    if (ownCopies.contains(cloudCopy)) return KeepLocal(false, false);  // nobody else has played

    std::shared_ptr<CloudCopy> copy;
    try {
        copy = std::make_shared<CloudCopy>(CloudCopy::Read(text, cloudSavePath));
    } catch (const DataError& error) {
        LogWarning(std::string("[CloudSaveController] ") + error.what());
        // The phone's profile is kept only after the unreadable text has been stored. If that
        // upload fails, Postpone runs and the cloud's copy stays untouched.
        return PutAside(text, Bind<&CloudSaveController::KeepLocal>(this, false, false));
    }
    if (copy->isNewer) {
        LogSave("The cloud's copy is of a newer version of the game");
        // Compare has set a time 15 seconds ahead; infinity replaces it, so CompareAgain does
        // nothing from now on unless another device has overtaken this one. A new sign-in by the
        // player still compares.
        nextComparison = std::numeric_limits<double>::infinity();
        return Postpone();
    }
    if (copy->damaged.empty()) return Choose(copy);
    LogWarning("[CloudSaveController] " + cloudSavePath + ": this can't be read: " + Join(copy->damaged, ", "));
    // The shared pointer keeps the parsed copy alive until the upload of the damaged text is
    // answered.
    PutAside(text, Bind<&CloudSaveController::Choose>(this, copy));
}

// Damage is kept under another name, for whoever can repair it. A sound copy then takes its place.
void CloudSaveController::PutAside(const std::string& damaged, Action<> next) {
    FirebaseStorageManager::Instance().UploadFileToCloud(cloudSavePath + ".damaged", damaged, "application/json", std::move(next),
                                                         Bind<&CloudSaveController::Postpone>(this));
}

void CloudSaveController::Choose(const std::shared_ptr<CloudCopy>& copy) {
    // AllowUploads hasn't run, so uploads stay closed, and the first StoreSave after the level
    // starts the comparison anew.
    if (IsLevelRunning()) return OnSignInEnded();  // they are compared again after it
    ProfileData& cloud = copy->profile;
    const Standing local{ProgressNode::TotalLevelsPassed(), ProfileManager::Data().saveVersion};
    const Standing remote{copy->levelsPassed, cloud.saveVersion};
    LogSave("localSaveVersion: " + std::to_string(local.saveVersion) + ", cloudSaveVersion: " + std::to_string(remote.saveVersion));
    LogSave("localLevelsPassed: " + std::to_string(local.levelsPassed) + ", cloudLevelsPassed: " + std::to_string(remote.levelsPassed));

    // Two accounts become one when the player signs in later with a copy that belongs to somebody else. Equal ones
    // leave the phone as it is, but merged ones take the cloud's.
    const bool isMerge = !signWhileInit && cloud.uid != FirebaseStorageManager::Instance().CurrentUserId();
    // With 12 levels on both sides, 40 saves here and 41 there, the cloud is further. With 13
    // levels here and 12 there the phone wins, whatever the saves say. Equal standings go to the
    // cloud only in a merge.
    const bool isCloudFurther = remote > local || (isMerge && remote == local);
    const bool isNew = local.levelsPassed == 0;  // there is nothing here that could be lost
    // Repair takes the phone's records in place of the damaged ones and fails if the progress
    // itself is damaged; then the phone's profile stays although the cloud is further. A phone
    // without a won level skips the repair, having nothing to offer.
    if (isCloudFurther && (isNew || copy->Repair(ProfileManager::Data()))) TakeCloud(*copy, isMerge);
    else KeepLocal(isMerge, ProfileManager::Join(cloud));
}

void CloudSaveController::KeepLocal(bool isMerge, bool hasGained) {
    ProfileData& profile = ProfileManager::Data();
    if (isMerge) {
        LogSave("User selected local account");
        // The old uid has to be noted before the next assignment overwrites it.
        profile.migratedFrom = profile.uid;
    }
    profile.uid = FirebaseStorageManager::Instance().CurrentUserId();
    AllowUploads();
    if (hasGained) BeginAnew();
    else if (isMerge && !IsLevelRunning()) UIManager::TryToHideAllWindows();
    OnSignInEnded();
}

void CloudSaveController::TakeCloud(CloudCopy& copy, bool isMerge) {
    NodeRecord::SaveAll();
    // A copy by value, not a reference: SetData replaces the phone's profile, and Join then needs
    // the old one to bring over what the cloud's lacks.
    const ProfileData phones = ProfileManager::Data();
    if (isMerge) {
        LogSave("User selected remote account");
        copy.profile.migratedFrom = phones.uid;
        copy.profile.uid = FirebaseStorageManager::Instance().CurrentUserId();
    }
    ProfileManager::SetData(std::move(copy.profile));
    const bool hasGained = ProfileManager::Join(phones);
    SettingsNode::UpdateLastOnlineTime(SettingsNode::Data().LastOnlineTime, {});  // it was another device's uptime
    if (isMerge || hasGained) AllowUploads();  // before it is saved, so that the cloud has it, too
    BeginAnew();
    // Reached uncompared when the profile is just what the cloud holds. Until here uploads were
    // closed, so the save in BeginAnew had no need to be sent back.
    if (!IsCompared()) AllowUploads();
    OnSignInEnded();
}

// The clock, the timers and the tests follow the profile. A game that runs already begins again with it.
void CloudSaveController::BeginAnew() {
    ProfileManager::Save(true);
    // Loading what was just written sends the new profile through the same path as an ordinary
    // load, instead of leaving the nodes with the work done for the old one.
    ProfileManager::LoadDataFromSave();
    BehaviorsManager::ApplyStoredDataToFiles();
    // Before the game has started to initialize, there are no windows, scene or tests of the old
    // profile to replace.
    if (!SettingsNode::gameInitializationStarted) return;
    GameEventsNode::BeginOutsideEvent();  // that of the old profile
    UIManager::TryToHideAllWindows();
    Scenes::Load("StartScreen");
    BehaviorsManager::Reinitialize();
    // Fired last, so that listeners already find the new data and the reinitialized tests.
    EventsController::Fire(ProfileReplaced{});
}

void CloudSaveController::MigrateToCloud() {
    ProfileData& profile = ProfileManager::Data();
    const std::string& user = FirebaseStorageManager::Instance().CurrentUserId();
    LogSave("UserId migrated from " + profile.uid.value_or("") + " to " + user);
    // Comes before the save below, so that it is the one that may go up, and at once.
    AllowUploads();
    profile.migratedFrom = profile.uid;
    profile.uid = user;
    SettingsNode::SetAppleConnected();
    ProfileManager::Save(true);
    OnSignInEnded();
}

// Another user signing in makes this false without any reset. The check for empty matters: with
// nobody signed in, two empty ids would otherwise pass as compared.
bool CloudSaveController::IsCompared() const { return !comparedUser.empty() && comparedUser == FirebaseStorageManager::Instance().CurrentUserId(); }

void CloudSaveController::AllowUploads() {
    ownCopies.insert(cloudCopy);
    // The cloud's copy has now been dealt with, so an earlier overtaking no longer blocks uploads.
    isOvertaken = false;
    comparedUser = FirebaseStorageManager::Instance().CurrentUserId();
    isUploadForced = true;
}

void CloudSaveController::ForceNextSaveToUpload() {
    if (CloudSaveController* controller = Instance()) controller->isUploadForced = true;
}

bool CloudSaveController::CanUpload() const { return isInitialized && Application::HasInternet() && IsLoggedToAnyPlatform(); }

void CloudSaveController::StoreSave(const std::string& fileContent) {
    if (!CanUpload()) return;
    if (!IsCompared()) {
        if (!IsLevelRunning()) CompareAgain();  // another profile would have to wait for its end
        return;
    }
    // After an upload at second 100, a save at 108 is passed over and one at 116 goes. A forced
    // one goes at 108 and moves the next to 123. Being overtaken stops forced ones, too.
    if (isOvertaken || (!isUploadForced && Clock::Real() < nextUpload)) return;
    isUploadForced = false;
    nextUpload = Clock::Real() + UploadPause;
    // At most one save waits, and a newer one replaces it, since each holds the whole profile.
    // When the game is aside, there may be no later moment to send it.
    if (isUploading && !isAside) nextSave = fileContent;
    else Upload(fileContent);
}

void CloudSaveController::Upload(const std::string& save) {
    isUploading = true;
    FirebaseStorageManager::Instance().UploadFileToCloud(cloudSavePath, save, "application/json", Bind<&CloudSaveController::OnUploaded>(this),
                                                         Bind<&CloudSaveController::OnUploadFailed>(this, isAside),
                                                         [own = ownCopies](const std::string& there) { return own.contains(HashOf(there)); });
    // Added without waiting for the answer: an upload whose answer is lost may still have arrived,
    // and must then be recognized as this device's own.
    ownCopies.insert(HashOf(save));
}

void CloudSaveController::OnUploaded() {
    isUploading = false;
    const std::string save = std::exchange(nextSave, {});
    // The waiting save is dropped if the user has changed or a new comparison has begun meanwhile.
    if (!save.empty() && IsCompared()) Upload(save);
}

// What was sent while the game was put aside is answered once the player has returned.
void CloudSaveController::OnUploadFailed(bool wasAside, Failure failure) {
    // Any other failure just ends this upload. Its text isn't sent again; a waiting or later save
    // carries the newer state.
    if (failure != Failure::Changed) return OnUploaded();
    LogSave("Another device has gone on: nothing is uploaded until the player returns");
    isOvertaken = true;
    isUploading = false;
    nextSave.clear();
    // When the player is still away, ApplicationPaused starts the comparison on return. Here that
    // has already happened, before this answer was known.
    if (wasAside && !isAside) CompareAgain();
}

void CloudSaveController::CompareAgain() {
    // Being overtaken skips the pause, but an open sign-in always comes first, as resetting its
    // count below would break the balance.
    if (runningSignIns > 0 || (Clock::Real() < nextComparison && !isOvertaken)) return;
    nextComparison = Clock::Real() + UploadPause;
    comparedUser.clear();
    signWhileInit = true;
    // As in Initialize, this count keeps the round open until SignInAgain has begun all its
    // sign-ins.
    runningSignIns = 1;
    SignInAgain();
    OnSignInEnded();
}
