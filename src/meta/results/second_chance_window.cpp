/*
 * Offers to continue a lost level for gems, if that can still win it. On opening, FindLoss names
 * the goal that ended the level, SecondChanceFor works out what to add, and CanStillBeWon decides
 * whether it is worth selling. ShowLoss keeps the addition in _addition, which a purchase later
 * fires as the event that continues the level. Buying and giving up both go through Close, whose
 * _isDecided flag lets only one decision count.
 */
#include "meta/results/second_chance_window.h"

#include <algorithm>
#include <utility>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "framework/config/global_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/goals_config.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/store/shop_window.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/goal_image.h"

REGISTER(SecondChanceWindow);

GameContinue SecondChanceFor(const LevelLoss& loss, const GlobalConfig& config) {
    using enum LevelGoalType;
    // Each extra guest comes with one extra request.
    const auto guests = [](int count) { return GameContinue{.AddGuest = count, .AddRequests = count}; };
    // Among the side goals only NoMiss and NoLose earn extra guests, and a negative setting counts
    // as none. The others get an empty addition.
    if (!loss.isMainGoal) return loss.goal == NoMiss || loss.goal == NoLose ? guests(std::max(config.SecondChanceGuestsForAdditionalGoal, 0)) : GameContinue{};
    switch (loss.goal) {
        case GetGold: return guests(config.SecondChanceGuestsForGold);
        // Reckons with two likes from each guest and rounds up: 5 missing likes bring 3 guests.
        case GetLikes: return guests((loss.missing + 1) / 2);
        case GetStars: case Served: case CheckIn: case CheckInColor: return guests(loss.missing);
        case Goals: return {.AddTime = config.SecondChanceSecondsForTime};
        default: return {};
    }
}

bool CanStillBeWon(const LevelLoss& loss, const LevelStanding& level, const GameContinue& addition) {
    constexpr float BetterThanUsual = 1.2f;  // whoever is served at once brings so much more than others
    if (loss.isMainGoal && loss.goal != LevelGoalType::GetGold) return true;  // as many come as are missing
    // The average for each guest, or 0 when there are none to divide by.
    const auto share = [](int amount, int guests) { return guests > 0 ? static_cast<float>(amount) / static_cast<float>(guests) : 0; };
    // The better of what guests have brought so far and what the target asks of each. With 60 of
    // 100 after 6 guests and 2 to come, that is the larger of 10 and 12.5.
    const float usual = std::max(share(level.score, level.guestsServed), share(level.target, level.guestsServed + level.guestsToCome));
    // Continuing the example, 40 are missing. One added guest makes three to come, good for 1.2 *
    // 12.5 * 3 = 45, so it can be won. Without the addition it would be only 30.
    return static_cast<float>(level.target - level.score) <= BetterThanUsual * usual * static_cast<float>(level.guestsToCome + addition.AddGuest);
}

void SecondChanceWindow::Wake() {
    buyForGemsButton->Add(Bind<&SecondChanceWindow::BuyGemSecondChance>(this));
    _continueButton->Add(Bind<&SecondChanceWindow::GiveUp>(this));
    inspectorBribeButton->Add(Bind<&SecondChanceWindow::OnInspectorBribeClicked>(this));
}

void SecondChanceWindow::Enabled() {
    // Kept for as long as the window is open, so that the price on the label is also the one
    // checked and charged.
    secondChanceGemPrice = GlobalConfigManager::Main().SecondChanceGemPrice;
    gemPriceLabel->SetText(std::to_string(secondChanceGemPrice));
    if (const std::optional<LevelLoss> loss = FindLoss()) ShowLoss(*loss);
}

// The first goal that ended the level decides. None if no level was lost, and the window is only looked at.
std::optional<LevelLoss> SecondChanceWindow::FindLoss() {
    const auto goals = GoalsConfigManager::GetAllLevelGoals();
    // Entries may be null, and a goal counts only if it is active and has ended the level.
    const auto ended = std::ranges::find_if(goals, [](const auto& goal) { return goal && goal->IsActiveOnLevel() && goal->IsFinishingLevel(); });
    if (ended == goals.end()) return {};
    const bool isAdditional = dynamic_cast<const LevelAdditionalGoal*>(ended->get());
    // A side goal is reported by the type in FailedGoalType. If that is None, the loss is put down
    // to the main goal instead.
    if (isAdditional && GoalsConfigManager::FailedGoalType != LevelGoalType::None) return LevelLoss{GoalsConfigManager::FailedGoalType, false};
    const LevelMainGoal& mainGoal = *GoalsConfigManager::LevelMainGoal;
    return LevelLoss{mainGoal.Type(), true, mainGoal.TargetScore() - mainGoal.Score()};
}

LevelStanding SecondChanceWindow::Standing() {
    const LevelMainGoal& goal = *GoalsConfigManager::LevelMainGoal;
    const GuestsServedGoal& guests = *GoalsConfigManager::GuestsServedGoal;
    return {goal.Score(), goal.TargetScore(), guests.GuestsServed(), guests.GuestsToCome()};
}

void SecondChanceWindow::ShowLoss(const LevelLoss& loss) {
    _addition = SecondChanceFor(loss, GlobalConfigManager::Main());
    const bool addsGuests = _addition.AddGuest > 0;
    if (ProgressNode::GameProgressStats().LocationTotalLevel == 0) _addition.AddRequests = 0;  // guests of the first level wish for nothing but a room

    const bool isInspector = loss.goal == LevelGoalType::Inspector;
    // Exactly one of three cases holds: the inspector, a chance for sale, or a hopeless level. The
    // buttons and texts below follow from it.
    const bool isSold = !isInspector && CanStillBeWon(loss, Standing(), _addition), isHopeless = !isSold && !isInspector;
    gemBlock->SetActive(true);
    goldBlock->SetActive(false);
    mainGoalContainer->SetActive(loss.isMainGoal);
    specialGoalContainer->SetActive(!loss.isMainGoal);
    guestCountLabel->SetText("+" + std::to_string(_addition.AddGuest));
    guestsLabel->SetKey(_addition.AddGuest == 1 ? "SecondChanceWindowTab/OneMoreGuest" : "SecondChanceWindowTab/MoreGuests");
    // Extra guests are announced here. A side goal that gets none uses the other container, and an
    // unsold chance shows neither.
    needMoreToWin->SetActive(isSold && (loss.isMainGoal || addsGuests));
    specialContinueContainer->SetActive(isSold && !loss.isMainGoal && !addsGuests);
    outOfReach->SetActive(isHopeless);
    giveUpLabel->SetKey(isHopeless ? "SecondChanceWindowTab/Accept" : "SecondChanceWindowTab/GiveUp");
    buyForGemsButton->Object().SetActive(isSold);
    inspectorBribeButton->Object().SetActive(isInspector);
    if (loss.isMainGoal) ShowMainGoal(isSold);
    else ShowFailedGoal(loss.goal);
}

void SecondChanceWindow::ShowMainGoal(bool isWithinReach) {
    const LevelMainGoal& goal = *GoalsConfigManager::LevelMainGoal;
    // Close means at least half: 5 of 10 qualifies, 4 of 10 doesn't. An offer that isn't for sale
    // gets the plain failure title.
    const bool isClose = isWithinReach && 2 * goal.Score() >= goal.TargetScore();
    title->SetKey(isClose ? "SecondChanceWindowTab/Header" : "SecondChanceWindowTab/LevelFail");
    needLabel->SetText(std::to_string(goal.TargetScore() - goal.Score()));
    for (const Ref<GoalImage>& icon : mainGoalIcons) icon->SetType(goal.Type());
    // A target of 0 gives a full bar and avoids dividing by zero.
    progressBar->fillAmount = goal.TargetScore() > 0 ? static_cast<float>(goal.Score()) / static_cast<float>(goal.TargetScore()) : 1;
}

void SecondChanceWindow::ShowFailedGoal(LevelGoalType goal) {
    title->SetKey(goal == LevelGoalType::Inspector ? "SecondChanceWindowTab/LevelFail" : "SecondChanceWindowTab/SubTask");
    specialGoalIcon->SetType(goal);
    specialGoalLabel->SetKey("SecondChanceWindowTab/" + EnumName(goal));
}

// False if it was decided already: buttons also work while the window comes and goes.
bool SecondChanceWindow::Close() {
    // Sets the flag and reads its old value in one step, so only the first caller gets past.
    if (std::exchange(_isDecided, true)) return false;
    GetComponent<WindowStateController>()->ForcedHide();
    return true;
}

void SecondChanceWindow::BuyGemSecondChance() {
    if (_isDecided) return;
    if (!BalanceNode::CanSpend(secondChanceGemPrice, ResourceType::Gems)) {
        // The window stays undecided beneath the shop, so the player can return and buy. The shop
        // may fail to open, hence the check.
        if (ShopWindow* shop = UIManager::Show<ShopWindow>()) shop->SetScrollToCenterByResourceType(ResourceType::Gems);
        return;
    }
    AnalyticsManager::SendEventGemsUsed("SecondChance", secondChanceGemPrice);
    BalanceNode::RemoveGems(secondChanceGemPrice, true);
    const auto* test = BehaviorsManager::GetBehavior<AdditionalGuestBehavior>();
    if (test && test->IsAskAdditionalGuest()) test->SendChanceBought();
    Close();
    // Cleared before the level goes on, or a later loss could be blamed on this old failure.
    GoalsConfigManager::FailedGoalType = LevelGoalType::None;
    EventsController::Fire(_addition);
}

void SecondChanceWindow::GiveUp() {
    // Only the call that closes the window counts the failed level and announces the surrender, so
    // a second tap does neither.
    if (!Close()) return;
    AnalyticsNode::IncreaseFailedLevelCounter(GameSessionMediator::IsInEvent());
    EventsController::Fire(GameGiveup{});
}

void SecondChanceWindow::OnInspectorBribeClicked() {
    // Checked here as well, because GiveUp returns silently when all is decided and the upgrades
    // would still open.
    if (_isDecided) return;
    GiveUp();
    UIManager::Show<UpgradesWindow>([](UpgradesWindow& window) {
        // Both fields are set before Show, so that the window opens already directed at the
        // inspector upgrade.
        window.ForceScrollUpgrade = HotelUpgradeType::Inspector;
        window.ignoreAutoScrollLogic = true;  // advice can wait
        window.Show();
    });
}
