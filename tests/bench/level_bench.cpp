/*
 * Measures the running game without drawing it, with HotelPlayer opening the hotel and starting
 * the level. One benchmark plays levels to their end and compares the seconds on the game's Clock
 * with the time measured; the other times single frames of a hotel in which the player does
 * nothing. Both step by a fixed sixtieth of a second, so the length of a step does not depend on
 * how fast the machine is.
 */
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/templates.h"
#include "framework/levels/goals_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/staff/employee.h"
#include "session/game_session_controller.h"
#include "stations/hotel_player.h"

namespace {

// Aim: the level takes at least 1000 times longer to play. 12 guests, 3 staff, 60 frames a second, without the interface.
void WholeLevel(benchmark::State& state) {
    SetLogToStandardError(false);
    double played = 0;
    std::size_t frames = 0;
    for (auto _ : state) {
        // Each round needs a new level, and setting it up must not count as playing it.
        state.PauseTiming();
        Frame::Reset();
        HotelPlayer::Open(4);
        Instantiate("characters/staff").GetComponent<Employee>()->hotelPosition = HotelPosition::Player;
        SessionSettings settings;
        settings.guestsInSession = 12;
        settings.RequestsForSessionSettings = {
            {{RequestConfig::Find("DrinkItem_Calm"), 12, 0, {}, 0}, {RequestConfig::Find("FoodItem_Calm"), 8, 0, {}, 0}}, 1, 2};
        settings.GuestsRequestCooldowns = {{0, 5, false, 0, 0}};
        // The settings have to be in place before StartLevel below.
        GameSessionSetup::Instance()->SetAsNewSingletone(settings);
        GoalsConfigManager::GuestsServedGoal->AddExtraResources(6);
        HotelPlayer::StartLevel();
        // The first frame of the level still belongs to the setup, so it runs while the timing is
        // paused.
        Frame::Run(1.0 / 60);
        state.ResumeTiming();

        const double begin = Clock::Now();
        while (GameSessionController::Instance()->IsPlaying()) {
            // The player looks twice in a second of play, at frames 0, 30, 60 and so on. The count
            // runs on from level to level, so a later level may have its first look up to 29
            // frames after its start.
            if (frames++ % 30 == 0) HotelPlayer::Look();
            Frame::Run(1.0 / 60);
        }
        played += Clock::Now() - begin;
        // A level that ends too early would seem fast, so its result is turned into an error.
        if (GoalsConfigManager::GuestsServedGoal->GuestsServed() != 12) state.SkipWithError("not all guests were served");
    }
    // A rate is divided by the measured time: 120 seconds of play in 0.1 seconds would show as
    // 1200.
    state.counters["times faster than play"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
    state.counters["seconds of play"] = benchmark::Counter(played, benchmark::Counter::kAvgIterations);
}
BENCHMARK(WholeLevel)->Unit(benchmark::kMillisecond);

// A frame in which nobody does anything, but clocks tick, cats breathe and guests wait. Aim: nothing allocated.
void QuietHotel(benchmark::State& state) {
    SetLogToStandardError(false);
    Frame::Reset();
    HotelPlayer::Open(1);
    HotelPlayer::StartLevel();
    // 7200 frames, or two minutes of play.
    for (int i = 0; i < 120 * 60; i++) Frame::Run(1.0 / 60);  // all guests are there, and all is ready
    // Taken after the two minutes, so only allocations of the quiet frames count, averaged over
    // the rounds.
    const std::size_t before = Allocations();
    for (auto _ : state) Frame::Run(1.0 / 60);
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
    Frame::Reset();
}
BENCHMARK(QuietHotel)->Unit(benchmark::kMicrosecond);

}  // namespace
