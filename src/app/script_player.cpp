/*
 * Plays a script against the game. Play reads it line by line and hands each line to Run, which
 * splits it into words, looks up the first in a table and calls the function found there with the
 * rest. Commands, conditions and state writers stand in shared tables, filled during static
 * initialisation, also by other source files. No frame runs between two commands: one that needs
 * time to pass steps the game itself through RunFrame, Wait or WaitUntil. A command that can't be
 * done throws ScriptError, and Play adds the line to its text.
 */
#include "app/script_player.h"

#include <cmath>
#include <iostream>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/date_time.h"
#include "engine/base/jobs.h"
#include "engine/base/numbers.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/core/world.h"
#include "engine/draw/screen.h"
#include "engine/ui/input.h"

namespace {

struct Tables {
    std::map<std::string, ScriptPlayer::Command, std::less<>> commands;
    std::map<std::string, bool (*)(const Arguments&), std::less<>> conditions;
    std::vector<void (*)(Json&)> states;
};
// Built at the first call, so a file can register its commands no matter in which order the static
// initialisers run.
Tables& Get() {
    static Tables tables;
    return tables;
}

// Several spaces in a row count as one, and a blank line gives no words. There are no quotes: a
// name with a space in it arrives as two words.
Arguments Words(const std::string& line) {
    Arguments words;
    for (const std::string& word : Split(Trim(line), ' '))
        if (!word.empty()) words.push_back(word);
    return words;
}

// The commands that need nothing but the engine

void Wait(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.size() != 1) throw ScriptError("takes a number of seconds");
    player.Wait(ScriptPlayer::Number(arguments[0]));
}

// "until scene Menu within 5" leaves "scene Menu" to wait for and a limit of 5 s. No condition is
// called "scene Menu", so "scene" is found next and gets "Menu" as its argument.
void Until(ScriptPlayer& player, const Arguments& arguments) {
    Arguments what = arguments;
    double within = 60;
    if (what.size() > 2 && what[what.size() - 2] == "within") {
        within = ScriptPlayer::Number(what.back());
        what.resize(what.size() - 2);
    }
    if (what.empty()) throw ScriptError("takes what to wait for");
    // "no window" is a name of two words.
    auto condition = what.size() > 1 ? Get().conditions.find(what[0] + " " + what[1]) : Get().conditions.end();
    if (condition == Get().conditions.end()) condition = Get().conditions.find(what[0]);
    if (condition == Get().conditions.end()) throw ScriptError("can't wait for \"" + Join(what, " ") + "\"");
    const Arguments rest(what.begin() + 1, what.end());
    // The lambda borrows the locals by reference. That works because WaitUntil calls it only
    // before it returns.
    player.WaitUntil([&] { return condition->second(rest); }, within, Join(what, " "));
}

// All writers add their keys to the same object, so two that use one key overwrite each other. The
// result is a single line of JSON, flushed at once for whoever reads along.
void State(ScriptPlayer& player, const Arguments&) {
    Json state = Json::object();
    for (const auto write : Get().states) write(state);
    player.Output() << state.dump() << std::endl;
}

void Shot(ScriptPlayer&, const Arguments& arguments) {
    if (arguments.size() != 1) throw ScriptError("takes the name of a PNG file");
    Screen::Shot(arguments[0]);
}

constexpr const char* ClockKey = "ScriptClock";

// The trusted clock follows the device's uptime. "phone" changes only what the phone shows, as the player can.
void MoveClock(ScriptPlayer&, const Arguments& arguments) {
    const bool isOnlyShown = arguments.size() == 2 && arguments[1] == "phone";
    if (arguments.size() != 1 && !isOnlyShown) throw ScriptError("takes a number of seconds, and perhaps \"phone\"");
    const double seconds = ScriptPlayer::Number(arguments[0]);
    // "clock 3600" moves the shown time and the uptime by an hour each, as if it had passed.
    // "clock 3600 phone" leaves the uptime where it was.
    DeviceTime::Set(DeviceTime::UtcNow().AddSeconds(seconds), DeviceTime::UptimeSeconds() + (isOnlyShown ? 0 : seconds), DeviceTime::ZoneOffset());
    // A sum over all calls, kept in the settings, so ClockMoved still knows it in the next run.
    StoredSettings::SetFloat(ClockKey, StoredSettings::GetFloat(ClockKey) + static_cast<float>(seconds));
    StoredSettings::Flush();  // "kill" may follow
}

void Quit(ScriptPlayer&, const Arguments&) { Application::Quit(); }

// _Exit runs no destructors and flushes no streams, hence the flush by hand. Settings not yet
// written are lost.
void Kill(ScriptPlayer& player, const Arguments&) {
    player.Output().flush();
    std::_Exit(0);
}

// Each call gives true only for a new name, and && stops at the first false: if "shot" were taken
// already, "clock" and all behind it would stay unregistered.
[[maybe_unused]] const bool registered =
    ScriptPlayer::AddCommand("wait", Wait) && ScriptPlayer::AddCommand("until", Until) && ScriptPlayer::AddCommand("state", State) &&
    ScriptPlayer::AddCommand("shot", Shot) && ScriptPlayer::AddCommand("clock", MoveClock) && ScriptPlayer::AddCommand("quit", Quit) &&
    ScriptPlayer::AddCommand("kill", Kill) &&
    ScriptPlayer::AddCondition("scene", [](const Arguments& name) { return name.size() == 1 && EqualsIgnoringCase(Scenes::ActiveName(), name[0]); }) &&
    ScriptPlayer::AddState([](Json& state) {
        state["scene"] = Scenes::ActiveName();
        state["time"] = std::round(Clock::Now() * 1000) / 1000;
        state["frames"] = Clock::Frame();
    });

}  // namespace

bool ScriptPlayer::AddCommand(const char* name, Command command) { return Get().commands.emplace(name, command).second; }
bool ScriptPlayer::AddCondition(const char* name, bool (*holds)(const Arguments&)) { return Get().conditions.emplace(name, holds).second; }

// An unknown name throws std::out_of_range here, not ScriptError, so Try wouldn't catch it.
bool ScriptPlayer::Holds(const char* condition) { return Get().conditions.at(condition)({}); }

bool ScriptPlayer::AddState(void (*write)(Json&)) {
    Get().states.push_back(write);
    return true;
}

void ScriptPlayer::Play(std::istream& script) {
    std::string line;
    // Blank lines and remarks are counted too, so the number is the one an editor shows.
    for (int number = 1; !Application::IsQuitting() && std::getline(script, line); number++) {
        try {
            Run(line);
        } catch (const std::exception& error) {
            throw ScriptError("line " + std::to_string(number) + ": " + Trim(line) + ": " + error.what());
        }
    }
}

double ScriptPlayer::Number(const std::string& text) {
    if (const std::optional<double> number = NumberFrom<double>(text)) return *number;
    throw ScriptError("\"" + text + "\" is no number");
}

void ScriptPlayer::Run(const std::string& line) {
    Arguments words = Words(line);
    if (words.empty() || words[0].starts_with('#')) return;
    const auto command = Get().commands.find(words[0]);
    if (command == Get().commands.end()) throw ScriptError("there is no such command");
    words.erase(words.begin());
    command->second(*this, words);
}

// Only ScriptError means "can't be done"; other exceptions pass through. Frames that ran before
// the failure aren't taken back.
bool ScriptPlayer::Try(const std::string& line) {
    try {
        Run(line);
        return true;
    } catch (const ScriptError&) {
        return false;
    }
}

void ScriptPlayer::RunFrame() {
    Jobs::WaitForAll();
    Frame::Run(1.0 / 60);
}

// The tolerance of 1e-6 is for rounding: sixty steps of 1/60 may add up to a hair less than 1, and
// that mustn't cost another frame.
void ScriptPlayer::Wait(double seconds) {
    // Game time: a pause would never end by itself, so it counts real time there.
    const double end = Clock::Now() + seconds, realEnd = Clock::Real() + seconds;
    while (Clock::Now() < end - 1e-6 && (Clock::Scale() > 0 || Clock::Real() < realEnd - 1e-6) && !Application::IsQuitting()) RunFrame();
}

double ScriptPlayer::ClockMoved() { return StoredSettings::GetFloat(ClockKey); }

void ScriptPlayer::Touch(Vec2 place) {
    constexpr int Frames = 2;  // that a finger stays
    Input::TouchBegins(0, place);
    // The frame after the release lets the game see it before the next command: three frames in
    // all, or 0.05 s.
    for (int i = 0; i < Frames; i++) RunFrame();
    Input::TouchEnds(0);
    RunFrame();
}

// The condition is asked before the first frame, so one that holds already costs no time, and
// again after each frame before the limit is looked at. The limit is in real time and therefore
// ends a wait in a paused game too.
void ScriptPlayer::WaitUntil(const std::function<bool()>& condition, double seconds, const std::string& what) {
    for (const double end = Clock::Real() + seconds; !condition();) {
        if (Clock::Real() >= end) throw ScriptError("waited " + NumberText(seconds) + " s in vain for \"" + what + "\"");
        if (Application::IsQuitting()) throw ScriptError("the game ended before \"" + what + "\"");
        RunFrame();
    }
}
