/*
 * Keeps a rewarded video loaded and turns the ad service's callbacks into an answer for whoever
 * asked. The behaviours' event starts the service; once that is ready, the ad unit comes from the
 * config or from the segmentation, and LoadVideo uses it. TryShowRewardedVideo stores the video's
 * id, the callback and the time before the ad is shown, because the later callbacks read them.
 * Consent runs beside this: CheckConsent shows the window or goes straight to OnGdprAgreed, whose
 * event the recommendations wait for.
 */
#include "services/max_controller.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_loader.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "platform/install_attribution.h"
#include "platform/report_service.h"
#include "profile/ads_node.h"
#include "profile/analytics_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(MaxController);

namespace {
constexpr double SecondsBeforeRetry = 3;
}

MaxController& MaxController::Instance() {
    MaxController* controller = DontDestroySingleton::Instance();
    return controller ? *controller : SceneObject::Create("MaxController").AddComponent<MaxController>();
}

void MaxController::Start() { EventsController::Subscribe<&MaxController::OnBehaviorsInitialized>(this); }

// Only the published application may show videos.
void MaxController::OnBehaviorsInitialized(const BehaviorsInitializedEvent&) {
    const AdsConfig::MaxSettingsConfig& settings = AdsConfigManager::Main().MaxSettings;
    LogInfo("Initializing videos");
    // Under another identifier the service isn't started here, so the ad unit stays empty and
    // IsRewardedVideoAvailable says false outside the editor.
    if (Application::Identifier() == settings.InitBundle) AdService::Initialize(settings.MaxSdkKey, static_cast<AdListener*>(this));
    else LogInfo("There are no videos: they belong to " + settings.InitBundle);
}

void MaxController::OnSdkInitialized() {
    // Set before the branch, because both ways use it: it is loaded as it is, or handed to the
    // segmentation's Init. The second way loads nothing until one of the segmentation's callbacks
    // comes.
    _rewardedAdUnitId = AdsConfigManager::Main().MaxSettings.GetActualAdUnitId();
    const auto* segmentation = BehaviorsManager::GetBehavior<MaxAdUnitsSegmentationBehavior>();
    if (segmentation && segmentation->Enabled) InitializeSegmentation();
    else SetDefaultMaxSettings();
}

void MaxController::SetDefaultMaxSettings() {
    LogInfo("Videos come from their usual unit");
    LoadVideo();
}

void MaxController::InitializeSegmentation() {
    _segmentation = std::make_unique<Segmentation>();
    // Added before Init, so that an id redefined while Init runs isn't missed.
    _segmentation->OnIdRedefined.Add(Bind<&MaxController::SetNewRewardedUnitId>(this));
    _segmentation->Init(Bind<&MaxController::SetAdUnitsWithMediationScript>(this), InstallAttribution::InstallationId(), _rewardedAdUnitId, FunnelAppID);
}

void MaxController::SetNewRewardedUnitId(const std::string& newRewardedId) {
    _rewardedAdUnitId = newRewardedId;
    _newAdUnit = true;
    _segmentation->OnIdRedefined.RemoveAll();
    LoadVideo();
}

void MaxController::SetAdUnitsWithMediationScript() {
    // An id from SetNewRewardedUnitId goes before the script's. If it came first, _newAdUnit is
    // already true and the id stays; otherwise GetUnitId gives it, and the flag is set so that a
    // second call keeps it.
    if (!std::exchange(_newAdUnit, true)) _rewardedAdUnitId = _segmentation->GetUnitId();
    LogInfo("_rewardedAdUnitId after SetAdUnits = " + _rewardedAdUnitId);
    LoadVideo();
}

void MaxController::LoadVideo() { AdService::LoadRewardedAd(_rewardedAdUnitId); }

void MaxController::OnRewardedLoadFailed(int errorCode) {
    Log::Error(this, "No video could be loaded: " + std::to_string(errorCode));
    // Failures during the wait share one retry. A load that fails after the wait has ended starts
    // another, so the tries go on without a limit.
    if (!_retry.IsRunning()) _retry = StartRoutine(TryToLoadVideo());
}

Routine MaxController::TryToLoadVideo() {
    co_await RealSeconds(SecondsBeforeRetry);
    LoadVideo();
}

bool MaxController::IsRewardedVideoAvailable() const {
    // The editor needs no video, since TryShowRewardedVideo gives the reward there at once.
    // Elsewhere the service is asked about the unit only once it is initialized and an id is
    // known.
    return Application::IsEditor() || (AdService::IsInitialized() && !_rewardedAdUnitId.empty() && AdService::IsRewardedAdReady(_rewardedAdUnitId));
}

void MaxController::TryShowRewardedVideo(const std::string& videoId, Action<AdState> onVideoFinished) {
    if (Application::IsEditor()) return onVideoFinished(AdState::RewardReceived);
    if (!IsRewardedVideoAvailable()) {
        ReportService::Send(ReportService::Name::Backend, "Ads_FailedToStartVideo", {{"VideoId", videoId}});
        LogError("Can't show rewarded video: video is not available.");
        return onVideoFinished(AdState::AdNotAvailable);
    }
    // Checked after the availability, so a player who skips ads is also rewarded only while a
    // video is ready. The callback runs before the video is counted as watched.
    if (SettingsNode::SkipAds()) {
        onVideoFinished(AdState::RewardReceived);
        return AdsNode::RewardVideoWatched();
    }
    LogInfo("Video rewarded " + videoId + " clicked, starting counting delay");
    _videoId = videoId;
    _onRewardedAdFinished = std::move(onVideoFinished);
    _requested = Clock::Now();
    ReportService::Send(ReportService::Name::Backend, "Ads_StartedVideo", {{"VideoId", videoId}});
    EventsController::Fire(AdStartedEvent{});
    AdService::ShowRewardedAd(_rewardedAdUnitId);
}

// The member is emptied before the call, so a callback that asks for the next video can store a
// new one without losing it.
void MaxController::Answer(AdState state) { std::exchange(_onRewardedAdFinished, nullptr)(state); }

// The number sent is the wait between request and display: asked for at 100.0 and shown at 101.5,
// it is 1.5.
void MaxController::OnRewardedAdDisplayed() { AnalyticsManager::SendEventRewardedStart(_videoId, static_cast<float>(Clock::Now() - _requested)); }

void MaxController::OnRewardedAdRewarded(const std::string& reward) {
    ReportService::Send(ReportService::Name::Backend, "Ads_VideoRewardReceived", {{"VideoRewardReceived", reward}});
    EventsController::Fire(AdFinishedEvent{});
    const std::string videoId = _videoId;  // whoever is answered may ask for the next one
    Answer(AdState::RewardReceived);
    SendRewardFinishedEvent(videoId);
    AdsNode::RewardVideoWatched();
}

void MaxController::OnRewardedAdDismissed() {
    LoadVideo();
    EventsController::Fire(AdFinishedEvent{});
    Answer(AdState::RewardDeclined);
}

// To the caller this looks like a dismissal; only the report carries the error code.
void MaxController::OnRewardedAdFailed(int errorCode) {
    ReportService::Send(ReportService::Name::Backend, "Ads_VideoRewardFailed", {{"VideoRewardFailed", "ErrorCode:" + std::to_string(errorCode)}});
    LoadVideo();
    EventsController::Fire(AdFinishedEvent{});
    Answer(AdState::RewardDeclined);
}

void MaxController::SendRewardFinishedEvent(const std::string& videoId) {
    const std::string& config = LevelConfigLoader::Instance().currentActiveConfig;
    // Inside an event the level comes from the current session and the event's name goes along,
    // empty if LastGameEventData gives null. Outside, the level comes from the overall progress.
    if (GameEventsNode::IsInsideEvent()) {
        const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
        AnalyticsManager::SendEventRewardedFinish(videoId, GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel, config, "event",
                                                  event ? EnumName(event->eventName) : "");
    } else {
        AnalyticsManager::SendEventRewardedFinish(videoId, ProgressNode::TotalLevelsPassed(), config, "", "");
    }
    const AnalyticsDataContainer& analytics = AnalyticsNode::Data();
    if (analytics.IsFirstDayRewardsEventAvailable) AnalyticsManager::SendEventRewardedWatchedDay0(analytics.RewardedVideoWatched);
}

void MaxController::CheckConsent() {
    if (AdsNode::Data().GdprAgreementAccepted) OnGdprAgreed();
    else UIManager::Show(WindowsEnum::GdprWindow);
}

void MaxController::OnGdprAgreed() {
    // The ad service is told and the consent saved before the event is fired, whose handler in the
    // recommendations manager starts the tracker and may send at once.
    AdService::SetHasUserConsent(true);
    AdsNode::GdprAgreementAccept();
    EventsController::Fire(OnGdrpAccepted{});
}
