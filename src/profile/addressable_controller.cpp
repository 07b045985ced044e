/*
 * Downloads the content of the hotels that the player has reached, one bundle after another, and
 * remembers what has arrived. The start of the cloud storage leads to Initialize, which locates
 * the common bundle and then starts the check of the hotels. Each check or special bundle goes
 * through Run and replaces the routine before it. They share the field download, whose error tells
 * them whether to go on.
 */
#include "profile/addressable_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/ui/localization.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"

REGISTER(AddressableController);

namespace {

void LogBundles(const std::string& message) { LogInfo("[AddressableController] " + message); }

// Hotels up to the highest one that the player has reached.
std::vector<HotelName> NeededHotels() {
    std::vector<HotelName> hotels;
    // The comparison relies on the order of the enumeration: a hotel further down counts as
    // reached later.
    for (const HotelName hotel : EnumValues<HotelName>())
        if (hotel != HotelName::None && hotel <= ProgressNode::Data().MaxLocation) hotels.push_back(hotel);
    return hotels;
}

// The first hotel itself comes with the game; what can be missing is its other face.
std::string LabelOf(HotelName hotel) { return hotel == HotelName::WestRoad ? "WestRoadAlternative" : EnumName(hotel); }

// Rounds to hundredths before formatting: 5500000 bytes are 5.245 megabytes and become 5.25.
std::string Megabytes(double bytes) { return Localization::Number(static_cast<float>(std::round(bytes / 1048576 * 100) / 100)); }

}  // namespace

void AddressableController::Wake() {
    DontDestroySingleton::Wake();
    // It counts as loaded from the start, so the check downloads nothing for it as long as it
    // stays in this set.
    loadedHotels = {HotelName::WestRoad};
    EventsController::Subscribe<&AddressableController::OnCloudStarted>(this);
}

void AddressableController::OnCloudStarted(const FirebaseStorageInitEvent&) { Initialize(); }

void AddressableController::Initialize() {
    LogBundles("Initialize AddressableController");
    LogBundles("Load common assets");
    ContentBundles::Locate("Common", Bind<&AddressableController::StartLocationLoadingCheck>(this));
}

void AddressableController::StartLocationLoadingCheck() { Run(CheckAllPreviousLocationsLoaded()); }
// This stops a check that is still running. By itself it fires no
// AddressablesDownloadCompleteEvent; only the check does.
void AddressableController::StartLoadingSpecialBundle(const std::string& bundleName) { Run(LoadSpecialBundle(bundleName)); }

// One at a time: the newest counts.
void AddressableController::Run(Routine routine) {
    // The old routine has to stop before the new one replaces download, or it would read the
    // result of a bundle that isn't its own.
    waitForDownload.Stop();
    waitForDownload = StartRoutine(std::move(routine));
}

Routine AddressableController::CheckAllPreviousLocationsLoaded() {
    LogBundles("Max hotel name " + EnumName(ProgressNode::Data().MaxLocation));
    for (const HotelName hotel : NeededHotels()) {
        if (IsLocationLoaded(hotel)) continue;
        co_await LoadBundle(LabelOf(hotel));
        // The first failure ends the check without the complete event. Hotels that arrived before
        // it stay in the set, so another check goes on with the one that failed.
        if (!download->error.empty()) co_return;
        loadedHotels.insert(hotel);
    }
    if (DecorationsNode::Data().PermanentHotelVisited && !IsBundleLoaded(PermanentHotelBundleName)) {
        co_await LoadSpecialBundle(PermanentHotelBundleName);
        if (!download->error.empty()) co_return;
    }
    // Comes as well if nothing was missing, so listeners can rely on it after each check that runs
    // through.
    EventsController::Fire(AddressablesDownloadCompleteEvent{});
}

// The label is taken by value, because the routine goes on after its caller has returned and a
// reference could be dead by then.
Routine AddressableController::LoadSpecialBundle(std::string label) {
    co_await LoadBundle(label);
    if (download->error.empty()) loadedBundles.insert(label);
}

Routine AddressableController::LoadBundle(std::string label) {
    LogBundles("Start downloading " + label);
    download = ContentBundles::Start(label);
    LogBundles("Size is " + std::to_string(download->total));
    LogBundles("Need update " + label);
    // A hold of its own keeps this download alive for the condition, even if the field is given
    // another one meanwhile.
    const std::shared_ptr<const ContentBundles::Download> running = download;
    co_await Until([&running] { return running->isDone; });
    if (download->error.empty()) {
        LogBundles("Completed downloading " + label);
    } else {
        LogBundles("Exception downloading " + label + " : " + download->error);
        // Fired here, so hotels and special bundles report a failure alike. The callers only look
        // at the error and stop.
        EventsController::Fire(AddressablesDownloadExceptionEvent{});
    }
}

bool AddressableController::HasLocationsToLoad() const {
    const std::vector<HotelName> hotels = NeededHotels();
    return std::any_of(hotels.begin(), hotels.end(), [&](HotelName hotel) { return !IsLocationLoaded(hotel); });
}

// With internet it counts as at hand though it isn't loaded yet. Without a controller nothing is
// checked, and the answer is yes.
bool AddressableController::IsPermanentHotelAtHand() {
    const AddressableController* content = Instance();
    return !content || content->IsBundleLoaded(PermanentHotelBundleName) || Application::HasInternet();
}

// Tells how much has arrived and the whole size: of 10485760 bytes at a progress of 0.25, these
// are 2.5 and 10 megabytes. Empty until a first download has begun; afterwards it describes the
// latest one, finished or not.
std::string AddressableController::GetBundleDownloadSize() const {
    if (!download) return "";
    const double total = static_cast<double>(download->total);
    return Localization::Format("SplashTab/DownloadSize", Megabytes(total * download->Progress()), Megabytes(total));
}
