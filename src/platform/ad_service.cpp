/*
 * Plays an advertising service for a single listener. Loading puts a unit into the ready set;
 * showing takes it out and starts the film, whose end comes back through OnFilmEnded. Answers
 * arrive later and use whichever listener is set by then, so it is checked again each time.
 */
#include "platform/ad_service.h"

#include <set>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/text.h"
#include "platform/ad_film.h"
#include "platform/debug_console.h"
#include "platform/stand_in.h"

namespace {

constexpr double LoadPatience = 30, ShowPatience = 5;  // seconds

enum Error { NoFill = 204, NotReady = -24, NotShown = -1 };

const StandIn standIn("videos");
Ref<AdListener> listener;
bool isInitialized = false;
std::set<std::string> ready;  // units

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    listener = nullptr;
    isInitialized = false;
    ready.clear();
});

void OnFilmEnded(bool wasWhole) {
    // The reward comes before the dismissal; a film closed early brings the dismissal alone.
    if (wasWhole && listener) listener->OnRewardedAdRewarded("1 reward");
    if (listener) listener->OnRewardedAdDismissed();
}

}  // namespace

void AdService::Initialize(const std::string&, Ref<AdListener> newListener) {
    listener = newListener;
    Jobs::OnMainThread([] {
        // Set before the listener hears of it, so IsInitialized is already true inside
        // OnSdkInitialized.
        isInitialized = true;
        if (listener) listener->OnSdkInitialized();
    });
}

bool AdService::RequestAdvertisingId(Action<const std::string&> done) {
    Jobs::OnMainThread([done = std::move(done)] { done(Application::DeviceId()); });
    return true;
}

bool AdService::IsInitialized() { return isInitialized; }

void AdService::SetHasUserConsent(bool hasConsent) { LogInfo(std::string("[AdService] the player ") + (hasConsent ? "consents" : "doesn't consent")); }

void AdService::LoadRewardedAd(const std::string& unit) {
    standIn.Answer(LoadPatience, [unit](StandIn::Outcome outcome) {
        // Kept even without a listener, and before it is told. A unit loaded twice is still one
        // entry, so a single showing uses it up.
        if (outcome == StandIn::Outcome::Ok) ready.insert(unit);
        if (!listener) return;
        if (outcome == StandIn::Outcome::Ok) listener->OnRewardedLoaded();
        else listener->OnRewardedLoadFailed(NoFill);
    });
}

bool AdService::IsRewardedAdReady(const std::string& unit) { return ready.contains(unit); }

void AdService::ShowDebugger() {
    DebugConsole::SetShown(true);
    LogInfo(std::string("[AdService] ") + (IsInitialized() ? "initialized" : "not initialized") +
            ", units with a video: " + Join({ready.begin(), ready.end()}, ", "));
}

void AdService::ShowRewardedAd(const std::string& unit) {
    // Used up at once, not when the answer comes: a second call for the same unit gets NotReady
    // unless it was loaded again in between. A showing that fails costs the video too.
    const bool wasReady = ready.erase(unit) > 0;
    standIn.Answer(ShowPatience, [wasReady](StandIn::Outcome outcome) {
        if (!listener) return;
        if (!wasReady || outcome != StandIn::Outcome::Ok) return listener->OnRewardedAdFailed(wasReady ? NotShown : NotReady);
        AdFilm::Play(Bind<&OnFilmEnded>());
        listener->OnRewardedAdDisplayed();
    });
}
