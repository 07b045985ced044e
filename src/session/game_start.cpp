/*
 * Holds the opening screen at a gate. Events from the clock, the cloud and the content, and the
 * level config's callback, each set a flag and call CheckAllInitialized, which also wants the
 * player's consent. With all of it there, the gate plays at once or shows the buttons. Playing is
 * a one-way step: hasPlayed shuts the gate, the tests are set up, and their signal leads to the
 * version check. LoadingAnimation runs beside this as a coroutine and reads the same flags.
 */
#include "session/game_start.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "events/records/window_events.h"
#include "framework/levels/level_config_loader.h"
#include "framework/services/game_performance_manager.h"
#include "framework/services/sound_controller.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "platform/crash_reports.h"
#include "profile/addressable_controller.h"
#include "profile/ads_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/settings_node.h"
#include "services/version_control_manager.h"
#include "splittests/tests_manager.h"
#include "ui/background_fit.h"
#include "ui/cloud_login_window.h"
#include "ui/cloud_user_label.h"
#include "ui/exit_confirm_window.h"
#include "ui/settings_window.h"
#include "ui/some_error_window.h"

REGISTER(GameStart);

namespace {
// What the bar shows while nothing can be counted yet.
constexpr float FillUntilCloud = 0.3f, FillUntilContent = 0.5f;
// Counted from the start of LoadingAnimation, not from the cloud's answer: if that comes after 3
// seconds, 5 are left, and if it comes after 10, none.
constexpr double SecondsBeforeContent = 8;
}  // namespace

void GameStart::Wake() {
    firebaseId->SetText("");
    MonoStartControllerOf::Wake();
    FitBackground(*aspectFitter);
    playButton->Add(Bind<&GameStart::OnPlayButtonClicked>(this));
    loginFacebookButton->Add(Bind<&GameStart::OnCloudLoginClicked>(this));
    settingsButton->Add(Bind<&GameStart::OnSettingsClicked>(this));
    version->SetText(Application::Version());
    CrashReports::Start();

    // The clock, cloud and content flags are set nowhere but in these handlers, so an answer fired
    // before its subscription would be missed and the gate would stay shut.
    EventsController::Subscribe<&GameStart::OnEscapeClicked>(this);
    EventsController::Subscribe<&GameStart::OnTimeInitializationComplete>(this);
    EventsController::Subscribe<&GameStart::OnCloudInitializationComplete>(this);
    EventsController::Subscribe<&GameStart::OnAddressablesException>(this);
    EventsController::Subscribe<&GameStart::OnAddressablesDownloadComplete>(this);
}

void GameStart::Start() {
    if (auto* performance = GamePerformanceManager::Instance()) performance->Initialize();
    SoundController::StartMusic();
    progressBarParent->SetActive(true);
    StartRoutine(LoadingAnimation());
    if (!AdsNode::Data().GdprAgreementAccepted) AskForConsent();
}

void GameStart::AskForConsent() {
    // Start and the gate can both ask, the gate even several times while the player decides. The
    // first request passes, so one question has one subscription and one country check.
    if (std::exchange(isAsking, true)) return;
    settingsButton->Object().SetActive(false);
    buttonsParent->SetActive(false);
    EventsController::Subscribe<&GameStart::OnGdprAccepted>(this);
    AdsNode::InstantCountryCheck();
}

void GameStart::OnGdprAccepted(const OnGdrpAccepted&) {
    // Cleared before the gate runs, because the gate reads the consent from the profile again and
    // must be able to ask anew if it isn't there.
    isAsking = false;
    EventsController::Unsubscribe<&GameStart::OnGdprAccepted>(this);
    settingsButton->Object().SetActive(true);
    CheckAllInitialized();
}

void GameStart::OnTimeInitializationComplete(const TimeInitializationProcessCompleteEvent&) {
    _timeWasInited = true;
    CheckAllInitialized();
}

void GameStart::OnCloudInitializationComplete(const CloudInitializationProcessCompleteEvent&) {
    _cloudWasInited = true;
    LogInfo(std::string("Cloud logged to any platform = ") + (CloudSaveController::IsLoggedToAnyPlatform() ? "True" : "False"));
    // With nothing to load, the flag is set at once: OnLevelConfigLoaded would never be called,
    // and the gate would wait forever.
    if (LoadLevelConfigOnStart) LoadLevelConfig();
    else _levelConfigReady = true;
    CheckAllInitialized();
}

void GameStart::LoadLevelConfig() {
    LogInfo("Loading level config.");
    LevelConfigLoader::Instance().LoadDefaultConfig(Bind<&GameStart::OnLevelConfigLoaded>(this));
}

void GameStart::OnLevelConfigLoaded() {
    _levelConfigReady = true;
    CheckAllInitialized();
}

void GameStart::OnAddressablesDownloadComplete(const AddressablesDownloadCompleteEvent&) {
    _addressablesWasInited = true;
    CheckAllInitialized();
}

void GameStart::OnAddressablesException(const AddressablesDownloadExceptionEvent&) { ShowAddressableLoadErrorWindow(); }

// The gate between waiting and playing.
void GameStart::CheckAllInitialized() {
    // The answers may come in any order, and the last one opens the gate. Once the player plays, a
    // late event can't bring the buttons back.
    if (hasPlayed) return;
    if (!_timeWasInited || !_cloudWasInited || !_levelConfigReady || !_addressablesWasInited) return;
    if (!AdsNode::Data().GdprAgreementAccepted) return AskForConsent();  // the profile may come from another device by now
    if ((Application::IsEditor() && ForceSkip) || CloudSaveController::IsLoggedToAnyPlatform()) {
        OnPlayButtonClicked();
    } else {
        progressBarParent->SetActive(false);
        loginFacebookButton->Object().SetActive(CloudSaveController::IsAnyPlatformEnabled());
        buttonsParent->SetActive(true);
    }
    ShowCloudUser(*firebaseId);
}

void GameStart::OnPlayButtonClicked() {
    // Both the button and the gate come here. hasPlayed is set before OnGdrpAccepted is fired
    // below: if this screen still listens to that event, its handler calls the gate, which must
    // then return at once.
    if (std::exchange(hasPlayed, true)) return;
    buttonsParent->SetActive(false);
    progressBarParent->SetActive(true);  // the cloud may take seconds to say which tests the player is in
    AdsNode::regionChecked = true;
    SettingsNode::gameInitializationStarted = true;
    // Fired also for a player who agreed in an earlier session: AdjustAnalytics starts its service
    // on this event, and ignores a repeat.
    EventsController::Fire(OnGdrpAccepted{});

    TestsManager* tests = TestsManager::Instance();
    // Added before InitBehaviors, so that a signal raised during that call isn't lost.
    tests->onBehaviorsManagerInit.Add(Bind<&GameStart::OnTestsApplied>(this));
    tests->InitBehaviors();
    EventsController::Unsubscribe<&GameStart::OnCloudInitializationComplete>(this);
    EventsController::Unsubscribe<&GameStart::OnTimeInitializationComplete>(this);
    EventsController::Unsubscribe<&GameStart::OnAddressablesException>(this);
    EventsController::Unsubscribe<&GameStart::OnAddressablesDownloadComplete>(this);
    playButton->interactable = false;
    loginFacebookButton->interactable = false;
}

void GameStart::OnTestsApplied() { VersionControlManager::Instance()->CheckVersionUpdate(true); }

// Only draws: it never holds anything up.
Routine GameStart::LoadingAnimation() {
    const double start = Clock::Real();
    const auto passed = [start] { return Clock::Real() - start; };
    const auto grown = [passed] { return static_cast<float>(std::clamp(0.9 + 0.1 * passed(), 0.0, 1.0)); };
    progressLabel->SetText(Localization::Get("SplashTab/UpdateCheck"));
    // grown() goes from 0.9 to 1 in the first second and stays there, so the bar creeps from 0.27
    // to 0.3 and waits.
    for (; !_cloudWasInited; co_await NextFrame()) progressBar->fillAmount = grown() * FillUntilCloud;
    for (; passed() < SecondsBeforeContent; co_await NextFrame()) progressBar->fillAmount = grown() * FillUntilContent;

    AddressableController* content = AddressableController::Instance();
    if (!Application::HasInternet() && content->HasLocationsToLoad()) ShowAddressableLoadErrorWindow();
    for (; !_addressablesWasInited; co_await NextFrame()) {
        const bool hasFailed = content->CheckBundleDownloadDone();
        if (hasFailed) progressLabel->SetKey("SplashTab/UpdateCheck");
        else progressLabel->SetText(Localization::Get("SplashTab/Downloading") + " " + content->GetBundleDownloadSize());
        // The content has the upper half of the bar: 0.5 from the controller gives 0.5 + 0.5 *
        // 0.45 = 0.725, and 1 gives 0.95. With hasFailed the bar goes back to 0.5.
        progressBar->fillAmount =
            FillUntilContent + (1 - FillUntilContent) * std::clamp(hasFailed ? 0.0f : content->CheckBundleDownloadCompetition() * 0.9f, 0.0f, 1.0f);
    }
}

void GameStart::ShowAddressableLoadErrorWindow() {
    UIManager::Show<SomeErrorWindow>(_windowsSpawn, [](SomeErrorWindow& window) {
        window.SetBlockClose(Bind<&AddressableController::StartLocationLoadingCheck>(AddressableController::Instance()));
    });
}

// A window that can be closed answers the key itself.
void GameStart::OnEscapeClicked(const EscapeButtonClicked&) {
    // With no window in front, or one without a close button, the key brings up the exit question,
    // until Play has begun.
    const WindowStateController* front = UIManager::CurrentWindowState();
    const bool isAnswered = front && front->WindowReference->closeButton;
    if (!SettingsNode::gameInitializationStarted && !isAnswered) UIManager::Show<ExitConfirmWindow>(_windowsSpawn);
}

void GameStart::OnCloudLoginClicked() { UIManager::Show<CloudLoginWindow>(_windowsSpawn); }
void GameStart::OnSettingsClicked() { UIManager::Show<SettingsWindow>(_windowsSpawn); }
