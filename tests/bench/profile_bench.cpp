/*
 * Measures saving and loading one large profile. Fill builds it through the nodes in a temporary
 * folder, saves it and waits for the jobs, so both benchmarks start with the work of the setup
 * done. Saving times only what the calling thread does, since the jobs are waited for while the
 * timing is paused. Loading forgets the profile and then asks for the data of the six nodes that
 * Fill has filled.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/frame.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/lives_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/settings_node.h"
#include "profile/skins_node.h"
#include "profile/tests_node.h"
#include "profile/upgrades_node.h"

namespace {

// A player of three years: eight hotels with 40 upgrades each, 200 tutorial steps, 60 offers.
void Fill() {
    Frame::Reset();
    SetLogToStandardError(false);
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "quendale-bench";
    // The files go here and the profile in memory goes with Forget below. If either stayed, the
    // next Fill would append the same hotels to UpgradesData once more.
    std::filesystem::remove_all(folder);
    Application::SetPersistentDataPath(folder);
    ProfileManager::Forget();
    for (const HotelName hotel : EnumValues<HotelName>()) {
        HotelUpgradesSaveToken upgrades{hotel, {}, 30};
        // Gives 40 different pairs of type and second number: 0 to 18 are the 19 types with 0, 19
        // is type 0 with 1, and 39 is type 1 with 2.
        for (int i = 0; i < 40; i++) upgrades.UpgradesData.push_back({static_cast<HotelUpgradeType>(i % 19), i / 19, 3, nullptr, false});
        UpgradesNode::Data().UpgradesData.push_back(upgrades);
    }
    for (int i = 0; i < 200; i++) ProgressNode::Data().TutorialEvents["tutorial_step_" + std::to_string(i)] = 1;
    for (int i = 0; i < 60; i++) PurchasesNode::Data().ActiveOffersInfo["special_offer_" + std::to_string(i)].LastLevelActivated = i;
    for (const BoosterType type : EnumValues<BoosterType>()) BoostersNode::AddBooster(type, 5, 0);
    for (int i = 0; i < 50; i++) TestsNode::UpdateTestData({"Test_" + std::to_string(i), "B", true, false});
    for (int i = 0; i < 100; i++) SkinsNode::UnlockSkin("Hostess", "Skin_" + std::to_string(i));
    // Upgrades, progress and purchases were filled by writing straight into Data(), which tells no
    // one of a change, so they are saved by hand. The nodes go first, then the profile as a whole.
    UpgradesNode::Save();
    ProgressNode::Save();
    PurchasesNode::Save();
    TestsNode::Save();
    ProfileManager::Save(true);
    // Otherwise writing could still be going on when the first round starts.
    Jobs::WaitForAll();
}

// What a frame pays for a save. Aim: under 2 ms.
void SavingAFullProfile(benchmark::State& state) {
    Fill();
    for (auto _ : state) {
        // Changes the profile in each round, so that there is something new to save.
        BalanceNode::AddResource(1, ResourceType::Gold);
        ProfileManager::Save(false);
        state.PauseTiming();
        // Keeps one round's jobs from running into the next, and their time out of the result.
        Jobs::WaitForAll();
        state.ResumeTiming();
    }
    state.counters["bytes"] = static_cast<double>(ProfileManager::GetJson().size());
}
// The number of rounds is fixed because the library would otherwise go on until the timed part
// alone is long enough, and the untimed waiting would stretch the run.
BENCHMARK(SavingAFullProfile)->Unit(benchmark::kMillisecond)->Iterations(200);

// From the file to the last node. Aim: under 10 ms.
void LoadingAFullProfile(benchmark::State& state) {
    Fill();
    for (auto _ : state) {
        ProfileManager::Forget();
        benchmark::DoNotOptimize(ProfileManager::Data());
        // Takes a size from each of the six nodes, so that getting their data falls into the
        // timing; DoNotOptimize keeps the sum from being dropped as unused.
        benchmark::DoNotOptimize(UpgradesNode::Data().UpgradesData.size() + ProgressNode::Data().TutorialEvents.size() + PurchasesNode::Data().ActiveOffersInfo.size() +
                                 BoostersNode::Data().BoosterStates.size() + TestsNode::Data().testsData.size() + SkinsNode::Data().CharactersSkinDataByName.size());
    }
}
BENCHMARK(LoadingAFullProfile)->Unit(benchmark::kMillisecond);

}  // namespace
