#pragma once

#include "profile/profile_node.h"

struct MoneyBoxDataContainer {
    int moneyBoxGemCount = 0;
    int moneyBoxNumber = 1;  // boxes bought so far, and this one

    DESCRIBE(MoneyBoxDataContainer, (), (moneyBoxGemCount, moneyBoxNumber))
};

// The piggy bank: won levels put gems into it, and whoever buys it gets them.
class MoneyBoxNode : public ProfileNode<MoneyBoxDataContainer, MoneyBoxNode> {
public:
    static MoneyBoxDataContainer GetDefaultData() { return {}; }
    static void Join(MoneyBoxDataContainer&, const MoneyBoxDataContainer&) {}  // a stock of gems
    static void Repair(MoneyBoxDataContainer& data);

    static void AddGemsToBox(int gems);
    static void OpenMoneyBox(int leastGems = 0);  // gives all that is in it, and no less than was paid for
};
