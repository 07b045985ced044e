#include "balance/career.h"

#include <filesystem>
#include <sstream>

#include <unistd.h>

#include "app/level_player.h"
#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/requests/request.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/menu/level_start_ui_controller.h"
#include "profile/balance_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "session/game_session_controller.h"

namespace {

constexpr const char* Hotel = "Hotel_01";
constexpr int MostTries = 10;  // of one level; then he is led past it
constexpr double PayTime = 3;  // seconds until a won level has been paid for

// How much patience guests had left when they were served.
class Patience : public Tracked {
public:
    Patience() { EventsController::Subscribe<&Patience::OnRequest>(this); }
    float Average() const { return count > 0 ? sum / static_cast<float>(count) : 0; }

private:
    void OnRequest(const StateUpdateStruct& event) {
        const Request& request = *event.request;
        if (request.CurrentState() != RequestState::Finished) return;
        sum += request.requestSetup.unlimited ? 1 : 1 - request.performingTime / request.GetTimeWithAllBonusesAplied(RequestSpeed::Bad);
        count++;
    }

    float sum = 0;
    int count = 0;
};

// A new game, whose save goes with it.
class NewGame {
public:
    explicit NewGame(std::uint64_t seed) {
        Frame::Reset();
        Application::Reset();
        Application::SetHeadless(true);
        Application::SetPersistentDataPath(folder);
        Random::Seed(seed);
        SetLogToStandardError(false);
    }
    ~NewGame() {
        Frame::Reset();
        std::filesystem::remove_all(folder);
    }

private:
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("quendale-levels-" + std::to_string(getpid()));
};

// Deliveries don't take time here: a player sleeps now and then.
void BuyUpgrade() {
    const Recommendation* advice = UpgradesNode::CheckForRecommendation();
    const HotelUpgradeBase* upgrade = advice ? FindUpgrade(advice->upgradeType, advice->upgradeNumber) : nullptr;
    if (!upgrade) return;
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    const UpgradeSaveToken& state = *UpgradesNode::GetDataForUpgrade(hotel, upgrade->upgradeType, upgrade->upgradeNumberId);
    if (!UpgradesNode::CanBuyUpgrade(*upgrade, state, false)) return;
    for (const ResourceRewardInfo& price : upgrade->GetPrice(state.level + 1, false)) BalanceNode::RemoveResource(price.Value, price.Type);
    UpgradesNode::LevelUpUpgrade(hotel, upgrade->upgradeType, upgrade->upgradeNumberId);
}

void OpenHotel(ScriptPlayer& script) {
    Scenes::Load(Hotel);
    script.WaitUntil([] { return GameSessionController::Instance() && GameSessionController::Instance()->IsLoadedLevel(); }, 10, "the level");
    script.RunFrame();  // the hotel starts
}

FirstTry PlayLevel(ScriptPlayer& script, const PlayerSkill& skill) {
    OpenHotel(script);
    const int goldBefore = BalanceNode::GetResourceCount(ResourceType::Gold);
    LevelStartUIController::BeginLevel();
    script.WaitUntil([] { return GameSessionController::Instance()->IsPlaying(); }, 20, "playing");

    const Patience patience;
    const double begin = Clock::Now();
    LevelPlayer(script, skill).Play();
    const float seconds = static_cast<float>(Clock::Now() - begin);
    script.Wait(PayTime);
    return {.isWon = ProgressNode::IsLastSessionWon, .gold = BalanceNode::GetResourceCount(ResourceType::Gold) - goldBefore, .seconds = seconds, .timeLeft = patience.Average()};
}

}  // namespace

void PlayHotel(int skill, std::uint64_t seed, const std::function<void(const FirstTry&)>& report) {
    const NewGame game(seed);
    std::ostringstream silence;
    ScriptPlayer script(silence);
    script.RunFrame();
    while (ProgressNode::GameProgressStats().Difficulty == LevelDifficulty::Starting) {
        const int level = ProgressNode::GameProgressStats().LocationTotalLevel;
        for (int tries = 1; ProgressNode::GameProgressStats().LocationTotalLevel == level; tries++) {
            FirstTry result = PlayLevel(script, *PlayerSkill::Find(FirstTry::Skills[skill]));
            result.skill = skill;
            result.level = level;
            if (tries == 1) report(result);
            if (tries == MostTries && !result.isWon) ProgressNode::CompleteLevel();
        }
        if (ChapterRewardsNode::IsRewardTime()) ChapterRewardsNode::GainReward();
        BuyUpgrade();
    }
}

WalkTimes MeasureWalks() {
    const NewGame game(0);
    std::ostringstream silence;
    ScriptPlayer script(silence);
    OpenHotel(script);
    return WalkTimes::Measure();
}
