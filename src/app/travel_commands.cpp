// How a script gets to another hotel: travel, jump.

#include "app/finger.h"
#include "app/script_player.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/level_config_manager.h"
#include "meta/cheats/cheats_utils.h"
#include "meta/menu/locations_map_element.h"
#include "meta/menu/locations_map_window.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

namespace {

const LocationSettings& FindHotel(const std::string& name) {
    const std::optional<HotelName> hotel = ParseEnum<HotelName>(name, true);
    const LocationSettings* settings = hotel ? LevelConfigManager::Instance()->GetLocationInfoByName(*hotel) : nullptr;
    if (!settings) throw ScriptError("there is no hotel " + name);
    if (settings->IsComingSoon) throw ScriptError(name + " isn't open yet");
    return *settings;
}

// travel HOTEL: by the map, as a player would. A first tap takes what the hotel has earned.
void Travel(ScriptPlayer& player, const Arguments& arguments) {
    constexpr double Appearance = 0.6, Collecting = 2;  // seconds
    if (arguments.size() != 1) throw ScriptError("takes a hotel");
    const HotelName hotel = FindHotel(arguments[0]).Name;
    if (!player.Holds("menu")) throw ScriptError("the menu isn't ready; say home first");
    if (!ProgressNode::GetLocationDataByName(hotel)->LocationUnlocked) throw ScriptError(arguments[0] + " is still locked");
    player.Run("tap places/map");
    player.Wait(Appearance);
    for (auto* map = Scenes::FindFirst<LocationsMapWindow>(); map && !map->IsLeaving(); map = Scenes::FindFirst<LocationsMapWindow>()) {
        const SceneObject& tile = map->ScrollTo(hotel).Object();
        player.RunFrame();
        const std::optional<Vec2> place = Finger::FindPlace(tile);
        if (!place) throw ScriptError("something lies over the hotel");
        player.Touch(*place);
        player.Wait(Collecting);
    }
    player.Run("home");
}

// It has just begun, and the player goes there.
void JumpIntoEvent(ScriptPlayer& player, GameEventName event, int level) {
    const GameEventsConfig::EventConfig* config = GameEventsConfigManager::Instance()->GetEventConfig(event);
    if (!config || level < 1 || level > LevelCount(config->EventChapters)) throw ScriptError(EnumName(event) + " has no such level");
    player.Run("home");
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::ReturnToMainLocation();
    player.Run("home");
    GameEventsNode::SetGameEventStateWithCheats(event, EventState::InProgress);
    CheatsUtils::SetEventProgress(event, level - 1);
    GameEventsNode::GoToEventLocation();
    player.Wait(1);
    player.Run("home");
}

// jump HOTEL LEVEL: the profile stands there as if all before had been won; the level counts through the hotel, from 1.
// A live event can be named in its place.
void Jump(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.size() != 2) throw ScriptError("takes a hotel or a live event, and a level");
    if (const auto event = ParseEnum<GameEventName>(arguments[0], true))
        return JumpIntoEvent(player, *event, static_cast<int>(ScriptPlayer::Number(arguments[1])));
    const LocationSettings& hotel = FindHotel(arguments[0]);
    int level = static_cast<int>(ScriptPlayer::Number(arguments[1]));
    for (const DifficultyChapters& difficulty : hotel.Difficulties) {
        const int count = LevelCount(difficulty.Chapters);
        if (level >= 1 && level <= count) {
            GameEventsNode::BeginOutsideEvent();  // else the next start would lead back to where he came from
            CheatsUtils::SetLevel(hotel.Name, difficulty.Difficulty, level);
            if (Scenes::ActiveName() != "GameStart") Scenes::Load("StartScreen");
            return player.Run("home");
        }
        level -= count;
    }
    throw ScriptError(arguments[0] + " has no such level");
}

[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("travel", Travel) && ScriptPlayer::AddCommand("jump", Jump);

}  // namespace
