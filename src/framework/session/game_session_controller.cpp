// Opening a hotel and loading its level.

#include "framework/session/game_session_controller.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "framework/boot/game_prefs.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/cloud_level_downloader.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/global_pool.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_file.h"
#include "framework/time/timers_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/requests/requests_queue.h"
#include "meta/daily_login_window.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "stations/skins/skins_manager.h"
#include "stations/upgrades/game_entities_links.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/location_open_window.h"
#include "ui/ui_manager.h"

REGISTER(GameSessionController);

namespace {
// A new LevelType needs a name at its own position here, or the log lines in Fetch and
// OnDownloaded read past the end.
constexpr const char* KindNames[] = {"NORMAL", "TUTOR", "EVENT"};  // in the log, by LevelType
constexpr int MainFileTimeLimit = 5000, TutorFileTimeLimit = 10000;  // milliseconds

// The path is also the key in _cachedLevels, so one level at two difficulties is kept as two.
std::string LevelPath(const std::string& scene, LevelDifficulty difficulty, const std::string& name) {
    return "Levels/" + scene + "/" + EnumName(difficulty) + "/" + name;
}
}  // namespace

GameSessionController::GameSessionController() : _entitiesLinks(std::make_unique<GameEntitiesLinks>()) {}
// Defined here, where GameEntitiesLinks is a complete type: unique_ptr needs that to delete it.
GameSessionController::~GameSessionController() = default;

void GameSessionController::Wake() {
    MonoStartControllerOf::Wake();
    CloudLevelDownloader::Init();
    LocationConfig::Reset();
    // The upgrade numbers are switched before InitData sets up the location.
    ApplyBalanceTests();
    if (LocationConfig* location = LocationConfig::Instance()) location->InitData();
    SetPlaying(false);
    // A controller that is already set is used as it is; one that is looked up gets its parent
    // switched on.
    if (!gameUiController) {
        gameUiController = GameUIController::Instance();
        if (gameUiController && gameUiController->Object().Parent()) gameUiController->Object().Parent()->SetActive(true);
    }
    // Doesn't wait for a download: the level may come through a callback long after Wake is over,
    // so the steps below can't count on one.
    LoadCurrentLevel();

    if (DailyLoginConfigManager::ReadyToReceive()) UIManager::Show<DailyLoginWindow>();
    ShowNewHotel();
    PrepareFirstStart();
    ResourceConfigManager::ReloadMainCoinResource();
    EventsController::Fire(LocationInited{});
    SkinsManager::CheckAfterOffline();
    SkinsManager::MigrateSkins();
    SoundFXController::PlayMusic(Music);
}

// The numbers of three hotels' upgrades depend on the player's test groups.
void GameSessionController::ApplyBalanceTests() {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    if (hotel == HotelName::WestRoad)
        if (auto* test = BehaviorsManager::GetBehavior<LevelTestDecember21Behavior>()) test->ModifyUpgradeConfigs(!test->IsNeedModifyConfigs());
    if (auto* test = BehaviorsManager::GetBehavior<NewBalanceBehavior>()) {
        const bool toDefault = !test->IsNeedModifyConfigs();
        if (hotel == HotelName::WestRoad) test->ModifyFirstLocationUpgrades(toDefault);
        if (hotel == HotelName::Island) test->ModifySecondLocationUpgrades(toDefault);
        if (hotel == HotelName::ForestLake) test->ModifyThirdLocationUpgrades(toDefault);
    }
}

// Told once, when the first levels of this hotel are done and another hotel follows.
void GameSessionController::ShowNewHotel() {
    if (!locationConfig) return;
    const HotelName hotel = locationConfig->hotelName;
    const std::string key = EnumName(hotel) + "Open";
    const int hotels = static_cast<int>(LevelConfigManager::Main().Locations.size());
    // Hotel numbers count from 0 in the order of Locations: with 3 of them, hotel 2 gives 2 + 1 >=
    // 3 and has no successor to announce. The key, such as "IslandOpen", is marked below and
    // blocks the next time.
    if (!ProgressNode::IsStartingLevelsEndedInLocation() || ProgressNode::IsTutorialEventCompleted(key) || static_cast<int>(hotel) + 1 >= hotels) return;
    UIManager::Show<LocationOpenWindow>();
    ProgressNode::CompleteTutorialEvent(key);
}

// In the very first session the first hotel is open and its income can be collected at once, so
// the timer that would have led there is taken away and its task cancelled.
void GameSessionController::PrepareFirstStart() {
    _firstStart = GameSessionMediator::CurrentSessionType == SessionType::Main && ProgressNode::GameProgressStats().IsFirstSession();
    if (!_firstStart || ProgressNode::Data().LocationsData.empty()) return;
    LocationsDataContainer& firstHotel = ProgressNode::Data().LocationsData.front();
    firstHotel.LocationUnlocked = true;
    firstHotel.IncomeReady = true;
    if (const auto timer = std::exchange(firstHotel.IncomeTimer, nullptr); timer && TimersManager::Instance()) TimersManager::Instance()->CancelTimerTask(timer->ActionId);
}

// Comes from the level itself even while its tutorial is played. Null until that file has been
// read. The pointer leads into the file, so don't keep it beyond the next LoadCurrentLevel.
const RegularGuestsConfig* GameSessionController::RegularGuests() const {
    return _mainLevel.file && _mainLevel.file->settings ? &_mainLevel.file->settings->regularGuestsConfig : nullptr;
}

void GameSessionController::LoadCurrentLevel() {
    RequestsQueue::ClearOrders();
    for (const Ref<GuestRoom>& room : _entitiesLinks->GetGuestRooms())
        if (room) room->SetCurrentGuest(nullptr);

    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (!level) {
        LogWarning("Level data not found, out of levels?");
        return;
    }
    if (level->LevelBehavior.empty()) return;

    // A split test may put another file in the level's place.
    std::string name = level->LevelBehavior;
    // For scene "Island" and level "L5" the test is called "Island-L5"; its variant "B" loads
    // "L5_B", while "A_control" or no variant loads "L5". The tutorial's name is used without a
    // variant.
    const std::string variant = BehaviorsManager::GetVariant(level->LevelScene + "-" + level->LevelBehavior);
    if (!variant.empty() && variant != "A_control") name += "_" + variant;

    const LevelDifficulty difficulty = ProgressNode::GameProgressStats().Difficulty;
    const bool isEvent = GameSessionMediator::CurrentSessionType == SessionType::Event;
    // Makes answers to earlier requests stale: callbacks carry the number of their own load, and
    // after 3 becomes 4 those with 3 are ignored.
    _load++;
    _isLoadedLevel = false;
    _mainLevel = {level->LevelScene, name, isEvent ? LevelType::Event : LevelType::Normal, LevelPath(level->LevelScene, difficulty, name), nullptr};
    // Emptied first, or PlayedPart would choose the tutorial of the level before.
    _tutorialLevel = {};
    if (!level->TutorBehavior.empty())
        _tutorialLevel = {level->LevelScene, level->TutorBehavior, LevelType::Tutor, LevelPath(level->LevelScene, difficulty, level->TutorBehavior), nullptr};
    // Both sources must be filled in by now: a cached file is handled within this call, and
    // OnFileReady looks at the tutorial's path.
    Fetch(_mainLevel);

    if (auto* clock = BehaviorsManager::RunningTest<ClockBehavior>()) clock->ClockMechanicsTreeLogic();
}

// From those kept, else from the cloud, else the game's own copy.
void GameSessionController::Fetch(LevelSource& source) {
    if (const auto kept = _cachedLevels.find(source.path); kept != _cachedLevels.end()) {
        LogInfo("*** Apply cached " + std::string(KindNames[static_cast<int>(source.type)]) + " level ****");
        // What is kept is the text, so each load reads it into a new LevelFile with a tree of its
        // own.
        source.file = std::make_shared<LevelFile>(LevelFile::ReadDownloaded(kept->second, source.path));
        OnFileReady(source);
        return;
    }
    // Tells the two parts apart by address: pass the member itself, never a copy. The callbacks
    // get this flag and look the member up again when the answer comes.
    const bool isTutor = &source == &_tutorialLevel;
    CloudLevelDownloader::Download(source.scene, ProgressNode::GameProgressStats().Difficulty, source.name,
                                   Bind<&GameSessionController::OnDownloaded>(this, _load, isTutor),
                                   Bind<&GameSessionController::OnDownloadFailed>(this, _load, isTutor), isTutor ? TutorFileTimeLimit : MainFileTimeLimit);
}

// An answer counts only while its own level is still to be played: a late one would take a running level away.
bool GameSessionController::IsExpected(int load, const LevelSource& source) const { return load == _load && !source.file; }

void GameSessionController::OnDownloaded(int load, bool isTutor, const std::string& text) {
    LevelSource& source = isTutor ? _tutorialLevel : _mainLevel;
    if (!IsExpected(load, source)) return;
    source.file = std::make_shared<LevelFile>(LevelFile::ReadDownloaded(text, source.path));
    // Stored after reading, so a text whose reading throws isn't kept. Built copies aren't stored
    // at all, and the next load asks the cloud again.
    _cachedLevels[source.path] = text;
    LogInfo("*** " + std::string(KindNames[static_cast<int>(source.type)]) + " level stored to cache****, " + EnumName(source.type));
    OnFileReady(source);
}

void GameSessionController::OnDownloadFailed(int load, bool isTutor) {
    LevelSource& source = isTutor ? _tutorialLevel : _mainLevel;
    if (!IsExpected(load, source)) return;
    ReadBuilt(source);
    if (source.file) OnFileReady(source);
}

// After a DataError source.file is still null, by which OnDownloadFailed knows that there is
// nothing to go on with.
void GameSessionController::ReadBuilt(LevelSource& source) {
    try {
        source.file = std::make_shared<LevelFile>(LevelFile::ReadBuilt(source.path));
    } catch (const DataError& error) {
        LogError(error.what());
    }
}

// With a tutorial this runs twice: the level's file asks for the tutorial, and the tutorial's file
// leads to Build.
void GameSessionController::OnFileReady(LevelSource& source) {
    // The tutorial part is played first, with settings of the level itself: it waits for that one.
    if (&source == &_mainLevel && !_tutorialLevel.path.empty()) Fetch(_tutorialLevel);
    else Build(source);
    // Fired for each file. When a tutorial follows, the event for the level doesn't mean that
    // anything has been built, and with a cached tutorial it comes after the tutorial's own.
    EventsController::Fire(GameLevelLoaded{source.type});
}

GameSessionController::LevelSource& GameSessionController::PlayedPart() { return _tutorialLevel.file ? _tutorialLevel : _mainLevel; }

// Puts the level's tree on the director, and the hotel into the level's first state.
void GameSessionController::Build(const LevelSource& source) {
    // The director gets a bare pointer to the tree. _builtFile owns the file meanwhile, even when
    // LoadCurrentLevel replaces both sources.
    const std::shared_ptr<LevelFile> before = std::exchange(_builtFile, source.file);  // kept until the tree has let go of it
    _mainTree->SetExternal(_builtFile->tree.get());
    _mainTree->Run();
    _isLoadedLevel = true;
    IsEventLevelLoaded = GameSessionMediator::CurrentSessionType == SessionType::Event;
    Reset();
}

// Puts the hotel at the start of the level that is loaded, without reading its files again.
void GameSessionController::Reset() {
    _levelFinished = false;
    SetPlaying(false);
    _currentGameProgressStats = GameSessionMediator::GetNewCurrentSessionProgress();
    // PrepareDirector reads the main level's settings without asking, so it runs under this
    // condition.
    const bool hasLevel = GameSessionMediator::GetSessionLevelSetting() && _mainLevel.file && _mainLevel.file->settings;
    if (hasLevel) {
        const auto guestsOf = [](const LevelSource& source) { return source.file && source.file->settings ? source.file->settings->guestsInSession : 0; };
        GoalsConfigManager::Reload();
        // Made after the reload and before the goals are collected. A part without file or
        // settings counts 0 guests: 12 in the level and no tutorial give (12, 0).
        GoalsConfigManager::GuestsServedGoal = std::make_shared<GuestsServedGoal>(guestsOf(_mainLevel), guestsOf(_tutorialLevel));
        _allLevelGoals = GoalsConfigManager::GetAllLevelGoals();
        for (const auto& goal : _allLevelGoals)
            if (goal->IsActiveOnLevel()) goal->Reset();
    } else {
        LogWarning("No more content in this location");
    }
    for (Guest* guest : Scenes::FindAll<Guest>()) {
        // Regular customers stay; the others are told to leave before their objects go.
        if (guest->isRegularCustomer) continue;
        guest->GuestLeaved();
        guest->Object().Destroy();
    }
    if (hasLevel) PrepareDirector();
}

void GameSessionController::PrepareDirector() {
    // A copy, since fields are replaced below: the file keeps its own values for the next Reset.
    // guestsInSession isn't replaced, so a tutorial keeps its own number.
    SessionSettings settings = *PlayedPart().file->settings;
    if (_tutorialLevel.file) {
        // The tutorial's guests are those of the level: only what follows their stay is its own.
        const SessionSettings& main = *_mainLevel.file->settings;
        settings.coupleGuestsInSession = main.coupleGuestsInSession;
        settings.couplesMinRangeSpawn = main.couplesMinRangeSpawn;
        settings.couplesMaxRangeSpawn = main.couplesMaxRangeSpawn;
        settings.PrerequestsForSessionSettings = main.PrerequestsForSessionSettings;
        settings.RequestsForSessionSettings = main.RequestsForSessionSettings;
    }
    _currentDirector->SetAsNewSingletone(settings);
}
