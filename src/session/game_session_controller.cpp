// Opening a hotel and loading its level.

#include "session/game_session_controller.h"

#include <utility>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "framework/config/game_events_config.h"
#include "framework/config/resource_config.h"
#include "framework/levels/cloud_level_downloader.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/services/game_prefs.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/timers_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/global_pool.h"
#include "gameplay/requests/requests_queue.h"
#include "gameplay/upgrades/game_entities_links.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/skins_manager.h"
#include "session/level_file.h"
#include "session/scriptable_object_container.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/game_ui_controller.h"

// Loads the level at which the player stands and makes the hotel ready to play it. Wake calls
// LoadCurrentLevel, which names the sources of the main part and of the tutorial part; Fetch gets
// the main file first, and OnFileReady then asks for the tutorial, so that Build waits for the
// part that is played first. Build hands the file's tree to _mainTree, and Reset prepares goals,
// guests and director. Downloads answer later, and the number in _load tells the answers still
// wanted from outdated ones. The methods at the end prepare directors made from templates instead
// of files.
REGISTER(GameSessionController);

namespace {

// Read with the enum's number as index, so the order has to follow LevelType, and a new kind needs
// an entry here.
constexpr const char* KindNames[] = {"NORMAL", "TUTOR", "EVENT"};  // in the log, by LevelType
// The tutorial is asked for only once the main file is there, so the two limits can add up: 5 + 10
// = 15 seconds before both parts have fallen back to the game's own copies.
constexpr int MainFileTimeLimit = 5000, TutorFileTimeLimit = 10000;  // milliseconds

// That of the player's hotel, also in a live event.
LevelDifficulty Difficulty() { return ProgressNode::GameProgressStats().Difficulty; }

// The game's own copy of a level. Those of live events come with it for the first difficulty alone.
std::string BuiltPath(const std::string& scene, const std::string& name) {
    // Scene S, difficulty Starting and name L give Levels/S/Starting/L. The extension is left out,
    // and Find gets it separately.
    const auto path = [&](LevelDifficulty difficulty) { return "Levels/" + scene + "/" + EnumName(difficulty) + "/" + name; };
    // Outside an event nothing is looked up: isThere is simply true, and a missing copy shows only
    // when ReadBuilt fails.
    const bool isThere = !GameSessionMediator::IsInEvent() || Resources::Find(path(Difficulty()), ".json");
    return path(isThere ? Difficulty() : LevelDifficulty::Starting);
}

// A split test may put another file in the level's place.
std::string FileName(const LevelSettings& level) {
    // Tests are found by scene and behaviour: scene S with behaviour L asks for "S-L". If that
    // test runs with variant B_x, the file is L_B_x, both in the cloud and among the game's own
    // copies. No test, or the control variant, leaves the name as it is.
    const IGameBehavior* test = BehaviorsManager::GetBehavior(level.LevelScene + "-" + level.LevelBehavior);
    const bool isReplaced = test && test->isTesting && test->Variant() != "A_control";
    return level.LevelBehavior + (isReplaced ? "_" + test->Variant() : "");
}

// A missing file or missing settings count as 0 guests, so a level without a tutorial can be
// passed to PrepareGoals like any other.
int GuestsOf(const LevelFile* file) { return file && file->settings ? file->settings->guestsInSession : 0; }
int GuestsOf(GameSessionSetup* director) { return director ? director->GetDataContainer().guestsInSession : 0; }

GameSessionSetup* DirectorOf(const Ref<SceneObject>& object) { return object ? object->GetComponent<GameSessionSetup>() : nullptr; }

// The tutorial's guests are those of the level.
SessionSettings TutorialSettings(SessionSettings tutorial, const SessionSettings& level) {
    // The tutorial's settings come by value, so those in the loaded file stay as they were read.
    // What isn't copied below remains the tutorial's own, such as guestsInSession.
    tutorial.isTutorSetup = true;
    tutorial.coupleGuestsInSession = level.coupleGuestsInSession;
    tutorial.couplesMinRangeSpawn = level.couplesMinRangeSpawn;
    tutorial.couplesMaxRangeSpawn = level.couplesMaxRangeSpawn;
    tutorial.PrerequestsForSessionSettings = level.PrerequestsForSessionSettings;
    tutorial.RequestsForSessionSettings = level.RequestsForSessionSettings;
    return tutorial;
}

}  // namespace

void GameSessionController::Wake() {
    HotelScene::Wake();
    run.isTutorActive = true;
    // Through these two functions the run can ask for a start or for the state of loading without
    // knowing this class. Both capture this, so they must not be called after the controller is
    // gone.
    run.prepare = [this] { return PrepareStart(); };
    run.isLoaded = [this] { return _isLoadedLevel; };
    CloudLevelDownloader::Init();
    for (const auto& test : BehaviorsManager::All()) test->OnHotelOpened(ProgressNode::CurrentSelectedLocation());
    if (LocationConfig* location = LocationConfig::Instance()) location->InitData();
    SetPlaying(false);
    if (!gameUiController) {
        gameUiController = GameUIController::Instance();
        // Only a controller found here gets its parent switched on; one set in the scene is left
        // as it is.
        if (gameUiController && gameUiController->Object().Parent()) gameUiController->Object().Parent()->SetActive(true);
    }
    LoadCurrentLevel();

    PrepareFirstStart();
    EventsController::Fire(LocationInited{});
    SkinsManager::CheckAfterOffline();
    SkinsManager::MigrateSkins();
    // Both must be kept before ChooseMusic runs, as it overwrites the two fields and later needs
    // the hotel's own values to go back to.
    _hotelMusic = Music;
    _hotelLevelMusic = gameplaySound;
    ChooseMusic();
}

// A live event has its own, in the menu and in its levels.
void GameSessionController::ChooseMusic() {
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetVisitedEvent();
    // No visited event and an event that names no music are treated alike: the values kept in Wake
    // return. This also brings back the hotel's music when an event is left.
    const bool isOwn = !event || event->Music == SoundType::Unknown;
    Music = isOwn ? _hotelMusic : event->Music;
    gameplaySound = isOwn ? _hotelLevelMusic : event->Music;
    SoundFXController::PlayMusic(Music);
}

void GameSessionController::PrepareFirstStart() {
    _firstStart = !GameSessionMediator::IsInEvent() && ProgressNode::GameProgressStats().IsFirstSession();
    // The check for an empty list has to come before front() below.
    if (!_firstStart || ProgressNode::Data().LocationsData.empty()) return;
    LocationsDataContainer& firstHotel = ProgressNode::Data().LocationsData.front();
    firstHotel.LocationUnlocked = true;
    firstHotel.IncomeReady = true;
    // The income is ready at once, so a timer still counting towards it is taken out of the
    // profile and then cancelled. Without a TimersManager the profile is cleared all the same.
    if (const auto timer = std::exchange(firstHotel.IncomeTimer, nullptr); timer && TimersManager::Instance())
        TimersManager::Instance()->CancelTimerTask(timer->ActionId);
}

const RegularGuestsConfig* GameSessionController::RegularGuests() const {
    // Read from the main part even while the tutorial is played, and null until that file has
    // arrived. The pointer reaches into the file, so it shouldn't be kept beyond the next
    // LoadCurrentLevel.
    return _mainLevel.file && _mainLevel.file->settings ? &_mainLevel.file->settings->regularGuestsConfig : nullptr;
}

// Orders and rooms are cleared in any case. Without a level, or with one that has no behaviour
// name, it returns before touching the sources.
void GameSessionController::LoadCurrentLevel() {
    ResourceConfigManager::ReloadMainCoinResource();
    RequestsQueue::ClearOrders();
    for (const Ref<GuestRoom>& room : EntitiesLinks().GetGuestRooms())
        if (room) room->SetCurrentGuest(nullptr);

    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (!level) {
        LogWarning("Level data not found, out of levels?");
        return;
    }
    if (level->LevelBehavior.empty()) return;

    const auto source = [level](const std::string& name, LevelType type) {
        return LevelSource{level->LevelScene, name, type, BuiltPath(level->LevelScene, name), nullptr, false};
    };
    // Raised before anything is fetched. If it goes from 4 to 5, an answer bound to 4 no longer
    // matches and is dropped, so a slow download can't fill the sources of the new level.
    _load++;
    _isLoadedLevel = false;
    _mainLevel = source(FileName(*level), GameSessionMediator::IsInEvent() ? LevelType::Event : LevelType::Normal);
    // An empty path is the mark of a level without a tutorial part; OnFileReady and LoadForStart
    // both test for it.
    _tutorialLevel = level->TutorBehavior.empty() ? LevelSource{} : source(level->TutorBehavior, LevelType::Tutor);
    Fetch(_mainLevel);

    // Unless the file was kept from before, the tests usually hear this while the download is
    // still under way.
    for (IGameBehavior* test : BehaviorsManager::RunningTests()) test->OnLevelLoaded();
}

void GameSessionController::LoadSessionLevel() {
    // Compares the kind that was built last with the kind wanted now: entering an event with a
    // hotel level loaded gives false against true and loads, while two equal values change
    // nothing.
    if (IsEventLevelLoaded() != GameSessionMediator::IsInEvent()) LoadCurrentLevel();
}

// One that was downloaded before, else from the cloud, else the game's own copy.
void GameSessionController::Fetch(LevelSource& source) {
    // The kind alone isn't enough. The path holds scene, difficulty and test variant, so a change
    // in one of them misses the kept file and downloads anew.
    if (const auto kept = _downloadedLevels.find(source.type); kept != _downloadedLevels.end() && kept->second.path == source.path) {
        LogInfo("*** Apply cached " + std::string(KindNames[static_cast<int>(source.type)]) + " level ****");
        source.file = kept->second.file;
        OnFileReady(source);
        return;
    }
    const bool isTutor = source.type == LevelType::Tutor;
    source.isOnItsWay = true;
    // The answer carries the load's number and a flag rather than the source itself, which may
    // describe another level by the time it comes.
    CloudLevelDownloader::Download(source.scene, Difficulty(), source.name, Bind<&GameSessionController::OnDownloaded>(this, _load, isTutor),
                                   Bind<&GameSessionController::OnDownloadFailed>(this, _load, isTutor), isTutor ? TutorFileTimeLimit : MainFileTimeLimit);
}

void GameSessionController::OnDownloaded(int load, bool isTutor, const std::string& text) {
    if (load != _load) return;
    LevelSource& source = isTutor ? _tutorialLevel : _mainLevel;
    source.isOnItsWay = false;
    source.file = LevelFile::ReadDownloaded(text, source.path, *_configs);
    // Text that can't be read falls back to the game's own copy like a failed download. It is
    // passed on as Refused, not NotFound, so it never marks the level as missing.
    if (!source.file) return OnDownloadFailed(load, isTutor, FirebaseStorageManager::Failure::Refused);
    // Only downloaded files are kept. A level read from the game's own copy asks the cloud again
    // at the next load.
    _downloadedLevels[source.type] = source;
    LogInfo("*** " + std::string(KindNames[static_cast<int>(source.type)]) + " level stored to cache****, " + EnumName(source.type));
    OnFileReady(source);
}

void GameSessionController::OnDownloadFailed(int load, bool isTutor, FirebaseStorageManager::Failure failure) {
    if (load != _load) return;
    LevelSource& source = isTutor ? _tutorialLevel : _mainLevel;
    source.isOnItsWay = false;
    ReadBuilt(source);
    // With no copy either, the level stays unbuilt. Just NotFound is noted in _missingLevel,
    // because other failures don't tell that the cloud lacks the level; PrepareStart chooses its
    // message by this.
    if (source.file) OnFileReady(source);
    else if (failure == FirebaseStorageManager::Failure::NotFound) _missingLevel = source.path;
}

void GameSessionController::ReadBuilt(LevelSource& source) {
    try {
        // If reading throws, the assignment doesn't happen and file stays as it was, so callers
        // have to test it afterwards.
        source.file = std::make_shared<LevelFile>(LevelFile::ReadBuilt(source.path, *_configs));
    } catch (const DataError& error) {
        LogError(error.what());
    }
}

// The tutorial part is played first, but with guests of the level itself: it comes after that one.
void GameSessionController::OnFileReady(LevelSource& source) {
    // With a tutorial, the main file arrives, is announced but not built, and the tutorial is
    // fetched; when that arrives this is false and it gets built. Without one, the main file is
    // built at once.
    const bool isTutorNext = source.type != LevelType::Tutor && !_tutorialLevel.path.empty();
    if (!isTutorNext) Build(source);
    EventsController::Fire(GameLevelLoaded{source.type});
    if (isTutorNext) Fetch(_tutorialLevel);
}

GameSessionController::LevelSource& GameSessionController::PlayedPart() { return _tutorialLevel.file ? _tutorialLevel : _mainLevel; }

// Puts the level's tree on the director, and the hotel into the level's first state.
void GameSessionController::Build(const LevelSource& source) {
    _mainTree->SetExternal(nullptr);  // or its variables would keep what the last level put into them
    RunTree(source.file);
    _isLoadedLevel = true;
    // LoadSessionLevel compares this with where the player is now.
    run.isEventLevelLoaded = GameSessionMediator::IsInEvent();
    Reset();
}

void GameSessionController::RunTree(std::shared_ptr<LevelFile> file) {
    _builtFile.swap(file);  // the old one is kept until the tree has let go of it
    // The tree gets a bare pointer, so _builtFile has to own the file while the tree runs, even
    // after LoadCurrentLevel has replaced the sources.
    _mainTree->SetExternal(_builtFile->tree.get());
    _mainTree->Run();
}

void GameSessionController::Reset() {
    _levelFinished = false;
    SetPlaying(false);
    // A snapshot: completing the level moves the real progress on, while the rewards and the
    // success window still need the level that was played.
    _currentGameProgressStats = GameSessionMediator::GetNewCurrentSessionProgress();
    const bool hasLevel = GameSessionMediator::GetSessionLevelSetting() && _mainLevel.file && _mainLevel.file->settings;
    if (hasLevel) PrepareGoals(GuestsOf(_mainLevel.file.get()), GuestsOf(_tutorialLevel.file.get()));
    else LogWarning("No more content in this location");
    for (Guest* guest : Scenes::FindAll<Guest>()) {
        // Regular customers stay when the level changes; the others are told that they have left
        // before their objects go.
        if (guest->isRegularCustomer) continue;
        guest->GuestLeaved();
        guest->Object().Destroy();
    }
    if (hasLevel) PrepareDirector();
}

void GameSessionController::PrepareDirector() {
    // Relies on Reset having checked that the main file and its settings are there.
    const SessionSettings& level = *_mainLevel.file->settings;
    const bool hasTutorial = _tutorialLevel.file && _tutorialLevel.file->settings;
    _currentDirector->SetAsNewSingletone(hasTutorial ? TutorialSettings(*_tutorialLevel.file->settings, level) : level);
}

// Levels from templates

GameSessionSetup* GameSessionController::TutorDirector() const { return DirectorOf(_spawnedTutorialLevelDirector); }
GameSessionSetup* GameSessionController::GameDirector() const { return DirectorOf(_spawnedBaseLevelDirector); }
// Online the answer is simply true; offline it takes an event level downloaded earlier.
bool GameSessionController::HaveCachedEventLevel() const { return !GamePrefs::Offline() || _downloadedLevels.contains(LevelType::Event); }

void GameSessionController::LoadPrefabs() {
    for (Ref<SceneObject>* director : {&_spawnedTutorialLevelDirector, &_spawnedBaseLevelDirector}) {
        if (!*director) continue;
        // The guests go first, while their director still exists.
        DirectorOf(*director)->ClearSpawnedGuests();
        std::exchange(*director, nullptr)->Destroy();
    }
    // It may have pointed at a director destroyed just above, so it returns to the scene's own.
    _currentDirector = _mainTree->GetComponent<GameSessionSetup>();
    if (const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting()) {
        if (level->LevelBehavior.empty()) return;
        const std::string folder = "LevelBehaviours/" + level->LevelScene + "/" + EnumName(Difficulty()) + "/";
        _spawnedBaseLevelDirector = &Instantiate(folder + level->LevelBehavior);
        if (!level->TutorBehavior.empty()) _spawnedTutorialLevelDirector = &Instantiate(folder + level->TutorBehavior);
    } else {
        LogWarning("Level data not found, out of levels?");
    }
    run.isEventLevelLoaded = GameSessionMediator::IsInEvent();
    EventsController::Fire(GameLevelLoaded{LevelType::Event});
    Reset();
}

void GameSessionController::ResetPrefabs() {
    const bool hasLevel = GameSessionMediator::GetSessionLevelSetting();
    if (hasLevel) PrepareGoals(GuestsOf(GameDirector()), GuestsOf(TutorDirector()));
    else LogWarning("No more content in this location");
    // Both trees are restarted, but just one director is put in charge below: the tutorial's if
    // there is one.
    for (GameSessionSetup* director : {TutorDirector(), GameDirector()}) {
        if (!director) continue;
        director->ClearSpawnedGuests();
        if (BehaviorTree* tree = director->Behavior()) tree->Restart();
    }
    if (!hasLevel) return;
    run.isTutorActive = TutorDirector() != nullptr;
    if (GameSessionSetup* director = IsTutorActive() ? TutorDirector() : GameDirector()) SetActiveLevelDirector(*director, false);
    EventsController::Fire(GameTutorBehaviorEvent{IsTutorActive()});
}

void GameSessionController::SetActiveLevelDirector(GameSessionSetup& director, bool afterTutor) {
    _currentDirector = &director;
    director.SetAsNewSingletone(afterTutor);
}
