/*
 * Works out where play goes on after the current hotel, by walking the catalogue onward from the
 * hotel in the scene. The search for more levels builds on that neighbour and on the saved
 * progress, and what is shown depends on whether the search finds a hotel. Nothing is kept between
 * calls, so each one sees the progress as it stands.
 */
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

namespace {

bool HasLevelsLeft(const LocationSettings& hotel) {
    return !hotel.IsComingSoon && !ProgressNode::IsLevelEndedInLocation(*ProgressNode::GetLocationDataByName(hotel.Name));
}

}  // namespace

MoreLevels FindMoreLevels() {
    const LevelConfigManager& catalogue = *LevelConfigManager::Instance();
    // Won hotels are skipped, but the first one still being built ends the walk, and what lies
    // behind it isn't looked at here.
    for (const LocationSettings* hotel = FindNextHotel(); hotel && !hotel->IsComingSoon; hotel = catalogue.GetLocationAfter(hotel->Name))
        if (HasLevelsLeft(*hotel)) return {hotel};
    // Starts again from the top of the catalogue, so hotels before this one count too, if they are
    // unlocked.
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations) {
        const bool isElsewhere = hotel.Name != ProgressNode::CurrentSelectedLocation();
        if (isElsewhere && ProgressNode::GetLocationDataByName(hotel.Name)->LocationUnlocked && HasLevelsLeft(hotel)) return {&hotel, true};
    }
    return {};
}

void ShowWhatComesNext() {
    if (FindMoreLevels().hotel) UIManager::Show<NoLevelsWindow>();
    else UIManager::Show<CrossPromoWindow>();
}
