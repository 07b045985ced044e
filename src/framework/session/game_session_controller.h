#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/core/callbacks.h"
#include "events/records/level_events.h"
#include "framework/core/mono_start_controller.h"

class BehaviorTree;
class GameSessionSetup;
class GameUIController;
class GuestRoom;
class LocationConfig;
struct RegularGuestsConfig;
struct SessionSettings;

// Starts every hotel scene and runs its levels: loads the level's file, hands it to the director, watches the goals,
// and ends the level as won, lost, given up or left.
class GameSessionController : public MonoStartControllerOf<GameSessionController> {
public:
    using Game_Clear = ::Game_Clear;
    using LocationInited = ::LocationInited;

    // Set in the scene.
    SoundType gameplaySound = SoundType::Gameplay_Music;
    Ref<LocationConfig> locationConfig;
    Ref<GameUIController> gameUiController;  // found if the scene leaves it out
    Ref<BehaviorTree> _mainTree;             // runs the tree of the level's file
    Ref<GameSessionSetup> _currentDirector;
    Ref<SceneObject> _spawnObject;           // where guests appear

    Ref<GameSessionSetup> CurrentDirector() const { return _currentDirector; }
    Ref<SceneObject> SpawnPoint() const { return _spawnObject; }

    Callbacks<GuestRoom&> OnRoomCurrentGuestChanged;

    std::shared_ptr<SessionSettings> _mainData;  // what the level's file says, also while its tutorial runs
    const RegularGuestsConfig* RegularGuests() const;  // the level's regular customers, or none without a level

    bool IsPlaying() const { return _isPlaying; }
    void SetIsPlaying(bool playing);  // once play is over, the staff have nothing more to do
    bool IsTutorActive = true;        // the level's tutorial part is running
    bool IsEventLevelLoaded = false;
    bool IsLevelStarted = false;      // from the animation into the level to the one out of it
    bool IsLoadedLevel() const { return _isLoadedLevel; }

    // What the level has brought so far.
    int CoinsEarned = 0, LikesCollected = 0, StarsCollected = 0, ColorCoincidenceCollected = 0;

    // Of the level that has just ended.
    bool WasGoalActiveOnLevel(LevelGoalType type) const {
        const auto found = _goalsActivityMap.find(type);
        return found != _goalsActivityMap.end() && found->second;
    }

    // The level at which the player stands.
    void LoadCurrentLevel();
    void BeginLevel();                      // the animation into the level has ended
    void OverrideLevelDirectorFromTutor();  // the tutorial part is over: the level itself follows

private:
    bool _isPlaying = false;
    bool _isLoadedLevel = false;
    std::map<LevelGoalType, bool> _goalsActivityMap;

    DESCRIBE(GameSessionController, (MonoStartController), (gameplaySound, locationConfig, gameUiController, _mainTree, _currentDirector, _spawnObject))
};
