/*
 * Updates the player's wallet when a product is granted: the purchase flags, and the gems with
 * their one-time doubling.
 */
#include "meta/store/purchase_marks.h"

#include <utility>

#include "framework/config/reward_configs.h"
#include "profile/balance_node.h"
#include "profile/progress_node.h"

void purchase_marks::MarkFirstPurchase() {
    if (BalanceNode::Data().IsMadeFirstPurchase) return;
    BalanceNode::Data().IsMadeFirstPurchase = true;
    BalanceNode::Save();
}

void purchase_marks::MarkForCascade() {
    if (BalanceNode::Data().IsMadePurchaseBefore30Level != 0) return;
    if (ProgressNode::TotalLevelsPassed() < CascadeRewardConfigManager::Main().CascadeUnlockLevel) BalanceNode::ChangePurchaseForCascade(1);
}

void purchase_marks::AddPaidGems(int count) {
    // The exchange sets the flag and returns its old value: 100 gems add 200 the first time and
    // 100 afterwards.
    const bool isDoubled = !std::exchange(BalanceNode::Data().IsClaimedGemMultiplyPurchase, true);
    BalanceNode::AddGems(isDoubled ? count * 2 : count);
}
