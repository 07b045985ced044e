/*
 * Opens a hotel at a chosen level and makes the moves of a player in it. Open writes the level
 * into the profile, loads the scene and creates the view that the later moves share, so it has to
 * come first; StartLevel then begins play. Look and FindWork let ChooseTap and ChooseWork decide
 * on a move, while PickRoom takes the first room on offer. All three pass an index into the
 * chances to Tap, which finds the place and taps it.
 */
#include "stations/hotel_player.h"

#include <algorithm>

#include "app/level_player.h"
#include "app/tutorial_pupil.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/motion/tween.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/requests/request.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"
#include "ui/hud/camera_animation_controller.h"

namespace {

// Empty until Open has loaded a level, and made anew each time a hotel is opened.
std::optional<LevelView> hotel;  // the player knows it

bool IsLevelLoaded() { return GameSessionController::Instance() && GameSessionController::Instance()->IsLoadedLevel(); }

// Nobody moves behind the menu.
void WakeHotel() { Scenes::FindFirstInScene<CameraAnimationController>()->HideElements(false); }

// No chance means no tap. A place with a room picker is tapped as a room, even if a station is
// there too.
void Tap(std::optional<int> chance) {
    if (!chance) return;
    SceneObject& place = *hotel->TargetOf(*chance).place;
    if (RoomPicker* room = place.GetComponent<RoomPicker>()) room->OnMouseTapBehavior();
    else if (PlayableEntity* station = place.GetComponent<PlayableEntity>()) station->OnMouseTapBehavior(true);
}

}  // namespace

void HotelPlayer::Open(int level, HotelName name) {
    GameProgressStats& progress = ProgressNode::GameProgressStats();
    progress = LevelConfigManager::Instance()->GetLevelByNumberInDifficulty(name, LevelDifficulty::Starting, level);
    // Counted from zero, so level 4 is stored as 3.
    progress.LocationTotalLevel = level - 1;
    ProgressNode::Data().CurrentLocation = name;
    LocationsDataContainer& place = *ProgressNode::GetLocationDataByName(name);
    place.LocationProgress = ProgressNode::Data().gameProgressStats;
    place.LocationUnlocked = true;
    ProgressNode::Data().CurrentLocation = name;
    TutorialPupil::KnowAll();
    Scenes::Load(LevelConfigManager::Instance()->GetLocationInfoByName(name)->LocationMainScene);
    // Runs up to 20 seconds of frames, about 1200 at 60 a second, and stops as soon as the level
    // is loaded.
    for (double time = 0; time < 20 && !IsLevelLoaded(); time += 1.0 / 60) Frame::Run(1.0 / 60);
    if (!IsLevelLoaded()) throw std::runtime_error("the hotel doesn't open; the log says why");
    WakeHotel();
    hotel.emplace();
}

void HotelPlayer::StartLevel() {
    EventsController::Fire(PreGameStartEvent{});
    EventsController::Fire(GameStartEvent{});
    EventsController::Fire(UpdateEntities{});
    Tween::KillAll("GameStart");  // the goals need no introduction
    WakeHotel();
    GameSessionController::Instance()->BeginLevel();
}

void HotelPlayer::Look(const std::string& unknownItem) {
    LevelSight sight = hotel->Look();
    for (Chance& chance : sight.chances)
        if (chance.item == unknownItem) chance.stock = 0;
    Tap(ChooseTap(sight, *PlayerSkill::Find("perfect"), 1));
}

void HotelPlayer::FindWork() { Tap(ChooseWork(hotel->Look())); }

void HotelPlayer::PickRoom() {
    const std::vector<Chance>& chances = hotel->Look().chances;
    const auto room = std::find_if(chances.begin(), chances.end(), [](const Chance& chance) { return chance.kind == Chance::Kind::PickRoom; });
    // Tap expects a position in the list, which is the distance from its start. If no room is
    // offered, nothing is tapped.
    if (room != chances.end()) Tap(static_cast<int>(room - chances.begin()));
}

Guest* HotelPlayer::WaitingAt(const ReceptionPart& part) { return part.guestsQueue->GetFirstInQueue(&Guest::CanBeServed); }
