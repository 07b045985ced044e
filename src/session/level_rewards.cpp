/*
 * Works out and pays the gold and keys of a won level, and keeps the count behind the offer to
 * double a reward. GiveGold gathers rates and paid goals, lets GoldOfWonLevel calculate, and puts
 * the sum into the event's purse or the main one. GiveGold and GiveKeys add to the balance at each
 * call, so a win should call them once.
 */
#include "session/level_rewards.h"

#include "engine/core/enums.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/config/resource_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/goals_config.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_rules.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "services/analytics_manager.h"

namespace {

GoldRates CurrentGoldRates() {
    // A goal type that is still locked pays at rate 0, whatever the session's multiplier. The
    // coins per additional goal have no such check.
    const auto rate = [](LevelGoalType type, int gold) { return GoalsConfigManager::IsTypeUnlocked(type) ? gold : 0; };
    return {rate(LevelGoalType::GetLikes, GameSessionMediator::GetLikeGoldMultiply()), rate(LevelGoalType::GetStars, GameSessionMediator::GetStarGoldMultiply()),
            rate(LevelGoalType::CheckInColor, GameSessionMediator::GetColorRoomMultiply()), GameSessionMediator::GetAdditionalCoinsPerGoal()};
}

// The inspector's goal pays nothing.
int CountPaidGoals() {
    int count = 0;
    for (const auto& goal : GoalsConfigManager::GetAllLevelGoals())
        if (dynamic_cast<LevelAdditionalGoal*>(goal.get()) && !dynamic_cast<InspectorGoal*>(goal.get()) && goal->IsActiveOnLevel()) count++;
    return count;
}

// Gold of a live event stays in it.
void AddToWallet(int gold) {
    if (GameEventsNode::IsInsideEvent()) {
        const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
        // Sent before the gold is added, so the report has the old balance: with 100 in the purse
        // and 30 won, it says 100 and 30.
        AnalyticsManager::SendEventGetCurrency(ResourceType::EventGold, "Level gold", GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel,
                                               BalanceNode::GetResourceCount(ResourceType::EventGold), gold, "event", event ? EnumName(event->eventName) : "");
        BalanceNode::AddResource(gold, ResourceType::EventGold);
    } else if (const ResourceConfig::Resource* mainCoin = ResourceConfigManager::CurrentMainCoin()) {
        BalanceNode::AddResource(gold, mainCoin->Key);
    }
}

bool HasPaid() { return PurchasesNode::Data().PurchasesCount > 0; }

}  // namespace

int LevelRewards::GiveGold(const LevelEarnings& earnings, bool isHardLevel) {
    const int gold = GoldOfWonLevel(earnings, CurrentGoldRates(), CountPaidGoals(), isHardLevel);
    AddToWallet(gold);
    return gold;
}

bool LevelRewards::IsDoublingOffered(bool alsoAtFirst) {
    return MayDoubleReward(HasPaid(), GlobalConfigManager::Main().DoubleRewardOftennessForPayers, ProgressNode::Data().TotalPayersNotHardLevelsPassed, alsoAtFirst);
}

void LevelRewards::CountLevelOfPayer(int levelInHotel, bool isHardLevel) {
    // Early levels reset the count for everyone, payer or not. If DoubleRewardLevel is 5, level 4
    // resets it, a payer's normal level 5 adds to it, and a hard level 5 leaves it alone.
    if (levelInHotel < GlobalConfigManager::Main().DoubleRewardLevel) ProgressNode::ResetPayersNotHardLevelsCount();
    else if (HasPaid() && !isHardLevel) ProgressNode::CompletePayersNotHardLevel();
}

bool LevelRewards::GiveKeys(int starsBefore) {
    const GlobalConfig& config = GlobalConfigManager::Main();
    // Keys come only while the level had 0 or 1 stars before. False doesn't mean that none were
    // given: the balance may have grown while the player doesn't know the hotel yet.
    if (starsBefore >= 2 || !config.PermanentHotelUnlockLevel.IsOpenByProgress(false)) return false;
    BalanceNode::AddResource(config.KeysPerLevel, ResourceType::Keys);
    return DecorationsNode::KnowsPermanentHotel();
}
