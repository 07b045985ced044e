// What a script does with levels: level, play, waiting for their end, and what `state` says about the game.

#include <nlohmann/json.hpp>

#include "app/level_player.h"
#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/hotel/hotel_scene.h"
#include "meta/menu/level_start_ui_controller.h"
#include "profile/balance_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"

namespace {

// Without a level that counted served guests neither "won" nor "lost" holds, nor does either while
// a level runs. After the end the last result picks exactly one of them.
bool HasEnded(bool won) {
    const bool hasPlayed = LevelRun::WasGoalActiveOnLevel(LevelGoalType::Served);  // each level counts its guests
    return hasPlayed && !LevelRun::IsPlaying() && ProgressNode::IsLastSessionWon == won;
}

std::vector<WindowsEnum> OpenWindows() {
    std::vector<WindowsEnum> kinds;
    // One entry for each controller found, so a kind that is open twice appears twice.
    for (const WindowStateController* window : Scenes::FindAll<WindowStateController>()) kinds.push_back(window->Type());
    return kinds;
}

bool IsWindowOpen(const Arguments& kind) {
    const std::vector<WindowsEnum> open = OpenWindows();
    const std::optional<WindowsEnum> wanted = kind.size() == 1 ? ParseEnum<WindowsEnum>(kind[0], true) : std::nullopt;
    // A misspelt kind is an error and not just false: a script that waits for it would otherwise
    // wait for a window that can't come.
    if (!wanted) throw ScriptError("there is no such kind of window");
    return std::find(open.begin(), open.end(), *wanted) != open.end();
}

// Commands

void StartLevel(ScriptPlayer& player, const Arguments&) {
    constexpr double Appearance = 0.6;  // seconds
    if (!player.Holds("menu")) throw ScriptError("the menu isn't ready; say home first");
    player.Run("tap play/button");
    player.Wait(Appearance);
    // The delivery window stands where the level start was expected. Going home and starting over
    // repeats the whole way, as often as another delivery shows up.
    if (UIManager::IsWindowsOpened(WindowsEnum::UpgradeDeliveryWindow)) {  // a delivery came first
        player.Run("home");
        return StartLevel(player, {});
    }
    // The work is done in the condition: Follow is called again until it returns false or the
    // level runs.
    while (!LevelRun::IsPlaying() && TutorialPupil::Follow(player)) {}
    // The tutorial may have led into the level already; the button is tapped only if a window is
    // still there.
    if (Scenes::FindFirst<WindowStateController>()) player.Run("tap level_start/play");
    player.WaitUntil(LevelRun::IsPlaying, 10, "playing");
}

// Takes "play", "play slow" or "play slow for 30". Two words such as "slow 30" are refused, and so
// is "for 30" without a skill before it.
void Play(ScriptPlayer& player, const Arguments& arguments) {
    const PlayerSkill* skill = PlayerSkill::Find(arguments.empty() ? "good" : arguments[0]);
    const bool isLimited = arguments.size() == 3 && arguments[1] == "for";
    if (!skill || (arguments.size() > 1 && !isLimited)) throw ScriptError("takes perfect, good or slow, and if wanted \"for\" some seconds");
    if (!LevelRun::IsPlaying()) throw ScriptError("no level is running; say level first");
    LevelPlayer level(player, *skill);
    // With a limit it is no error if the level still runs when the time is over; without one,
    // LevelPlayer throws if the level doesn't end.
    if (isLimited) level.Play(ScriptPlayer::Number(arguments[2]));
    else level.Play();
}

// State

void WriteWindows(Json& state) {
    // Set before the loop, so that a screen without windows is written as an empty list and the
    // key is still there.
    state["windows"] = Json::array();
    for (const WindowsEnum kind : OpenWindows()) state["windows"].push_back(EnumName(kind));
    state["playing"] = LevelRun::IsPlaying();
}

void WriteWallet(Json& state) {
    // Resources that the player has none of are written too, with their count.
    for (const ResourceType type : EnumValues<ResourceType>())
        if (type != ResourceType::Unknown) state["wallet"][EnumName(type)] = BalanceNode::GetResourceCount(type);
    state["lives"] = LivesNode::Lives();
}

Json GoalState(const LevelGoalBase& goal) {
    Json state{{"type", EnumName(goal.Type())}};
    // Only the main goal adds score and target; for other goals a reader finds just the type and
    // whether it is complete.
    if (const auto* main = dynamic_cast<const LevelMainGoal*>(&goal)) state.update({{"score", main->Score()}, {"target", main->TargetScore()}});
    state["complete"] = goal.IsGoalComplete();
    return state;
}

// Until a level is loaded the key "level" is left out altogether, so whoever reads the state has
// to expect that it is missing.
void WriteLevel(Json& state) {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (!HotelScene::Instance() || !level || !GoalsConfigManager::GuestsServedGoal) return;  // not loaded yet
    Json goals = Json::array();
    for (const auto& goal : GoalsConfigManager::GetAllLevelGoals())
        if (goal->IsActiveOnLevel()) goals.push_back(GoalState(*goal));
    state["level"] = {{"number", LevelStartUIController::LevelNumber(ProgressNode::GameProgressStats())},
                      {"name", level->LevelBehavior},
                      {"goals", goals},
                      {"served", GoalsConfigManager::GuestsServedGoal->GuestsServed()},
                      {"guests", GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel()}};
}

void WriteProgress(Json& state) {
    const GameProgressStats& progress = ProgressNode::GameProgressStats();
    // Chapter and level count from zero in the profile and from one in the state: 0 and 4 are
    // written as 1 and 5.
    state["progress"] = {{"location", EnumName(ProgressNode::CurrentSelectedLocation())},
                         {"difficulty", EnumName(progress.Difficulty)},
                         {"chapter", progress.ChapterNumber + 1},
                         {"level", progress.LevelInChapter + 1},
                         {"passed", ProgressNode::TotalLevelsPassed()}};
}

// The chain stops at the first registration that returns false, and those after it are then not
// made. States are added in the order in which they stand here.
[[maybe_unused]] const bool registered =
    ScriptPlayer::AddCommand("level", StartLevel) && ScriptPlayer::AddCommand("play", Play) &&
    ScriptPlayer::AddCondition("window", IsWindowOpen) &&
    ScriptPlayer::AddCondition("no window", [](const Arguments&) { return OpenWindows().empty(); }) &&
    ScriptPlayer::AddCondition("playing", [](const Arguments&) { return LevelRun::IsPlaying(); }) &&
    ScriptPlayer::AddCondition("won", [](const Arguments&) { return HasEnded(true); }) &&
    ScriptPlayer::AddCondition("lost", [](const Arguments&) { return HasEnded(false); }) && ScriptPlayer::AddState(WriteWindows) &&
    ScriptPlayer::AddState(WriteWallet) && ScriptPlayer::AddState(WriteLevel) && ScriptPlayer::AddState(WriteProgress);

}  // namespace
