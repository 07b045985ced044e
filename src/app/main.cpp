/*
 * Starts the game, by hand in a window or by a script, and turns the outcome into the exit code.
 * The options are read first, because they choose the save folder that the lock is then taken in
 * and decide whether a window is made. A headless run gets its own clock and network before the
 * first scene loads. After that the script or the window has control until it returns, and the
 * world is shut down. A std::exception on the way is printed and gives exit code 1; both ways out
 * wait for the running jobs.
 */
#include <SDL_messagebox.h>
#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iostream>
#include <optional>
#include <string>

#include "app/script_player.h"
#include "app/window.h"
#include "engine/base/application.h"
#include "engine/base/date_time.h"
#include "engine/base/jobs.h"
#include "engine/base/memory.h"
#include "engine/base/random.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/draw/screen.h"
#include "engine/ui/localization.h"
#include "framework/time/network_time.h"
#include "platform/http_client.h"
#include "platform/program_end.h"
#include "platform/service_settings.h"

namespace {

// Printed as it stands by --help. Nothing derives it from the code, so a new option in ReadOptions
// or a new script command needs its line here too.
constexpr const char* Help = R"(./play [options]
  --headless         without window and sound, as fast as the machine can; needs --script
  --script FILE      plays by the commands in FILE; - reads them from standard input
  --save FOLDER      keeps the player's progress there, not in ~/.local/share/quendale
  --seed NUMBER      the same luck each time
  --size 1280x720    of the window or the pictures
  --developer        opens the testers' windows to those who swipe over the settings: up, up, down, down, left, right, left, right

A script holds one command a line:
  tap NAME, tap X Y                    touches the button or station of that name, or that point of the window
  swipe up|down|left|right             goes over the screen with a finger
  type TEXT                            writes into the field that was tapped last
  back                                 presses the back key
  wait S                               lets S seconds of the game pass
  until WHAT [within S]                waits for: scene NAME, window KIND, no window, menu, playing, won, lost
  home                                 closes what is open until the hotel's menu is ready
  level                                starts the next level from there
  play [perfect|good|slow] [for S]     plays the running level as such a player would, to its end or for S seconds
  upgrade                              buys the first upgrade that the wallet can pay
  travel HOTEL                         goes there by the map
  jump HOTEL LEVEL                     moves the player there, as if all before had been won; also into a live event
  give WHAT [N]                        adds Gold or Candies, or brings the Cat, the Clock or the outfit VeruvoHermes
  ride FLOOR                           sends the lift of the lift game there once guests are in, and waits for the next ones
  open WINDOW [STATE]                  shows a window with sample content
  language CODE                        en, ru, ...
  service NAME ok|late S|fail|silent   how the store, videos, ... answer from now on; without "internet" none is asked
  clock S [phone]                      moves the trusted clock on by S seconds, or only what the phone shows
  pause S                              puts the game into the background for S seconds, and prints what the phone says meanwhile
  state, tree NAME                     prints how the game stands; what the trees of that object are doing
  shot FILE.png                        saves the picture
  turns                                from the first one on nobody may begin to speak over somebody else, or the next one fails
  listen                               prints each sound from then on, when it begins
  quit, kill                           ends the game the orderly way, or at once
)";

// Holds just what main needs later. No script means that somebody plays by hand, and "-" as the
// script means standard input. The size goes to the window, or to the screen of a headless run.
struct Options {
    bool headless = false;
    std::optional<std::string> script;
    int width = 1280, height = 720;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; i++) {
        const std::string name = arguments[i];
        // Moves i on to the value, so the loop doesn't take it for an option: "--seed 5" uses up
        // two arguments. As the last argument, "--seed" alone throws.
        const auto value = [&]() -> std::string {
            if (i + 1 >= count) throw ScriptError(name + " needs a value");
            return arguments[++i];
        };
        // --developer, --save and --seed act at once on settings that the whole program shares,
        // while --headless, --script and --size only fill the options for main.
        if (name == "--headless") options.headless = true;
        else if (name == "--developer") ServiceSettings::Main().DeveloperBuild = true;
        else if (name == "--script") options.script = value();
        else if (name == "--save") Application::SetPersistentDataPath(value());
        else if (name == "--seed") Random::Seed(std::strtoull(value().c_str(), nullptr, 10));
        else if (name == "--size") {
            // Both numbers must be read and be at least 64: "1280x720" gives two, "1280" only one
            // and is refused.
            const std::string size = value();
            if (std::sscanf(size.c_str(), "%dx%d", &options.width, &options.height) != 2 || options.width < 64 || options.height < 64)
                throw ScriptError("\"" + size + "\" is no size such as 1280x720");
        } else if (name == "--help") {
            // Ends the program in the middle of reading, before a lock is taken or a window
            // opened.
            std::cout << Help;
            std::exit(0);
        } else {
            throw ScriptError("there is no option " + name + "; see --help");
        }
    }
    return options;
}

// Two games at once would overwrite each other's progress. The system lifts the lock, however the program ends.
void KeepOthersOut(bool isPlayerThere) {
    const std::string& folder = Application::PersistentDataPath();
    // The descriptor is kept open until the program ends, since closing it would give up the lock.
    // O_CLOEXEC keeps it from programs that this one may start, which could otherwise hold the
    // lock for longer.
    const int lock = ::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    // Only a lock that somebody else holds stops the start. After any other failure, such as a
    // folder where the file can't be opened, the game goes on without a lock.
    if (::flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    // A script has nobody to close the box and would hang there, so it gets only the exception.
    if (isPlayerThere) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Quendale", Localization::Get("SplashTab/AlreadyOpen").c_str(), nullptr);
    throw std::runtime_error("The game is already open with the progress in " + folder);
}

void PlayScript(const std::string& file) {
    ScriptPlayer player(std::cout);
    // One frame passes before the first command is read, so the script meets a game that is
    // already running.
    player.RunFrame();
    if (file == "-") return player.Play(std::cin);
    std::ifstream script(file);
    if (!script) throw ScriptError("can't read " + file);
    player.Play(script);
}

// Nothing but the script and the seed decides how such a run goes.
void LeaveTheWorldOutside() {
    // Only the time of day is shifted, by what the script player says the clock has moved; uptime
    // and zone are set to what they are at this moment.
    DeviceTime::Set(DeviceTime::UtcNow().AddSeconds(ScriptPlayer::ClockMoved()), DeviceTime::UptimeSeconds(), DeviceTime::ZoneOffset());  // now it goes on with the run's own time
    NetworkTime::TrustDevice();
    HttpClient::SetStandIn([](const HttpRequest&) { return HttpResponse{}; });  // no server can be reached
}

// What is to be saved gets there, what is to be sent has a moment, and nobody waits for answers.
void FinishJobs() {
    ProgramEnd::Begin();
    Jobs::WaitForAll();
}

}  // namespace

int main(int count, char** arguments) {
    Memory::Prepare();
    try {
        const Options options = ReadOptions(count, arguments);
        Application::SetHeadless(options.headless);
        // Also guards the end of main: without a script window->Play() is called, and a headless
        // run has no window.
        if (options.headless && !options.script) throw ScriptError("--headless needs --script");
        ServiceSettings::Main();  // no test has read this file: a mistake in it is told now
        if (options.headless) LeaveTheWorldOutside();
        KeepOthersOut(!options.script);
        // Stays empty in a headless run. As it lives inside the try, an error destroys it before
        // the message is printed, whereas an orderly end keeps it until the jobs are finished.
        std::optional<Window> window;
        if (options.headless) Screen::SetSize(options.width, options.height);
        else window.emplace(options.width, options.height);
        if (Scenes::Exists("GameStart")) Scenes::Load("GameStart");
        if (options.script) PlayScript(*options.script);
        else window->Play();
        // Comes before FinishJobs, so that jobs started while quitting are waited for as well.
        World::Quit();
        FinishJobs();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        FinishJobs();
        return 1;
    }
}
