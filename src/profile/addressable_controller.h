#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "framework/core/dont_destroy_singleton.h"
#include "platform/content_bundles.h"
#include "shared/hotel_name.h"

struct FirebaseStorageInitEvent;

// Sees to it that the content of every hotel that the player has reached is on the phone. It begins once the cloud has
// started, and says with AddressablesDownloadCompleteEvent that all is there, or with
// AddressablesDownloadExceptionEvent that something isn't: then the screens offer to try again.
class AddressableController : public DontDestroySingleton<AddressableController> {
public:
    static constexpr const char* PermanentHotelBundleName = "Hotel_Permanent_Data";

    void Initialize();  // by itself, once the cloud has started
    void StartLocationLoadingCheck();
    void StartLoadingSpecialBundle(const std::string& bundleName);

    bool IsLocationLoaded(HotelName hotel) const { return loadedHotels.contains(hotel); }
    bool IsBundleLoaded(const std::string& name) const { return loadedBundles.contains(name); }
    bool HasLocationsToLoad() const;
    static bool IsPermanentHotelAtHand();  // it is on the phone, or can be fetched
    void MakeLocationNotLoaded(HotelName hotel) { loadedHotels.erase(hotel); }  // the next check loads it

    // Of the latest download.
    float CheckBundleDownloadCompetition() const { return download ? download->Progress() : 0; }
    bool CheckBundleDownloadDone() const { return download && download->isDone; }
    std::string GetBundleDownloadSize() const;  // "3/12 Mb"

protected:
    void Wake() override;

private:
    void OnCloudStarted(const FirebaseStorageInitEvent& event);
    Routine CheckAllPreviousLocationsLoaded();
    Routine LoadBundle(std::string label);  // sets `download`, which has an error or not
    Routine LoadSpecialBundle(std::string label);
    void Run(Routine routine);

    std::set<HotelName> loadedHotels;  // in this run; the first one comes with the game
    std::set<std::string> loadedBundles;
    std::shared_ptr<ContentBundles::Download> download;
    RoutineHandle waitForDownload;

    DESCRIBE(AddressableController, (Component), ())
};
