/*
 * Takes the player from one scene to another behind a covering screen. Show starts a single
 * routine: Load waits for content, loads the scene and waits for the services, while Reload just
 * loads the active scene anew; both end in Finish. Downloads are polled frame by frame, and a
 * failed one opens a window that either tries again while the wait goes on, or stops the routine
 * and goes back. The field bundle tells these paths apart: empty stands for a hotel's content,
 * otherwise it names the bundle that is waited for.
 */
#include "ui/loader_window.h"

#include <algorithm>
#include <cmath>

#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/startup_events.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_performance_manager.h"
#include "framework/services/pause_manager.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "profile/addressable_controller.h"
#include "profile/ads_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "services/version_control_manager.h"
#include "splittests/behaviors_manager.h"
#include "ui/background_fit.h"
#include "ui/cloud_user_label.h"
#include "ui/some_error_window.h"

REGISTER(LoaderWindow);

namespace {
constexpr float ShareOfDownload = 0.9f;  // of the bar; what is left of it fills while the scene starts
constexpr float SecondsOfStart = 1;

bool IsHotel(const std::string& scene) { return LevelConfigManager::Instance()->GetLocationInfoBySceneName(scene) != nullptr; }

// On the way to a hotel that can't be fetched now. The next start doesn't need it either.
void TurnBack(HotelName home) {
    // A reference, so the loop lowers the stored value itself, which WaitForHotelContent reads.
    // With home at 2, the highest at 5 and only 4 loaded, it ends at 4; it never goes below home.
    HotelName& highest = ProgressNode::Data().MaxLocation;
    while (highest > home && !AddressableController::Instance()->IsLocationLoaded(highest)) highest = static_cast<HotelName>(static_cast<int>(highest) - 1);
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::ReturnToMainLocation();
    else ProgressNode::ChangeLocation(home, true);
}

}  // namespace

void LoaderWindow::Wake() {
    if (aspectFitter) FitBackground(*aspectFitter);
    if (version) version->SetText(Application::Version());
}

void LoaderWindow::Show(std::string sceneName, Action<> onLoaded) {
    PauseManager::UnpauseAll();
    Object().Root().SetActive(true);
    if (userId) ShowCloudUser(*userId);
    // Compares the new scene with the one still active, so this has to come before the routine
    // loads anything.
    ChooseVehicle(sceneName);
    ShowProgress(0);
    loading.Stop();  // another profile may have sent the player elsewhere meanwhile
    bundle.clear();  // or a failed download of the new hotel would ask for this one again
    loading = StartRoutine(Scenes::ActiveName() == sceneName ? Reload(sceneName, std::move(onLoaded)) : Load(sceneName, std::move(onLoaded)));
}

// The parameters are taken by value because a routine lives on after the call that made it; a
// reference to the caller's string could dangle after the first wait.
Routine LoaderWindow::Load(std::string sceneName, Action<> onLoaded) {
    Log::Info(this, "Loading started.");
    if (auto* performance = GamePerformanceManager::Instance()) performance->MarkAsLoading(true);
    co_await WaitForContent(sceneName);
    co_await LoadScene(sceneName);
    // Load can be stopped before it gets here. ReturnToHotel then takes the mark back instead.
    if (auto* performance = GamePerformanceManager::Instance()) performance->MarkAsLoading(false);
    co_await WaitForServices();
    Finish(onLoaded);
}

// All that a scene waits for is there already.
Routine LoaderWindow::Reload(std::string sceneName, Action<> onLoaded) {
    Log::Info(this, "On the same scene");
    Scenes::Load(sceneName);
    co_await Until([] { return !Scenes::IsLoading(); });
    Finish(onLoaded);
}

Routine LoaderWindow::LoadScene(std::string sceneName) {
    if (loadingLabel) loadingLabel->SetText(Localization::Get("LoadingsTab/Loading"));
    Log::Info(this, "Loading scene now");
    Scenes::Prepare(sceneName);
    co_await Until([] { return !Scenes::IsPreparing(); });
    Scenes::Load(sceneName);
    co_await Until([] { return !Scenes::IsLoading(); });
    Log::Info(this, "Loading scene operation done");
    // The bar goes on from where the download left it. From 0.9, half a second later it shows
    // 0.95.
    const float shown = progressBar ? progressBar->fillAmount : 0;
    for (const double start = Clock::Real(); Clock::Real() < start + SecondsOfStart;) {
        ShowProgress(std::lerp(shown, 1.0f, static_cast<float>((Clock::Real() - start) / SecondsOfStart)));
        co_await NextFrame();
    }
    // The loop ends at the first frame after its time is up, so the last value it showed was still
    // below 1.
    ShowProgress(1);
    Log::Info(this, "Scene loaded.");
}

// The conditions are polled one after another, but one that is already met passes at once, so the
// whole wait lasts about as long as the slowest of them. Without a VersionControlManager there is
// no version to wait for.
Routine LoaderWindow::WaitForServices() {
    co_await Until([] { return AdsNode::regionChecked; });
    Log::Info(this, "Region checked.");
    co_await Until([] { return !VersionControlManager::Instance() || VersionControlManager::Instance()->versionApplied; });
    Log::Info(this, "Version applied.");
    co_await Until([] { return BehaviorsManager::behaviorsInitialized; });
    Log::Info(this, "Behaviors initialized.");
}

void LoaderWindow::Finish(const Action<>& onLoaded) {
    EventsController::Fire(SceneLoadedEvent{});
    if (ProgressNode::GameProgressStats().IsFirstSession() && LevelRun::CanStart()) {  // a new player plays at once
        EventsController::Fire(GameStartEvent{SessionType::Main});
        EventsController::Fire(UpdateEntities{});
    }
    Log::Info(this, "Loading fully completed.");
    // The cover goes before onLoaded is called. If that starts another loading, Show switches the
    // cover on again, and hiding it afterwards would leave the new loading uncovered.
    Object().Root().SetActive(false);
    onLoaded();  // which may send the player on
}

// Content

Routine LoaderWindow::WaitForContent(std::string sceneName) {
    // Listens only while content is waited for, so a download that fails at another time opens no
    // window here.
    EventsController::Subscribe<&LoaderWindow::OnDownloadFailed>(this);
    if (IsHotel(sceneName)) co_await WaitForHotelContent();
    else co_await WaitForBundle(sceneName + "_Data");
    EventsController::Unsubscribe<&LoaderWindow::OnDownloadFailed>(this);
}

Routine LoaderWindow::WaitForHotelContent() {
    AddressableController* content = AddressableController::Instance();
    // Waits for the hotel in MaxLocation, whichever hotel's scene was asked for.
    const HotelName hotel = ProgressNode::Data().MaxLocation;
    if (!content || content->IsLocationLoaded(hotel)) co_return;
    Log::Info(this, EnumName(hotel) + " Bundle Not Loaded!");
    if (Application::HasInternet()) content->StartLocationLoadingCheck();
    else OfferRetry();
    // Asks for the content itself and not for the end of a download. A failure therefore doesn't
    // end the loop, and a later retry can still satisfy it; otherwise the routine has to be
    // stopped from outside.
    while (!content->IsLocationLoaded(hotel)) {
        ShowDownload();
        co_await NextFrame();
    }
    Log::Info(this, EnumName(hotel) + " Bundle Is Loaded");
}

Routine LoaderWindow::WaitForBundle(std::string name) {
    AddressableController* content = AddressableController::Instance();
    if (!content || content->IsBundleLoaded(name)) co_return;
    // Set before a retry can be offered, because OfferRetry, RetryDownload and ReturnToHotel all
    // choose their way by it.
    bundle = name;
    Log::Info(this, name + " Not Loaded!");
    if (Application::HasInternet()) content->StartLoadingSpecialBundle(name);
    else OfferRetry();
    while (!content->IsBundleLoaded(name)) {
        ShowDownload();
        co_await NextFrame();
    }
    bundle.clear();
    Log::Info(this, "Permanent Hotel Bundle Is Loaded");
}

void LoaderWindow::ChooseVehicle(const std::string& sceneName) {
    if (!onFoot || !balloon || !frontGarden) return;
    // By balloon only if both ends are hotels; to or from any other scene he goes on foot.
    const bool isFlight = IsHotel(Scenes::ActiveName()) && IsHotel(sceneName);
    onFoot->SetActive(!isFlight);
    balloon->SetActive(isFlight);
    frontGarden->SetActive(!isFlight);
    if (isFlight) SoundFXController::Play(SoundType::Balloon);
}

void LoaderWindow::ShowProgress(float completion) {
    if (!progressBar) return;
    progressBar->fillAmount = std::clamp(completion, 0.0f, 1.0f);
    if (!servantRunner) return;
    const auto bar = progressBar->Object().Rect()->WorldCorners();
    // Corners 0 and 2 are opposite ones, so their x values are the two ends of the bar. For a bar
    // from 100 to 500 that is filled to 0.25, the runner stands at 200.
    servantRunner->SetPosition({std::lerp(bar[0].x, bar[2].x, progressBar->fillAmount), servantRunner->Position().y});
}

// The latest download may be that of something else, or have failed: then nothing is on its way.
void LoaderWindow::ShowDownload() {
    // Needs no check for null, as both callers have already returned if there is no controller.
    const AddressableController* content = AddressableController::Instance();
    const bool isComing = !content->CheckBundleDownloadDone();
    // Half a download, 0.5, fills 0.5 * 0.9 = 0.45 of the bar.
    ShowProgress(isComing ? content->CheckBundleDownloadCompetition() * ShareOfDownload : 0);
    if (!loadingLabel) return;
    if (isComing) loadingLabel->SetText(Localization::Get("SplashTab/Downloading") + " " + content->GetBundleDownloadSize());
    else loadingLabel->SetKey("LoadingsTab/Loading");
}

void LoaderWindow::OnDownloadFailed(const AddressablesDownloadExceptionEvent&) { OfferRetry(); }

// Lies over the loading screen, which covers everything else. Only a start without the player's own hotel leads nowhere else.
void LoaderWindow::OfferRetry() {
    UIManager::Show<SomeErrorWindow>(Object().Rect(), [this](SomeErrorWindow& window) {
        const Action<> tryAgain = Bind<&LoaderWindow::RetryDownload>(this);
        // This case must be caught before GiveUp is offered: with an empty bundle ReturnToHotel
        // reads home->Name, and home is null if the active scene isn't a hotel.
        if (bundle.empty() && !IsHotel(Scenes::ActiveName())) return window.SetBlockClose(tryAgain);
        window.closeButton->Add(Bind<&LoaderWindow::GiveUp>(this));
        window.OfferRetry(tryAgain);
    });
}

void LoaderWindow::GiveUp() {
    loading.Stop();
    // The stopped routine doesn't reach the Unsubscribe at the end of WaitForContent, so it is
    // done here.
    EventsController::Unsubscribe<&LoaderWindow::OnDownloadFailed>(this);
    loading = StartRoutine(ReturnToHotel());
}

// Where the player has come from, or would be if he hadn't been sent elsewhere first.
Routine LoaderWindow::ReturnToHotel() {
    // Leaves only after the error window is gone.
    co_await Until([] { return !Scenes::FindFirst<SomeErrorWindow>(); });
    if (auto* performance = GamePerformanceManager::Instance()) performance->MarkAsLoading(false);
    const LocationSettings* home = LevelConfigManager::Instance()->GetLocationInfoBySceneName(Scenes::ActiveName());
    // Three ways back: a missing hotel means turning back to the one still active; a missing
    // bundle leaves that hotel as it was, so uncovering it is enough; and with no hotel active,
    // the selected one is loaded.
    if (bundle.empty()) TurnBack(home->Name);
    else if (home) Object().Root().SetActive(false);
    else ProgressNode::ChangeLocation(ProgressNode::CurrentSelectedLocation(), true);
}

void LoaderWindow::RetryDownload() {
    // Only starts the download. The waiting loop is still running and notices by itself when the
    // content is there.
    if (bundle.empty()) AddressableController::Instance()->StartLocationLoadingCheck();
    else AddressableController::Instance()->StartLoadingSpecialBundle(bundle);
}
