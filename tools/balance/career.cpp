#include "balance/career.h"

#include <filesystem>
#include <sstream>

#include <unistd.h>

#include "app/level_player.h"
#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/base/application.h"
#include "engine/base/date_time.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/booster_config.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/timers_manager.h"
#include "framework/util/collection_utils.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/requests/request.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/cheats/cheats_utils.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/menu_wallet.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "session/game_session_controller.h"

namespace {

constexpr int MostTries = 10;  // of one level; then he is led past it
constexpr double Session = 40 * 60, Pause = 12 * 3600;  // seconds that somebody plays at a time, and until he comes back
constexpr double MenuTime = 20;  // seconds between two levels: what was won, what can be bought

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
        DeviceTime::Set({2026, 12, 22, 12, 0, 0}, 1000, {});
        SceneObject::Create("managers").AddComponent<TimersManager>().StartTimersFromSave();
    }
    ~NewGame() {
        Frame::Reset();
        std::filesystem::remove_all(folder);
    }

private:
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("quendale-levels-" + std::to_string(getpid()));
};

// Later difficulties pay silver, and live events their own gold.
int Money() {
    if (GameEventsNode::IsInsideEvent()) return BalanceNode::GetResourceCount(ResourceType::EventGold);
    return BalanceNode::GetResourceCount(ResourceType::Gold) + BalanceNode::GetResourceCount(ResourceType::Silver);
}

// What he wants most of all that he can pay, or none.
const HotelUpgradeBase* ChooseUpgrade(bool followsAdvice) {
    const auto canBuy = [](const HotelUpgradeBase& upgrade) {
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), upgrade.upgradeType, upgrade.upgradeNumberId);
        return UpgradesNode::IsOpen(upgrade) && state && UpgradesNode::CanBuyUpgrade(upgrade, *state, GameEventsNode::IsInsideEvent());
    };
    if (followsAdvice && !GameEventsNode::IsInsideEvent()) {
        const Recommendation* advice = UpgradesNode::CheckForRecommendation();
        // Nothing advises the gum machine: it is for gold and gems that are left over.
        const HotelUpgradeBase* upgrade = advice ? FindUpgrade(advice->upgradeType, advice->upgradeNumber) : FindUpgrade(HotelUpgradeType::LocationSpecial, 0);
        return upgrade && canBuy(*upgrade) ? upgrade : nullptr;
    }
    std::vector<const HotelUpgradeBase*> choice;
    for (const Ref<HotelUpgradeBase>& upgrade : LocationConfig::Instance()->HotelUpgrades()->setOfUpgradesForHotel)
        if (canBuy(*upgrade)) choice.push_back(upgrade);
    return choice.empty() ? nullptr : CollectionUtils::GetRandomElement(choice);
}

void GoShopping(bool followsAdvice) {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    const bool isEvent = GameEventsNode::IsInsideEvent();
    if (!isEvent) UpgradesNode::ReceiveDeliveredUpgrades(hotel, true);
    while (const HotelUpgradeBase* upgrade = ChooseUpgrade(followsAdvice)) {
        const int level = UpgradesNode::GetDataForUpgrade(hotel, upgrade->upgradeType, upgrade->upgradeNumberId)->level + 1;
        for (const ResourceRewardInfo& price : upgrade->GetPrice(level, isEvent)) BalanceNode::RemoveResource(price.Value, price.Type);
        if (isEvent) GameEventsNode::LevelUpEventUpgrade(GameEventsNode::Data().lastActiveEventName, upgrade->upgradeType, upgrade->upgradeNumberId);
        else if (upgrade->GetDeliveryTime(level) > 0) UpgradesNode::StartUpgradeDelivery(upgrade->upgradeType, upgrade->upgradeNumberId);
        else UpgradesNode::LevelUpUpgrade(hotel, upgrade->upgradeType, upgrade->upgradeNumberId);
    }
}

void OpenHotel(ScriptPlayer& script) {
    Scenes::Load(LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation())->LocationMainScene);
    script.WaitUntil([] { return GameSessionController::Instance() && GameSessionController::Instance()->IsLoadedLevel(); }, 10, "the level");
    script.Wait(0.1);  // the hotel starts, and comes to rest behind the menu
}

// Whoever has come so far has bought whatever could be bought for gold.
void OwnAllOf(LevelDifficulty difficulty, ScriptPlayer& script) {
    OpenHotel(script);
    for (const Ref<HotelUpgradeBase>& upgrade : LocationConfig::Instance()->HotelUpgrades()->setOfUpgradesForHotel)
        if (UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), upgrade->upgradeType, upgrade->upgradeNumberId))
            state->level = upgrade->GetMaxLevelInDifficulty(difficulty) - 1;
}

void BuyBoosters() {
    for (const BoosterType type : GameSessionMediator::GetSessionAvailableBoosters()) {
        const BoosterConfig::BoosterInfo& pack = *BoosterConfigManager::Get(type);
        if (!BoostersNode::IsBoosterAvailable(type) || BoostersNode::GetBoosterCount(type) > 0 || !BalanceNode::CanSpend(pack.Price, ResourceType::Gems)) continue;
        BalanceNode::RemoveResource(pack.Price, ResourceType::Gems);
        BoostersNode::AddBooster(type, pack.PackAmount, 0);
    }
}

// All that he has for the coming level.
void TakeBoostersAlong() {
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(GameEventsNode::Data().lastActiveEventName);
    for (const BoosterType type : GameEventsNode::IsInsideEvent() ? event->PreboostersSet : hotel->PreboostersSet)
        if (BoostersNode::IsBoosterAvailable(type)) BoostersNode::ActivateBooster(type);
}

LevelStory PlayLevel(ScriptPlayer& script, const PlayerSkill& skill, bool usesBoosters) {
    OpenHotel(script);
    if (usesBoosters) TakeBoostersAlong();
    const int goldBefore = Money(), passed = GameSessionMediator::GetCurrentSessionLevelPassed();
    LevelStartUIController::BeginLevel();
    script.WaitUntil([] { return GameSessionController::Instance()->IsPlaying(); }, 20, "playing");
    for (const MenuWallet* wallet : Scenes::FindAllInScene<MenuWallet>()) wallet->Object().SetActive(false);  // nobody looks at it

    const Patience patience;
    const double begin = Clock::Now();
    LevelPlayer(script, skill, usesBoosters).Play();
    const float seconds = static_cast<float>(Clock::Now() - begin);
    const int score = GoalsConfigManager::LevelMainGoal->Score();
    script.Wait(MenuTime);
    return {.isWon = GameSessionMediator::GetCurrentSessionLevelPassed() > passed,
            .score = score,
            .gold = Money() - goldBefore,
            .seconds = seconds,
            .timeLeft = patience.Average()};
}

// It takes place now, and he goes there, from as far as its players have come at least.
void JoinEvent(GameEventName event, HotelName hotel) {
    CheatsUtils::SetLevel(HotelName::WestRoad, LevelDifficulty::Starting, GameEventsConfigManager::Instance()->GetEventConfig(event)->minLevelToStart.LevelInHardness());
    ProgressNode::SilentlyChangeLocation(hotel);
    GameEventsNode::SetGameEventStateWithCheats(event, EventState::InProgress);
    GameEventsNode::GoToEventLocation();
}

int CountLevels(GameEventName event) {
    if (event != GameEventName::None) return GameEventsConfigManager::Instance()->GetLevelCountInEvent(event);
    return LevelConfigManager::Instance()->GetMaxAmountOfLevelInLocationWithCurrendDifficulty(ProgressNode::GameProgressStats());
}

void PassLevel() {
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::CompleteLevel();
    else ProgressNode::CompleteLevel();
}

void TakeGift() {
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::GainReward();
    else if (ChapterRewardsNode::IsRewardTime()) ChapterRewardsNode::GainReward();
}

}  // namespace

void PlayCourse(const Course& course, int customer, std::uint64_t seed, const std::function<void(const LevelStory&)>& report) {
    const NewGame game(seed);
    const auto& [name, skill, followsAdvice, usesBoosters] = Customers[customer];
    std::ostringstream silence;
    ScriptPlayer script(silence);
    script.RunFrame();
    if (course.event != GameEventName::None) JoinEvent(course.event, course.hotel);
    else CheatsUtils::SetLevel(course.hotel, course.difficulty, 1);
    TutorialPupil::KnowAll();
    if (course.difficulty != LevelDifficulty::Starting) OwnAllOf(LevelDifficulty::Starting, script);
    double sessionEnd = Session * Random::Range(0.1f, 1.0f);  // not everybody's upgrades arrive at the same level
    const int levels = CountLevels(course.event);
    for (int level = 0; level < levels; level++) {
        LevelStory story;
        for (int tries = 1;; tries++) {
            const LevelStory once = PlayLevel(script, *PlayerSkill::Find(skill), usesBoosters);
            if (tries == 1) story = once;
            if (once.isWon) break;
            story.losses = tries;
            if (tries == MostTries) {
                PassLevel();
                break;
            }
            GoShopping(followsAdvice);
        }
        story.customer = customer;
        story.level = level;
        TakeGift();
        GoShopping(followsAdvice);
        if (Clock::Now() > sessionEnd) {
            script.Run("clock " + std::to_string(Pause));
            sessionEnd = Clock::Now() + Session;
            GoShopping(followsAdvice);  // what he ordered has arrived
        }
        if (usesBoosters) BuyBoosters();
        story.wallet = Money();
        report(story);
    }
}

WalkTimes MeasureWalks(HotelName hotel) {
    const NewGame game(0);
    std::ostringstream silence;
    ScriptPlayer script(silence);
    CheatsUtils::SetLevel(hotel, LevelDifficulty::Starting, 1);
    TutorialPupil::KnowAll();
    OpenHotel(script);
    return WalkTimes::Measure();
}
