#include "ui/next_hotel.h"

#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/location_config.h"
#include "profile/progress_node.h"

const LocationSettings* FindNextHotel() {
    const LocationConfig* current = LocationConfig::Instance();
    return current ? LevelConfigManager::Instance()->GetLocationAfter(current->hotelName) : nullptr;
}

void MoveToNextHotel() {
    if (const LocationSettings* next = FindNextHotel(); next && !next->IsComingSoon) ProgressNode::ChangeLocation(next->Name, false);
}
