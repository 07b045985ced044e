// How a script gets to another hotel: jump.

#include "app/script_player.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "framework/levels/level_config_manager.h"
#include "meta/cheats/cheats_utils.h"

namespace {

const LocationSettings& FindHotel(const std::string& name) {
    const std::optional<HotelName> hotel = ParseEnum<HotelName>(name, true);
    const LocationSettings* settings = hotel ? LevelConfigManager::Instance()->GetLocationInfoByName(*hotel) : nullptr;
    if (!settings) throw ScriptError("there is no hotel " + name);
    if (settings->IsComingSoon) throw ScriptError(name + " isn't open yet");
    return *settings;
}

// jump HOTEL LEVEL: the profile stands there as if all before had been won; the level counts through the hotel, from 1.
void Jump(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.size() != 2) throw ScriptError("takes a hotel and a level");
    const LocationSettings& hotel = FindHotel(arguments[0]);
    int level = static_cast<int>(ScriptPlayer::Number(arguments[1]));
    for (const DifficultyChapters& difficulty : hotel.Difficulties) {
        const int count = LevelCount(difficulty.Chapters);
        if (level >= 1 && level <= count) {
            CheatsUtils::SetLevel(hotel.Name, difficulty.Difficulty, level);
            if (Scenes::ActiveName() != "GameStart") Scenes::Load("StartScreen");
            return player.Run("home");
        }
        level -= count;
    }
    throw ScriptError(arguments[0] + " has no such level");
}

[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("jump", Jump);

}  // namespace
