/*
 * Registers the booster table's types and finds a booster's row by its type, or null without one.
 */
#include "framework/config/booster_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/rows.h"

REGISTER(BoosterConfig::BoosterInfo);
REGISTER(BoosterConfig);
REGISTER(BoosterConfigManager);

BoosterConfig::BoosterInfo* BoosterConfigManager::Get(BoosterType type) { return FindRow(Main().Boosters, &BoosterConfig::BoosterInfo::Key, type); }
