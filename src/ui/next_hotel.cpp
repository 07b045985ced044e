#include "ui/next_hotel.h"

#include "framework/levels/level_config_manager.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/location_config.h"
#include "profile/progress_node.h"
#include "ui/cross_promo_window.h"
#include "ui/no_levels_window.h"

const LocationSettings* FindNextHotel() {
    const LocationConfig* current = LocationConfig::Instance();
    return current ? LevelConfigManager::Instance()->GetLocationAfter(current->hotelName) : nullptr;
}

void MoveToNextHotel() {
    if (const LocationSettings* next = FindNextHotel(); next && !next->IsComingSoon) ProgressNode::ChangeLocation(next->Name, false);
}

const LocationSettings* FindHarderRounds() {
    if (!LevelConfigManager::Instance()->IsContentEnded()) return nullptr;
    for (const LocationsDataContainer& hotel : ProgressNode::Data().LocationsData) {
        const LocationSettings* settings = LevelConfigManager::Instance()->GetLocationInfoByName(hotel.LocationName);
        const bool isElsewhere = hotel.LocationName != ProgressNode::CurrentSelectedLocation();
        if (settings && isElsewhere && hotel.LocationUnlocked && !settings->IsComingSoon && !ProgressNode::IsLevelEndedInLocation(hotel)) return settings;
    }
    return nullptr;
}

void ShowWhatComesNext() {
    if (LevelConfigManager::Instance()->IsContentEnded() && !FindHarderRounds()) UIManager::Show<CrossPromoWindow>();
    else UIManager::Show<NoLevelsWindow>();
}
