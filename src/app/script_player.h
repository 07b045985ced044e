#pragma once

#include <functional>
#include <iosfwd>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/json.h"

// A command that can't be done. The run ends with this text and exit code 1.
class ScriptError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The words behind a command's name.
using Arguments = std::vector<std::string>;

// Plays the game by a text, line by line, in steps of 1/60 s and as fast as the machine can.
// Tests, benchmarks and pictures all use it.
class ScriptPlayer {
public:
    explicit ScriptPlayer(std::ostream& output) : output(output) {}

    // Until the script or the game ends. Throws ScriptError.
    void Play(std::istream& script);
    void Run(const std::string& line);  // one command
    bool Try(const std::string& line);  // false if it can't be done

    // For commands: game time passes.
    void RunFrame();
    void Wait(double seconds);
    void Touch(Vec2 place);  // a short tap there, in pixels from the lower left corner of the screen
    // Fails with `what` if the condition doesn't hold within so many seconds.
    void WaitUntil(const std::function<bool()>& condition, double seconds, const std::string& what);
    std::ostream& Output() { return output; }

    // How far scripts have moved the clock of this profile, in seconds. Its timers count on that.
    static double ClockMoved();
    static double Number(const std::string& text);  // of a command; anything else is a ScriptError

    // A command of another file: static const bool added = ScriptPlayer::AddCommand("upgrade", Upgrade);
    using Command = void (*)(ScriptPlayer& player, const Arguments& arguments);
    static bool AddCommand(const char* name, Command command);
    // What `state` says, part by part.
    static bool AddState(void (*write)(Json& state));
    // What `until WHAT` can wait for; arguments are the words behind its name.
    static bool AddCondition(const char* name, bool (*holds)(const Arguments& arguments));
    static bool Holds(const char* condition);  // one without arguments

private:
    std::ostream& output;
};
