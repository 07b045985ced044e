/*
 * Measures what the game costs in processor time and memory and holds it against a table of
 * limits. Compare sets up memory shared between processes and forks a child for each part. The
 * child drives a scripted Player, Costs collects the frames through a callback, and Found keeps
 * the worst figure in the shared memory. When the last child is gone, the parent prints the table.
 * The parts run one after the other on one saved profile, so their order matters.
 */
#include "bench/aims.h"

#include <SDL.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/enums.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/draw/drawing.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/screen.h"
#include "engine/draw/sparing_target.h"
#include "engine/draw/window_target.h"
#include "framework/time/network_time.h"
#include "platform/http_client.h"
#include "profile/lives_node.h"
#include "shared/hotel_name.h"

DESCRIBE_ENUM(Phase, Answers, Input, Start, Update, Trees, Routines, Tweens, Animators, LateUpdate, Layout, Draw, Destroy, Scenes, Count)

namespace {

// Index into both AimOf and the figures, so a new row needs its aim at the same place in the table
// below. A forgotten one at the end would still compile and leave a null text.
enum Row { FirstPicture, MenuReady, OtherHotel, BusyMoment, OpenWindow, HitchesInPlay, HitchesOnTheWay, IdleMenu, Pause, Speed, MostMemory, RowCount };

struct Aim {
    const char* what;
    const char* unit;
    double limit;
    bool isLeast = false;  // it must be reached, not kept
};
constexpr std::array<Aim, RowCount> AimOf{{
    {"from start to the first picture", "ms", 100},
    {"from start to the hotel menu with a saved game", "ms", 150},
    {"from one hotel to another", "ms", 1000},
    {"a frame in software at 1280 x 720, the busiest second of any hotel", "ms", 4},
    {"a frame with any window, all of it drawn", "ms", 6},
    {"frames over 16.7 ms from the tap on \"Play\" to the result", "", 0},
    {"frames over 16.7 ms on the way to another hotel", "", 1},
    {"share of a core, the menu that nobody touches", "%", 8},
    {"share of a core, a paused game", "%", 2},
    {"times faster than play, undrawn", "x", 2500, true},
    {"memory at 2400 x 1080 with sound, in any hotel and after 24 travels", "MB", 120},
}};

// The worst that any of the plays has found. All of them share it.
struct Figure {
    bool isKnown = false;
    double value = 0;
    // A plain array, not a std::string: the figure lies in memory shared between processes, and a
    // text on the child's heap would mean nothing to the parent.
    char place[80] = "";

    void Take(const Aim& aim, double found, const std::string& where) {
        // Keeps the worse of two values, which is the smaller one where the aim must be reached. A
        // speed of 3000 after 2600 is dropped, a frame of 3.1 ms after one of 2.8 is taken. An
        // equal value leaves the first place standing.
        if (isKnown && (aim.isLeast ? found >= value : found <= value)) return;
        isKnown = true;
        value = found;
        std::snprintf(place, sizeof place, "%s", where.c_str());
    }
};
Figure* figures = nullptr;

void Found(Row row, double value, const std::string& where = "") { figures[row].Take(AimOf[row], value, where); }

constexpr double LongFrame = 1000.0 / 60;  // milliseconds
// Holds as long as the hotels are numbered from 0 without gaps and Submarine is the last of them.
constexpr int HotelCount = static_cast<int>(HotelName::Submarine) + 1;

// Stands still while the thread sleeps or waits, and leaves out what other threads do.
double ProcessorTime() {  // of this thread, in milliseconds
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// What each frame has cost, phase by phase.
struct FrameCost {
    std::array<double, static_cast<std::size_t>(Phase::Count)> phases{};
    double whole = 0;

    std::string Reason() const {
        const auto most = std::ranges::max_element(phases);
        char text[60];
        std::snprintf(text, sizeof text, "%s %.1f ms", EnumName(static_cast<Phase>(most - phases.begin())).c_str(), *most);
        return text;
    }
};

class Costs {
public:
    // Asking for the time costs more than a whole frame that isn't drawn, so phases are told apart only if wanted.
    static void Begin(bool byPhase = true) {
        All().clear();
        Frame::Watch(byPhase ? NotePhase : NoteFrame);
    }
    static std::vector<FrameCost>& All() {
        static std::vector<FrameCost> all;
        return all;
    }
    static double Sum() {
        double sum = 0;
        for (const FrameCost& frame : All()) sum += frame.whole;
        return sum;
    }
    // Gives 0 unless Begin was told to watch by phase, as NoteFrame fills in only the whole.
    static double Of(Phase phase) {
        double sum = 0;
        for (const FrameCost& frame : All()) sum += frame.phases[static_cast<std::size_t>(phase)];
        return sum;
    }
    static double Mean() { return Sum() / static_cast<double>(All().size()); }
    static double BusiestSecond(std::size_t begin) {
        constexpr std::size_t Second = 60;
        double sum = 0, most = 0;
        for (std::size_t i = begin; i < All().size(); i++) {
            // A sliding sum over 60 frames: each new one enters, and the one 60 before it leaves.
            // It is divided by 60 even while the window fills, so 30 frames of 4 ms alone give 2.
            sum += All()[i].whole - (i >= begin + Second ? All()[i - Second].whole : 0);
            most = std::max(most, sum / Second);
        }
        return most;
    }
    static int LongFrames() {
        return static_cast<int>(std::ranges::count_if(All(), [](const FrameCost& frame) { return frame.whole > LongFrame; }));
    }

private:
    // Called as a phase begins, so the time since the last call belongs to the phase before it,
    // hence the - 1. At Input the time goes to Answers, at Count to Scenes. At Answers a new frame
    // opens and nothing is booked, which keeps the time between frames out.
    static void NotePhase(Phase next) {
        const double now = ProcessorTime();
        if (next == Phase::Answers) All().emplace_back();
        else All().back().phases[static_cast<std::size_t>(next) - 1] = now - last, All().back().whole += now - last;
        last = now;
    }
    static void NoteFrame(Phase next) {
        if (next == Phase::Answers) All().emplace_back(), last = ProcessorTime();
        else if (next == Phase::Count) All().back().whole = ProcessorTime() - last;
    }

    static inline double last = 0;
};

// A player who has the game to himself, on a profile of his own.
class Player : public ScriptPlayer {
public:
    Player(int width, int height, bool isDrawn = true) : ScriptPlayer(said) {
        SetLogToStandardError(false);
        // The folder carries the parent's process id. All children of a run therefore share one
        // saved game, and Compare finds the folder under its own id when it clears up.
        Application::SetPersistentDataPath(Folder());
        Application::SetHeadless(!isDrawn);  // whoever sees it hears it as well
        Random::Seed(7);
        NetworkTime::TrustDevice();
        HttpClient::SetStandIn([](const HttpRequest&) { return HttpResponse{}; });
        Screen::SetSize(width, height);
        Scenes::Load("GameStart");
        LivesNode::RestoreAllLives();  // who came before left his level in the middle
        if (!isDrawn) return;
        // Set before SDL starts, so that neither a screen nor a sound card is needed.
        SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        SDL_Init(SDL_INIT_VIDEO);
        target = MakeWindowTarget(SDL_CreateWindow("", 0, 0, width, height, 0));
        Drawing::ShowOn(target.get());
    }

    // Of all players, one after the other.
    static std::string Folder() { return std::filesystem::temp_directory_path() / ("quendale-aims-" + std::to_string(::getppid())); }

    void Do(const std::string& script) {
        std::istringstream lines(script);
        Play(lines);
    }

private:
    std::ostringstream said;
    std::unique_ptr<DrawTarget> target;
};

void PrintSlowest(const std::string& hotel) {
    constexpr std::size_t Shown = 5;
    std::vector<std::size_t> order(Costs::All().size());
    for (std::size_t i = 0; i < order.size(); i++) order[i] = i;
    const std::size_t count = std::min(Shown, order.size());
    // Sorts the numbers of frames, not the frames, so the list keeps its order and a number still
    // tells the time: frame 330 is at 5.5 s.
    std::ranges::partial_sort(order, order.begin() + static_cast<std::ptrdiff_t>(count), std::greater(), [](std::size_t i) { return Costs::All()[i].whole; });
    std::printf("%s: %zu frames, %.2f ms on average\n", hotel.c_str(), order.size(), Costs::Mean());
    for (std::size_t i = 0; i < count; i++)
        std::printf("    %5.1f s %6.1f ms, of these %s\n", static_cast<double>(order[i]) / 60, Costs::All()[order[i]].whole,
                    Costs::All()[order[i]].Reason().c_str());
}

// The plays

template <HotelName Hotel>
void MinuteOf(bool slowest) {
    const std::string name = EnumName(Hotel);
    Player player(1280, 720);
    player.Do("home\njump " + name + " 12");
    Costs::Begin();
    player.Do("level");
    // Only the busiest second is sought from here on. The long frames include those of "level" as
    // well.
    const std::size_t begin = Costs::All().size();  // windows have an aim of their own
    player.Do("play good for 60");
    Found(BusyMoment, Costs::BusiestSecond(begin), name);
    Found(HitchesInPlay, Costs::LongFrames(), name);
    if (slowest) PrintSlowest(name);
}

// With the game that the plays before have saved.
void Start(bool) {
    const double begin = ProcessorTime();
    Player player(1280, 720);
    player.RunFrame();
    player.RunFrame();
    Found(FirstPicture, ProcessorTime() - begin);
    Costs::Begin();
    player.Do("home");
    // Drawing is taken off only from Begin on; the two frames before it count whole.
    Found(MenuReady, ProcessorTime() - begin - Costs::Of(Phase::Draw));
}

// In percent, at 60 pictures a second.
double ShareOfCore() {
    constexpr int Seconds = 20;
    Costs::Begin();
    for (int i = 0; i < Seconds * 60; i++) {
        // Frames follow each other here without the pause of a real display, so background work
        // gets its time now. The wait lies between two frames and isn't counted.
        Jobs::WaitForAll();
        Frame::Run(1.0 / 60);
    }
    // Milliseconds per second of play, divided by 10, are percent: 1600 ms in 20 s are 80 a
    // second, or 8%.
    return Costs::Sum() / Seconds / 10;
}

void Rest(bool) {
    Player player(1280, 720);
    player.Do("home\njump WestRoad 5\nwait 6");
    Found(IdleMenu, ShareOfCore());
    player.Do("level\nplay good for 20\nback\nwait 2");
    Found(Pause, ShareOfCore());
}

void Windows(bool slowest) {
    Player player(1280, 720);
    player.Do("home");
    for (SceneObject* root : Scenes::Active().roots) root->SetActive(false);  // each window brings the hotel that lies behind it
    const std::unique_ptr<DrawTarget> picture = MakeSparing(std::make_unique<MemoryTarget>(1280, 720));
    for (const std::string& file : Resources::List("templates/windows", ".json")) {
        const std::string name = std::filesystem::path(file).stem();
        // A template that the script can't open gets no figure.
        if (!player.Try("open " + name)) continue;
        Drawing::Picture();
        constexpr int Times = 5;
        const double begin = ProcessorTime();
        for (int i = 0; i < Times; i++) {
            picture->ForgetAll();  // or it would draw only what has changed
            Drawing::Draw(*picture);
            picture->Present();
        }
        const double cost = (ProcessorTime() - begin) / Times;
        Found(OpenWindow, cost, name);
        if (slowest && cost > AimOf[OpenWindow].limit) std::printf("%s: %.1f ms\n", name.c_str(), cost);
    }
}

void Undrawn(bool) {
    Player player(1280, 720, false);
    player.Do("home\njump WestRoad 12\nlevel");
    Costs::Begin(false);
    player.Do("play good for 120");
    // Time played over time spent: 7200 frames are 120000 ms of play, and if they cost 48 ms the
    // game runs 2500 times faster.
    Found(Speed, static_cast<double>(Costs::All().size()) / 60 * 1000 / Costs::Sum());
}

double MegabytesInUse() {
    std::ifstream file("/proc/self/statm");
    double whole = 0, resident = 0;
    file >> whole >> resident;
    // The first two numbers of statm are counted in pages, and the second is what lies in real
    // memory. 25600 pages of 4096 bytes are 100 MB.
    return resident * static_cast<double>(::sysconf(_SC_PAGESIZE)) / (1 << 20);
}

std::string NextHotel() {
    // Lasts as long as the process. The parent doesn't call this, so each part that is forked from
    // it begins with the first hotel.
    static int number = 0;
    return EnumName(static_cast<HotelName>(number++ % HotelCount));
}

void Travels(bool slowest) {
    Player player(1280, 720);
    // Starts in the last hotel, as NextHotel begins with the first; so each travel leads to
    // another one.
    player.Do("home\njump Submarine 12");
    for (int i = 0; i < HotelCount * 2; i++) {
        const std::string name = NextHotel();
        Costs::Begin();
        player.Do("travel " + name);
        Found(OtherHotel, Costs::Sum() - Costs::Of(Phase::Draw), name);
        Found(HitchesOnTheWay, Costs::LongFrames(), name);
        if (slowest) PrintSlowest("to " + name);
    }
}

void MemoryAfterTravels(bool) {
    Player player(2400, 1080);
    player.Do("home\njump Submarine 12");
    for (int i = 0; i < HotelCount * 3; i++) {
        const std::string name = NextHotel();
        player.Do("travel " + name);
        // Taken after each travel, as the peak may lie before the end.
        Found(MostMemory, MegabytesInUse(), name);
    }
}

struct Part {
    const char* name;
    void (*play)(bool slowest);
};
// Their order counts: "start" wants a saved game, which the hotels above it leave behind.
constexpr Part Parts[] = {
    {"WestRoad", MinuteOf<HotelName::WestRoad>},
    {"Island", MinuteOf<HotelName::Island>},
    {"ForestLake", MinuteOf<HotelName::ForestLake>},
    {"SakuraLeaf", MinuteOf<HotelName::SakuraLeaf>},
    {"Honeymoon", MinuteOf<HotelName::Honeymoon>},
    {"ArabianNight", MinuteOf<HotelName::ArabianNight>},
    {"Castle", MinuteOf<HotelName::Castle>},
    {"Submarine", MinuteOf<HotelName::Submarine>},
    {"start", Start},
    {"rest", Rest},
    {"windows", Windows},
    {"undrawn", Undrawn},
    {"travels", Travels},
    {"memory", MemoryAfterTravels},
};

// In a process of its own, so that each begins like the game does.
void PlayApart(const Part& part, bool slowest) {
    // Text still in the buffer would be copied into the child and printed twice.
    std::fflush(nullptr);
    const pid_t child = ::fork();
    if (child != 0) {
        int status = 0;
        ::waitpid(child, &status, 0);
        // Exit code 1 and an end by signal both give another status, and either stops the whole
        // run before the table.
        if (status == 0) return;
        std::printf("%s could not be measured\n", part.name);
        std::exit(1);
    }
    int result = 0;
    try {
        part.play(slowest);
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        result = 1;
    }
    // Needed because _exit doesn't flush what printf has buffered.
    std::fflush(nullptr);
    ::_exit(result);
}

void PrintTable(bool isPart) {
    int missed = 0;
    for (std::size_t row = 0; row < RowCount; row++) {
        const Aim& aim = AimOf[row];
        const Figure& found = figures[row];
        // When one part is played, the rows of the others are left out. In a full run an unknown
        // one stays as "?" and counts as missed.
        if (!found.isKnown && isPart) continue;
        const bool isReached = found.isKnown && (aim.isLeast ? found.value >= aim.limit : found.value <= aim.limit);
        missed += !isReached;
        char value[40] = "?";
        if (found.isKnown) std::snprintf(value, sizeof value, "%.4g", found.value);
        std::printf("%-70s %8s %-2s  aim %5g  %s%s%s\n", aim.what, value, aim.unit, aim.limit, isReached ? "" : "FALLS SHORT ",
                    found.place[0] ? "in " : "", found.place);
    }
    // Both texts are given the number; printf ignores an argument that its format doesn't use.
    std::printf(missed ? "%d aims are missed.\n" : "No aim is missed.\n", missed);
}

}  // namespace

void Aims::Compare(bool slowest, std::string_view only) {
    // Shared pages stay common after a fork, so what a child stores reaches the parent. They are
    // mapped and given their initial values before the first child exists.
    void* const shared = ::mmap(nullptr, sizeof(Figure) * RowCount, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    figures = new (shared) Figure[RowCount];
    for (const Part& part : Parts)
        if (only.empty() || only == part.name) PlayApart(part, slowest);
    std::filesystem::remove_all(std::filesystem::temp_directory_path() / ("quendale-aims-" + std::to_string(::getpid())));
    PrintTable(!only.empty());
}
