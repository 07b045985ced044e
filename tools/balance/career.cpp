/*
 * Plays courses of levels as one simulated customer and reports a LevelStory for each level.
 * PlayCareer looks for the latest kept game to start from, then hands course after course to
 * Player::Play, which repeats a level until it is won or the tries run out. Between tries he runs
 * errands, and he rests when his hours or his lives are over. Purse, progress and clock belong to
 * the game's shared state, so a try is measured by reading them before and after it.
 */
#include "balance/career.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "app/level_player.h"
#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "balance/errands.h"
#include "balance/kept_game.h"
#include "engine/base/date_time.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/requests/request.h"
#include "meta/cheats/cheats_utils.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/menu_wallet.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"

namespace {

constexpr int MostTries = 20;    // of one level; then he is led past it
constexpr double MenuTime = 20;  // seconds between two levels: what was won, what can be bought

// How much patience guests had left when they were served.
class Patience : public Tracked {
public:
    Patience() { EventsController::Subscribe<&Patience::OnRequest>(this); }
    // Without a served guest the result is 0, not a division by zero.
    float Average() const { return count > 0 ? sum / static_cast<float>(count) : 0; }

private:
    void OnRequest(const StateUpdateStruct& event) {
        const Request& request = *event.request;
        if (request.CurrentState() != RequestState::Finished) return;
        // The share left is measured against the time for bad speed: a guest served after 15 of 60
        // s adds 0.75. An unlimited request can't run out and adds 1.
        sum += request.requestSetup.unlimited ? 1 : 1 - request.performingTime / request.GetTimeWithAllBonusesAplied(RequestSpeed::Bad);
        count++;
    }

    float sum = 0;
    int count = 0;
};

void OpenHotel(ScriptPlayer& script) {
    Scenes::Load(LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation())->LocationMainScene);
    // While the scene loads there may be no controller yet, so its existence is tested first.
    script.WaitUntil([] { return GameSessionController::Instance() && GameSessionController::Instance()->IsLoadedLevel(); }, 10, "the level");
    script.Wait(0.1);  // the hotel starts, and comes to rest behind the menu
    UIManager::ForceHideAll();
}

// All that he has for the coming level.
void TakeBoostersAlong() {
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetVisitedEvent();
    // Inside an event its own set of boosters takes the place of the hotel's.
    for (const BoosterType type : event ? event->PreboostersSet : hotel->PreboostersSet)
        if (BoostersNode::IsBoosterAvailable(type)) BoostersNode::ActivateBooster(type);
}

// Gold, or what takes its place in a later difficulty and in a live event.
int Money() {
    if (GameEventsNode::IsInsideEvent()) return BalanceNode::GetResourceCount(ResourceType::EventGold);
    // Both are added, so the difference between two calls is what a level paid, whichever of them
    // it was paid in.
    return BalanceNode::GetResourceCount(ResourceType::Gold) + BalanceNode::GetResourceCount(ResourceType::Silver);
}

// It takes place now, and he goes there, from as far as its players have come at least.
void JoinEvent(GameEventName event, HotelName hotel) {
    CheatsUtils::SetLevel(HotelName::WestRoad, LevelDifficulty::Starting, GameEventsConfigManager::Instance()->GetEventConfig(event)->minLevelToStart.LevelInHardness());
    ProgressNode::SilentlyChangeLocation(hotel);
    GameEventsNode::SetGameEventStateWithCheats(event, EventState::InProgress);
    GameEventsNode::GoToEventLocation();
}

void Enter(const Course& course) {
    if (course.event != GameEventName::None) return JoinEvent(course.event, course.hotel);
    // The name is made from the hotel that he is about to leave, so this has to come before the
    // change of location.
    ProgressNode::CompleteTutorialEvent(EnumName(ProgressNode::CurrentSelectedLocation()) + "Open");  // he has read that the next one is
    ProgressNode::SilentlyChangeLocation(course.hotel);
}

int CountLevels(GameEventName event) {
    if (event != GameEventName::None) return GameEventsConfigManager::Instance()->GetLevelCountInEvent(event);
    return LevelConfigManager::Instance()->GetMaxAmountOfLevelInLocationWithCurrendDifficulty(ProgressNode::GameProgressStats());
}

void PassLevel() {
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::CompleteLevel();
    else ProgressNode::CompleteLevel();
}

// Who plays, and what he has learnt to do.
class Player {
public:
    Player(int customer, ScriptPlayer& script) : kind(Customers[customer]), customer(customer), script(script) {}

    void Play(const Course& course, int number, const std::function<void(const LevelStory&)>& report) {
        Enter(course);
        OpenHotel(script);
        // Counted after Enter, because the number goes by the event or progress he is in by then.
        const int levels = CountLevels(course.event);
        for (int level = 0; level < levels; level++) {
            LevelStory story = PlayUntilWon();
            story.customer = customer;
            story.course = number;
            story.level = level;
            // The story joins two moments: the result is that of the first try, the purse that
            // after the last try's errands.
            TakeStock(story);
            report(story);
        }
    }

private:
    // Gives back the story of the first try, with the losses of the later ones put in. Two defeats
    // and then a win make isWon false and losses 2. If the last try allowed is lost too, losses is
    // 20 and the level is passed for him.
    LevelStory PlayUntilWon() {
        LevelStory first;
        for (int tries = 1;; tries++) {
            RestIfDue();
            const LevelStory once = PlayOnce();
            if (tries == 1) first = once;
            // Comes after the copy above, which would set the count back to 0 on the first try.
            if (!once.isWon) first.losses = tries;
            // Done before the errands, so that they already go by the new progress.
            if (tries == MostTries && !once.isWon) PassLevel();
            RunErrands();
            if (once.isWon || tries == MostTries) return first;
        }
    }

    LevelStory PlayOnce() {
        OpenHotel(script);
        if (kind.usesBoosters) TakeBoostersAlong();
        // Both are read before the level begins, since the result below is the difference from
        // them.
        const int moneyBefore = Money(), passed = GameSessionMediator::GetCurrentSessionLevelPassed();
        LevelStartUIController::BeginLevel();
        script.WaitUntil([] { return GameSessionController::Instance()->IsPlaying(); }, 20, "playing");
        for (const MenuWallet* wallet : Scenes::FindAllInScene<MenuWallet>()) wallet->Object().SetActive(false);  // nobody looks at it

        // Made anew for this try, so that guests of earlier tries don't enter the average.
        const Patience patience;
        const double begin = Clock::Now();
        LevelPlayer(script, *PlayerSkill::Find(kind.skill), kind.usesBoosters).Play();
        // Taken before the wait in the menu, which mustn't count as playing time.
        const float seconds = static_cast<float>(Clock::Now() - begin);
        const int score = GoalsConfigManager::LevelMainGoal->Score();
        script.Wait(MenuTime);
        // A win is known by the count of passed levels, which has grown since the level began.
        return {.isWon = GameSessionMediator::GetCurrentSessionLevelPassed() > passed,
                .score = score,
                .earned = Money() - moneyBefore,
                .seconds = seconds,
                .timeLeft = patience.Average()};
    }

    void RunErrands() {
        // Collecting comes first, so that what has arrived can be spent on the same round.
        TakeWhatIsThere();
        GoShopping(kind.followsAdvice);
        if (kind.usesBoosters) BuyBoosters();
    }

    // Until it's one of his hours again, and he has a life.
    void RestIfDue() {
        // Without a rest there is no extra round of errands, as PlayUntilWon runs them after each
        // try.
        if (IsAtPlay()) return;
        while (!IsAtPlay()) {
            // Has to stay shorter than the shortest sitting, or he could step over it: the one
            // from 21 to 21.3 lasts 18 minutes.
            constexpr double Glance = 10 * 60;  // seconds between two looks at the clock
            script.Run("clock " + std::to_string(Glance));
            script.Wait(1.1);  // the timers look once a second
        }
        RunErrands();
    }

    bool IsAtPlay() const {
        const double hour = DeviceTime::Now().TimeOfDay().TotalHours();
        // The start belongs to a sitting and the end doesn't: at 13.5 the one from 13 to 13.5 is
        // over. A sitting can't reach past midnight, since from must be below to.
        const auto isNow = [=](const Sitting& sitting) { return hour >= sitting.from && hour < sitting.to; };
        return std::ranges::any_of(kind.hours, isNow) && (GameEventsNode::IsInsideEvent() ? LivesNode::EventLives() : LivesNode::Lives()) > 0;
    }

    static void TakeStock(LevelStory& story) {
        story.gold = BalanceNode::GetResourceCount(GameEventsNode::IsInsideEvent() ? ResourceType::EventGold : ResourceType::Gold);
        story.gems = BalanceNode::GetResourceCount(ResourceType::Gems);
        story.silver = BalanceNode::GetResourceCount(ResourceType::Silver);
        story.keys = BalanceNode::GetResourceCount(ResourceType::Keys);
        story.upgrades = CountBoughtUpgrades();
        story.days = static_cast<float>((DeviceTime::Now() - KeptGame::FirstDay()).TotalDays());
    }

    const Customer& kind;
    int customer;
    ScriptPlayer& script;
};

std::filesystem::path DoorOf(const Course& course, int customer, std::uint64_t seed) {
    // The customer "good" with seed 7 gets the folder good7. Below it only hotel and difficulty
    // tell courses apart, so no two courses on a way may share both.
    return std::filesystem::path("build/careers") / (std::string(Customers[customer].name) + std::to_string(seed)) /
           (EnumName(course.hotel) + EnumName(course.difficulty));
}

}  // namespace

void PlayCareer(const std::vector<Course>& way, std::size_t first, int customer, std::uint64_t seed, const std::function<void(const LevelStory&)>& report) {
    const auto door = [&](std::size_t course) { return DoorOf(way[course], customer, seed); };
    // Goes back to the nearest course with a kept game, or to 0 for a new start. If first is 3 and
    // only course 1 was kept, he plays 1 and 2 again before the reports begin.
    std::size_t next = first;
    while (next > 0 && !KeptGame::IsIn(door(next))) next--;

    const KeptGame game(next > 0 ? door(next) : std::filesystem::path());
    std::ostringstream silence;
    ScriptPlayer script(silence);
    script.RunFrame();
    TutorialPupil::KnowAll();
    Player player(customer, script);
    for (; next < way.size(); next++) {
        // Kept before the course is entered, so that a later run finds him as he arrived. Course 0
        // has nothing before it to keep.
        if (next > 0) game.Keep(door(next));
        // Seed 7 and course 2 make 702; up to 100 courses don't run into the numbers of the next
        // seed.
        Random::Seed(seed * 100 + next);  // the same from here on, wherever he began
        // Courses before first are played in full, as their results carry over, but their stories
        // go nowhere.
        player.Play(way[next], static_cast<int>(next), next >= first ? report : [](const LevelStory&) {});
    }
}

WalkTimes MeasureWalks(HotelName hotel) {
    const KeptGame game;
    std::ostringstream silence;
    ScriptPlayer script(silence);
    // OpenHotel loads the scene of the selected location, so the hotel has to be set before it.
    CheatsUtils::SetLevel(hotel, LevelDifficulty::Starting, 4);  // nothing is taught there, so that all its guests wait outside
    TutorialPupil::KnowAll();
    OpenHotel(script);
    return WalkTimes::Measure();
}
