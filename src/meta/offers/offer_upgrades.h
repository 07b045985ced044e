#pragma once

#include <optional>
#include <vector>

#include "framework/config/special_offers_config.h"
#include "profile/upgrade_grant.h"

// What the player should get next in this hotel; none if he has it already, or it is on its way.
std::optional<UpgradeGrant> RecommendedUpgrade();

// An upgrade of the live event in which the player is; none if he has that or a better one.
std::optional<UpgradeGrant> EventUpgrade(const UpgradeRewardInfo& reward);

// All upgrades that an offer would bring if it were bought now.
std::vector<UpgradeGrant> UpgradesOf(const SpecialOfferConfig::Definition& offer);
