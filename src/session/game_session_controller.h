#pragma once

#include <map>
#include <memory>
#include <string>

#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/level_run.h"
#include "gameplay/hotel/hotel_scene.h"
#include "profile/firebase_storage_manager.h"

class BehaviorTree;
class GameUIController;
class LevelSuccessWindow;
class ScriptableObjectContainer;
struct LevelFile;
struct LevelSettings;

// Starts every hotel scene and runs its levels: loads the level's file, hands it to the director, watches the goals,
// and ends the level as won, lost, given up or left. Its code lies in three files: loading, running, leaving.
class GameSessionController : public HotelScene, public LevelRun {
public:
    static GameSessionController* Instance() { return dynamic_cast<GameSessionController*>(HotelScene::Instance()); }

    // Set in the scene.
    SoundType gameplaySound = SoundType::Gameplay_Music;
    Ref<GameUIController> gameUiController;  // found if the scene leaves it out
    Ref<BehaviorTree> _mainTree;             // runs the tree of the level's file
    Ref<ScriptableObjectContainer> _configs;  // what the level's file may name

    const RegularGuestsConfig* RegularGuests() const override;
    bool IsLoadedLevel() const { return _isLoadedLevel; }

    // The level at which the player stands.
    void LoadCurrentLevel();
    void LoadSessionLevel();                // unless it is loaded
    void BeginLevel();                      // the animation into the level has ended
    void OverrideLevelDirectorFromTutor();  // the tutorial part is over: the level itself follows

    // For developers: levels whose directors are templates with settings of their own (data/templates/LevelBehaviours).
    // The first makes them for the current level, the second puts them in charge.
    void LoadPrefabs();
    void ResetPrefabs();
    GameSessionSetup* TutorDirector() const;  // those made, or none
    GameSessionSetup* GameDirector() const override;
    bool HaveCachedEventLevel() const;
    void ClearEventsCache() { _downloadedLevels.erase(LevelType::Event); }

protected:
    void Wake() override;
    void Enabled() override;
    void Destroyed() override { Forget(); }
    void ApplicationPaused(bool paused) override;
    void ApplicationQuit() override;

private:
    // Where a level's file comes from, and what it holds once it is there.
    struct LevelSource {
        std::string scene, name;
        LevelType type = LevelType::Normal;
        std::string path;                 // of the game's own copy
        std::shared_ptr<LevelFile> file;  // none until it has arrived
        bool isOnItsWay = false;
    };

    // Loading
    void PrepareFirstStart();
    void ChooseMusic();
    void Fetch(LevelSource& source);
    void OnDownloaded(int load, bool isTutor, const std::string& text);
    void OnDownloadFailed(int load, bool isTutor, FirebaseStorageManager::Failure failure);
    void ReadBuilt(LevelSource& source);
    void OnFileReady(LevelSource& source);
    LevelSource& PlayedPart();  // the tutorial part comes first
    void Build(const LevelSource& source);
    void RunTree(std::shared_ptr<LevelFile> file);
    void Reset();
    void PrepareDirector();
    void SetActiveLevelDirector(GameSessionSetup& director, bool afterTutor);

    // Running
    void OnStartLevel(const GameStartEvent& event);
    bool PrepareStart();
    bool LoadForStart();
    Routine LevelStartingLogic();
    Routine LevelStartEventDelayed();
    void OnGoalUpdate(const LevelGoalUpdateEvent& event);
    void GameEnd(const GameFinishedEvent& event);
    Routine ResolveDelayed(bool win);
    void ResolveWonLevel();
    void ResolveLostLevel();
    void RewardMainLevel();
    void RewardEventLevel();
    void GiveGold();
    void StopWatching();
    void ForgetDownloads();
    void ShowSuccess(LevelSuccessWindow& window, const LevelSettings* level, bool mayDouble, int starsBefore, bool givesKeys);
    void SetPlaying(bool playing);

    // Leaving
    void OnContinueLevel(const GameContinue& event);
    void OnGiveupLevel(const GameGiveup& event);
    void ForceEnd(const GameForceQuitEvent& event);
    bool PayEarly();
    void ContinueDirector();
    void StopLevelRoutines();
    void ClearAllGuestsOnScene();
    void ReturnToMenu();
    void CountTry();

    LevelSource _mainLevel, _tutorialLevel;              // the second one has no name where the level has no tutorial part
    std::map<LevelType, LevelSource> _downloadedLevels;  // the last of each kind, until it is won
    std::shared_ptr<LevelFile> _builtFile;               // what the tree runs now
    std::string _missingLevel;                           // the path of one that neither the cloud nor the game has
    SoundType _hotelMusic = SoundType::Unknown, _hotelLevelMusic = SoundType::Unknown;
    int _load = 0;                                       // an answer to an earlier one comes too late

    bool _isLoadedLevel = false;
    bool _levelFinished = false;
    bool _firstStart = false;  // the very first level of the game is about to be played

    GameProgressStats _currentGameProgressStats;  // where the player stood when the level was prepared
    int _totalEarnedGold = 0;

    RoutineHandle _startLevel, _overrideDirector;
    RoutineHandle _endLevel;  // ends with its level: it must not reach into the next one
    Ref<SceneObject> _spawnedTutorialLevelDirector, _spawnedBaseLevelDirector;

    DESCRIBE(GameSessionController, (HotelScene), (gameplaySound, gameUiController, _mainTree, _configs, LoadCurrentLevel, BeginLevel,
                                                   OverrideLevelDirectorFromTutor, LoadPrefabs, ResetPrefabs))
};
