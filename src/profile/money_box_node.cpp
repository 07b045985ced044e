/*
 * Collects gems up to a configured maximum and pays them out when the box is opened. Both changes
 * to the box are saved first and then announced with the same event, so listeners find the new
 * state in the record.
 */
#include "profile/money_box_node.h"

#include <algorithm>
#include <utility>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(MoneyBoxDataContainer);

void MoneyBoxNode::Repair(MoneyBoxDataContainer& data) {
    data.moneyBoxGemCount = std::clamp(data.moneyBoxGemCount, 0, MoneyBoxConfigManager::Main().maxGemsAmount);
}

void MoneyBoxNode::AddGemsToBox(int gems) {
    const auto* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    if (!test || !test->IsPiggyBankEnabled() || !GlobalConfigManager::Main().PiggyBankUnlockLevel.IsOpenByProgress(false)) return;
    // Gems over the maximum are lost: with room for 100 and 95 inside, adding 10 gives 100.
    Data().moneyBoxGemCount = std::clamp(Data().moneyBoxGemCount + gems, 0, MoneyBoxConfigManager::Main().maxGemsAmount);
    Save();
    EventsController::Fire(MoneyBoxGemsChangedEvent{});
}

void MoneyBoxNode::OpenMoneyBox(int leastGems) {
    MoneyBoxDataContainer& box = Data();
    // Reads and empties the box in one step. With 40 inside and leastGems 100, the player gets
    // 100; with 120 inside, 120.
    const int gems = std::max(std::exchange(box.moneyBoxGemCount, 0), leastGems);
    BalanceNode::AddGems(gems);
    AnalyticsNode::AddPurcasedResourseStat(gems, ResourceType::Gems);
    if (auto* test = BehaviorsManager::RunningTest<BankWheelBehavior>()) {
        test->SetConversionStateBank("purch");
        test->CheckForBankMetricsEvent(gems, box.moneyBoxNumber);
    }
    // Counted up only after the metrics, which need the number of the box just opened.
    box.moneyBoxNumber++;
    Save();
    EventsController::Fire(MoneyBoxGemsChangedEvent{});
}
