#pragma once

#include <span>

#include "framework/config/new_balance_config.h"
#include "splittests/table_changes.h"

// Puts other numbers into the upgrades of a hotel. What it doesn't have is named in the log, and the rest goes on.
void ChangeUpgrades(HotelName hotel, std::span<const UpgradeChange> rows, TableChanges& changes);
