/*
 * Chooses between no instant cleaning and two degrees of it, and puts the matching tutorial on
 * level 17. GetSettings builds the limits anew for each call from the group and the current hotel,
 * and the analytics parameters add how often cleaning was shown and used.
 */
#include "framework/levels/level_config_manager.h"
#include "profile/analytics_node.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"

void InstantCleaningBehavior::CheckForEnable() {
    Enabled = true;
    LevelConfigManager::Instance()->Patch(Bind<&InstantCleaningBehavior::PutTutorial>(this));
}

// Also for those who don't take part.
void InstantCleaningBehavior::PutTutorial(LevelConfig& catalogue) {
    // A catalogue with fewer than 17 levels is left as it is.
    if (LevelSettings* level = FindLevel(catalogue, 17)) level->TutorBehavior = GetCurrentGroupType() == GroupType::A_no_cleaning ? "" : "Level_17_Fast_Clean";
}

// Price and patience are the hotel's.
InstantCleaningSettings InstantCleaningBehavior::GetSettings() const {
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    // Without data for the hotel the caller gets default settings, whatever the group.
    if (!hotel) return {};
    const bool isRare = GetCurrentGroupType() == GroupType::B_3_active_request;
    InstantCleaningSettings settings;
    settings.IsEnabled = GetCurrentGroupType() != GroupType::A_no_cleaning;
    settings.GemPricePerClean = hotel->InstantCleaning.GemPricePerClean;
    settings.ShowBubbleSettings = hotel->InstantCleaning.ShowBubbleSettings;
    // The rare group gets one cleaning per level instead of five, and needs three open requests
    // instead of two.
    settings.MaxCleaningsPerLevel = isRare ? 1 : 5;
    settings.MinimumCountOfDirtyRoom = 1;
    settings.MinimumCountOfGuestsWaitForCheckIn = 1;
    settings.MinimumCountOfNotCheckIneRequests = isRare ? 3 : 2;
    return settings;
}

void InstantCleaningBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const {
    parameters.emplace_back("Clean_show", std::to_string(AnalyticsNode::Data().CleanIsShown));
    parameters.emplace_back("Clean_use", std::to_string(AnalyticsNode::Data().CleanIsUsed));
}
