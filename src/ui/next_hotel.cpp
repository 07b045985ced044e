#include "ui/next_hotel.h"

#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/location_config.h"
#include "profile/progress_node.h"

const LocationSettings* FindNextHotel() {
    const LocationConfig* current = LocationConfig::Instance();
    return current ? LevelConfigManager::Instance()->GetLocationInfoByName(static_cast<HotelName>(static_cast<int>(current->hotelName) + 1)) : nullptr;
}

void MoveToNextHotel(Action<> onThere) {
    if (const LocationSettings* next = FindNextHotel(); next && !next->IsComingSoon) ProgressNode::ChangeLocation(next->Name, false, std::move(onThere));
}
