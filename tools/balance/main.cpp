/*
 * Plays simulated players through a stretch of the game and prints for each level how each kind of
 * them fared, next to the wins that are aimed at. FindJourney turns a name into a list of courses,
 * PlayCareers spreads the careers over forked processes and gathers their stories through
 * temporary files, and Average condenses these for Print and DrawCurve. Errors travel as
 * exceptions to main, which prints them and returns 1.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "balance/career.h"
#include "balance/curve.h"
#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "framework/config/game_events_config.h"
#include "tables/writers.h"

namespace {

constexpr const char* Help =
    "tools/play_levels [HOTEL [Normal or Hard], FROM..TO, or a live event as FirstEvent; everything unless said] [PLAYERS of each kind, 10 unless said] "
    "[PICTURE.png] [PROCESSES] [only these kinds, as good,slow]\n";

// What players go through, and from where on one wants to know it.
struct Journey {
    // Starts at the first hotel even if a later one is asked for. The courses before first are
    // part of the way, but their results are not printed.
    std::vector<Course> way;
    std::size_t first = 0;
};

// The game has one main thread, so each processor core gets a process, and each process its share of the players.
std::vector<LevelStory> PlayCareers(const Journey& journey, int players, const std::vector<int>& customers, int processes) {
    const int kinds = static_cast<int>(customers.size());
    std::vector<std::FILE*> results;
    std::vector<pid_t> children;
    for (int process = 0; process < processes; process++) {
        // Opened before the fork, so that parent and child hold the same file. They share its
        // position too, which is why the parent rewinds it before reading.
        results.push_back(std::tmpfile());
        children.push_back(fork());
        if (children.back() < 0) throw std::runtime_error("no more processes can be started");
        if (children.back() > 0) continue;
        // Stories go from process to process as raw bytes, so LevelStory has to stay trivially
        // copyable. A string or vector in it would arrive as a pointer into the memory of a
        // process that is gone.
        const auto report = [&](const LevelStory& result) { std::fwrite(&result, sizeof result, 1, results.back()); };
        // With 2 kinds, 10 players and 4 processes, process 1 takes i = 1, 5, 9, 13 and 17. Of
        // these, i = 5 is player 2 of the second kind, as 5 / 2 is 2 and 5 % 2 is 1. Each kind
        // gets the same player numbers, from 0 on.
        for (int i = process; i < players * kinds; i += processes) {
            const int customer = customers[static_cast<std::size_t>(i % kinds)];
            PlayCareer(journey.way, journey.first, customer, static_cast<std::uint64_t>(i / kinds), report);
        }
        // _Exit does not flush streams, so the results are flushed by hand. It is used because a
        // normal exit would also write out what the parent had left in its own buffers, a second
        // time.
        std::fflush(results.back());
        std::_Exit(0);
    }

    std::vector<LevelStory> tries;
    for (int process = 0; process < processes; process++) {
        int status = 0;
        // A file is complete only when its child has ended, so waiting comes before reading.
        waitpid(children[static_cast<std::size_t>(process)], &status, 0);
        // An exception in a child ends in main's catch there, which returns 1, so it is noticed
        // here just as a crash is.
        if (status != 0) throw std::runtime_error("a player's game has crashed");
        std::FILE* file = results[static_cast<std::size_t>(process)];
        std::rewind(file);
        for (LevelStory one; std::fread(&one, sizeof one, 1, file) == 1;) tries.push_back(one);
        std::fclose(file);
    }
    return tries;
}

std::string NameOf(const Course& course) {
    // An event's course has a hotel too, so the event has to be asked for first.
    if (course.event != GameEventName::None) return EnumName(course.event);
    return EnumName(course.hotel) + (course.difficulty == LevelDifficulty::Starting ? "" : " " + EnumName(course.difficulty));
}

// A group of columns, with one for each kind of player.
struct Group {
    const char* title;
    // Points to the member that the column shows, so that Print can handle the columns in one
    // loop. The member is multiplied by scale before it is rounded: wins of 0.85 with a scale of
    // 100 are printed as 85.
    float LevelAverage::*value;
    float scale;
    int width;
};
constexpr Group Groups[]{
    {"wins", &LevelAverage::wins, 100, 5},       {"earned", &LevelAverage::earned, 1, 7},     {"gold", &LevelAverage::gold, 1, 7},
    {"gems", &LevelAverage::gems, 1, 5},         {"silver", &LevelAverage::silver, 1, 7},     {"keys", &LevelAverage::keys, 1, 5},
    {"upgrades", &LevelAverage::upgrades, 1, 4}, {"seconds", &LevelAverage::seconds, 1, 5},   {"patience", &LevelAverage::timeLeft, 100, 4},
    {"days", &LevelAverage::days, 1, 4},
};

// The two tables are turned against each other: averages goes by kind and then level, aims by
// level and then kind. Entries of customers are indexes into both, so kinds that did not play are
// skipped. There must be a row of aims for each level.
void Print(const std::vector<std::vector<LevelAverage>>& averages, const std::vector<std::vector<int>>& aims, const std::vector<int>& customers) {
    std::printf("level   aimed");
    // One title spans the columns of the kinds that play: a width of 5 with 7 kinds makes 35
    // characters.
    const auto title = [&](const char* text, int width) { std::printf(" |%*s", width * static_cast<int>(customers.size()), text); };
    for (const Group& group : Groups) title(group.title, group.width);
    title("lost", 4);
    title("target for aimed wins", 7);
    for (std::size_t level = 0; level < averages[0].size(); level++) {
        std::printf("\n%5zu ", level + 1);
        for (const int wins : aims[level]) std::printf("%4d", wins);
        const auto print = [&](int width, auto valueOf) {
            std::printf(" |");
            for (const int customer : customers)
                std::printf("%*ld", width,
                            std::lround(valueOf(averages[static_cast<std::size_t>(customer)][level], static_cast<std::size_t>(customer))));
        };
        for (const Group& group : Groups) print(group.width, [&](const LevelAverage& average, std::size_t) { return average.*group.value * group.scale; });
        print(4, [](const LevelAverage& average, std::size_t) { return static_cast<float>(average.losses); });
        print(7, [&](const LevelAverage& average, std::size_t customer) {
            // A table may name aims for fewer kinds than there are; the others get a 0. Aims are
            // percentages and TargetFor takes a share, so 85 is passed as 0.85.
            const bool hasAim = customer < aims[level].size();
            return hasAim ? static_cast<float>(average.TargetFor(static_cast<float>(aims[level][customer]) / 100)) : 0;
        });
    }
    std::printf("\n");
}

// From the first level of the first hotel to the last of the last one; then the harder rounds.
std::vector<Course> WholeWay(const LevelConfig& hotels) {
    std::vector<Course> way;
    // The outer loop is the difficulty, so all hotels come once before a harder round begins. A
    // hotel with two entries in Difficulties takes part for the values 0 and 1 and is left out
    // from 2 on.
    for (const LevelDifficulty difficulty : EnumValues<LevelDifficulty>())
        for (const LocationSettings& hotel : hotels.Locations)
            if (static_cast<std::size_t>(difficulty) < hotel.Difficulties.size()) way.push_back({hotel.Name, difficulty});
    return way;
}

Journey FindJourney(const std::string& name, LevelDifficulty difficulty, const LevelConfig& hotels) {
    // An event stands alone: its way is a single course in the hotel that its config names, with
    // no hotels before it.
    if (const auto event = ParseEnum<GameEventName>(name, true); event && *event != GameEventName::None)
        return {{{GameEventsConfigManager::Instance()->GetEventConfig(*event)->EventLocation, LevelDifficulty::Starting, *event}}};
    Journey journey{WholeWay(hotels)};
    const auto find = [&](const std::string& hotel) {
        const auto course = std::ranges::find_if(
            journey.way, [&](const Course& one) { return EqualsIgnoringCase(EnumName(one.hotel), hotel) && one.difficulty == difficulty; });
        if (course == journey.way.end()) throw std::runtime_error("there is no hotel " + hotel + " with such levels");
        return static_cast<std::size_t>(course - journey.way.begin());
    };
    // Without dots, substr gets npos as its length, so from is the whole name and to the same: a
    // single hotel. In "A..B" both ends are looked up, and "A.." leaves to empty, which keeps the
    // way up to its end. An empty name keeps all of it.
    const std::size_t dots = name.find("..");
    const std::string from = name.substr(0, dots), to = dots == std::string::npos ? from : name.substr(dots + 2);
    if (!from.empty()) journey.first = find(from);
    if (!to.empty()) journey.way.resize(find(to) + 1);
    return journey;
}

// Other text counts as Starting. For main this means that the argument was no difficulty, so it
// stays in place to be read as the number of players.
LevelDifficulty FindDifficulty(std::string_view text) {
    return text == "Normal" ? LevelDifficulty::Normal : text == "Hard" ? LevelDifficulty::Hard : LevelDifficulty::Starting;
}

// Those whom a list such as "good,slow" names.
std::vector<int> FindCustomers(std::string_view names) {
    // Looks for each known name in the list, so the result has the order of Customers and not the
    // order typed.
    std::vector<int> found;
    for (int i = 0; i < static_cast<int>(std::size(Customers)); i++)
        if (names.find(Customers[i].name) != std::string_view::npos) found.push_back(i);
    if (found.empty()) throw std::runtime_error(Help);
    return found;
}

int Number(const char* text) {
    // atoi gives 0 for text that is no number, so such text ends in the help as well.
    const int number = std::atoi(text);
    if (number < 1) throw std::runtime_error(Help);
    return number;
}

std::vector<std::vector<int>> AimsOf(const Course& course, const LevelConfig& hotels) {
    const auto hotel = std::ranges::find(hotels.Locations, course.hotel, &LocationSettings::Name);
    // For an event, its name takes the place of the difficulty in the table's path.
    return ReadAimedWins(hotel->LocationMainScene + "/" + (course.event != GameEventName::None ? EnumName(course.event) : EnumName(course.difficulty)));
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const bool isNamed = count > 1 && std::isalpha(static_cast<unsigned char>(arguments[1][0]));
        const std::string name = isNamed ? arguments[1] : "";
        // Moving on by one argument keeps the later ones at the same places, whether a hotel was
        // named or not.
        if (isNamed) count--, arguments++;
        const LevelDifficulty difficulty = isNamed && count > 1 ? FindDifficulty(arguments[1]) : LevelDifficulty::Starting;
        if (difficulty != LevelDifficulty::Starting) count--, arguments++;
        const int players = count > 1 ? Number(arguments[1]) : 10;
        const std::string picture = count > 2 ? arguments[2] : "build/levels.png";
        // hardware_concurrency may return 0 when it can't tell; at least one process is needed to
        // play at all.
        const int processes = count > 3 ? Number(arguments[3]) : static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u));
        const std::vector<int> customers = FindCustomers(count > 4 ? arguments[4] : "perfect,good,slow,careless,equipped,keen,casual");

        const LevelConfig hotels = ReadHotels();
        const Journey journey = FindJourney(name, difficulty, hotels);
        const std::vector<LevelStory> stories = PlayCareers(journey, players, customers, processes);
        std::printf("Each column has, in this order, players who are");
        for (const int customer : customers) std::printf(" %s", Customers[customer].name);
        for (std::size_t course = journey.first; course < journey.way.size(); course++) {
            // The index counts from the start of the way, not from first.
            const std::vector<std::vector<LevelAverage>> averages = Average(stories, static_cast<int>(course));
            const std::vector<std::vector<int>> aims = AimsOf(journey.way[course], hotels);
            std::printf("\n\n%s\n", NameOf(journey.way[course]).c_str());
            Print(averages, aims, customers);
            // There is one picture file, so only the last course is drawn.
            if (course == journey.way.size() - 1) DrawCurve(averages, aims, picture);
        }
        const HotelName last = journey.way.back().hotel;
        const WalkTimes walks = MeasureWalks(last);
        std::printf("\nIn %s walks take %.2f s from a station to a room, %.2f s between stations, and a guest %.2f s from the desk to a room.\n",
                    EnumName(last).c_str(), walks.stationToRoom, walks.stationToStation, walks.deskToRoom);
        std::cout << "Its curve is drawn in " << picture << "\n";
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
