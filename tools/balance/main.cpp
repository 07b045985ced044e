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
#include "framework/config/game_events_config.h"
#include "tables/writers.h"

namespace {

constexpr const char* Help = "tools/play_levels [HOTEL, WestRoad unless said [Normal or Hard], or a live event as FirstEvent] [PLAYERS of each kind, 50 unless said] [PICTURE.png] [PROCESSES] [only these kinds, as good,slow]\n";

// The game has one main thread, so each processor core gets a process, and each process its share of the players.
std::vector<LevelStory> PlayCourses(const Course& course, int players, const std::vector<int>& customers, int processes) {
    const int kinds = static_cast<int>(customers.size());
    std::vector<std::FILE*> results;
    std::vector<pid_t> children;
    for (int process = 0; process < processes; process++) {
        results.push_back(std::tmpfile());
        children.push_back(fork());
        if (children.back() < 0) throw std::runtime_error("no more processes can be started");
        if (children.back() > 0) continue;
        const auto report = [&](const LevelStory& result) { std::fwrite(&result, sizeof result, 1, results.back()); };
        for (int i = process; i < players * kinds; i += processes) {
            const int customer = customers[static_cast<std::size_t>(i % kinds)];
            PlayCourse(course, customer, i / kinds * std::size(Customers) + static_cast<std::size_t>(customer), report);
        }
        std::fflush(results.back());
        std::_Exit(0);
    }

    std::vector<LevelStory> tries;
    for (int process = 0; process < processes; process++) {
        int status = 0;
        waitpid(children[static_cast<std::size_t>(process)], &status, 0);
        if (status != 0) throw std::runtime_error("a player's game has crashed");
        std::FILE* file = results[static_cast<std::size_t>(process)];
        std::rewind(file);
        for (LevelStory one; std::fread(&one, sizeof one, 1, file) == 1;) tries.push_back(one);
        std::fclose(file);
    }
    return tries;
}

void Print(const std::vector<std::vector<LevelAverage>>& averages, const std::vector<std::vector<int>>& aims) {
    std::printf("Players who are perfect, good, slow, good but careless with their gold, and slow but equipped with boosters:\n"
                "level  first tries won           aimed        gold for a win           in the wallet            seconds                  patience left            losses in a row          target for aimed wins\n");
    const auto print = [&](std::size_t level, auto LevelAverage::*value, float scale) {
        for (const auto& row : averages)
            if (row[level].players > 0) std::printf("%5.0f", static_cast<float>(row[level].*value) * scale);
            else std::printf("    -");
    };
    for (std::size_t level = 0; level < averages[0].size(); level++) {
        std::printf("%5zu ", level + 1);
        print(level, &LevelAverage::wins, 100);
        for (const int wins : aims[level]) std::printf("%4d", wins);
        for (float LevelAverage::*value : {&LevelAverage::gold, &LevelAverage::wallet, &LevelAverage::seconds}) print(level, value, 1);
        print(level, &LevelAverage::timeLeft, 100);
        print(level, &LevelAverage::losses, 1);
        for (std::size_t skill = 0; skill < aims[level].size(); skill++) std::printf("%5d", averages[skill][level].TargetFor(static_cast<float>(aims[level][skill]) / 100));
        std::printf("\n");
    }
}

const LocationSettings& FindHotel(const LevelConfig& hotels, const std::string& name) {
    const auto hotel = std::ranges::find(hotels.Locations, ParseEnum<HotelName>(name, true).value_or(HotelName::None), &LocationSettings::Name);
    if (hotel == hotels.Locations.end() || hotel->Difficulties.empty()) throw std::runtime_error("there is no hotel " + name + " with levels");
    return *hotel;
}

GameEventName FindEvent(const std::string& name) { return ParseEnum<GameEventName>(name, true).value_or(GameEventName::None); }

HotelName HotelOf(GameEventName event) { return GameEventsConfigManager::Instance()->GetEventConfig(event)->EventLocation; }

LevelDifficulty FindDifficulty(std::string_view text) {
    return text == "Normal" ? LevelDifficulty::Normal : text == "Hard" ? LevelDifficulty::Hard : LevelDifficulty::Starting;
}

// Those whom a list such as "good,slow" names.
std::vector<int> FindCustomers(std::string_view names) {
    std::vector<int> found;
    for (int i = 0; i < static_cast<int>(std::size(Customers)); i++)
        if (names.find(Customers[i].name) != std::string_view::npos) found.push_back(i);
    if (found.empty()) throw std::runtime_error(Help);
    return found;
}

int Number(const char* text) {
    const int number = std::atoi(text);
    if (number < 1) throw std::runtime_error(Help);
    return number;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const bool isNamed = count > 1 && std::isalpha(static_cast<unsigned char>(arguments[1][0]));
        const LevelConfig hotels = ReadHotels();
        Course course;
        course.event = FindEvent(isNamed ? arguments[1] : "");
        const bool isEvent = course.event != GameEventName::None;
        const LocationSettings& hotel = FindHotel(hotels, isEvent ? EnumName(HotelOf(course.event)) : isNamed ? arguments[1] : "WestRoad");
        course.hotel = hotel.Name;
        if (isNamed) count--, arguments++;
        course.difficulty = isNamed && count > 1 ? FindDifficulty(arguments[1]) : LevelDifficulty::Starting;
        if (course.difficulty != LevelDifficulty::Starting) count--, arguments++;
        const int players = count > 1 ? Number(arguments[1]) : 50;
        const std::string picture = count > 2 ? arguments[2] : "build/levels.png";
        const int processes = count > 3 ? Number(arguments[3]) : static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u));
        const std::vector<int> customers = FindCustomers(count > 4 ? arguments[4] : "perfect,good,slow,careless,equipped");
        const std::vector<std::vector<LevelAverage>> averages = Average(PlayCourses(course, players, customers, processes));
        const std::vector<std::vector<int>> aims = ReadAimedWins(hotel.LocationMainScene + "/" + (isEvent ? EnumName(course.event) : EnumName(course.difficulty)));
        Print(averages, aims);
        const WalkTimes walks = MeasureWalks(hotel.Name);
        std::printf("Walks take %.2f s from a station to a room, %.2f s between stations, and a guest %.2f s from the desk to a room.\n", walks.stationToRoom,
                    walks.stationToStation, walks.deskToRoom);
        DrawCurve(averages, aims, picture);
        std::cout << "drawn in " << picture << "\n";
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
