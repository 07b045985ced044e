/*
 * Registers the split test's economy, its nested rows and its manager.
 */
#include "framework/config/new_balance_config.h"

#include "engine/core/register.h"

REGISTER(UpgradeChange);
REGISTER(NewBalanceConfig::HotelChanges);
REGISTER(NewBalanceConfig);
REGISTER(NewBalanceConfigManager);
