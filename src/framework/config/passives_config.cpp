/*
 * Registers the perks' config, finds a perk's row by type, and derives the clock's multiplier from
 * the session and the profile.
 */
#include "framework/config/passives_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/rows.h"
#include "framework/session/game_session_mediator.h"
#include "profile/passives_node.h"

REGISTER(PassivesConfig::PassiveInfo);
REGISTER(PassivesConfig);
REGISTER(PassivesConfigManager);

const PassivesConfig::PassiveInfo* PassivesConfigManager::Get(PassivesType type) {
    return FindRow(Main().Passives, &PassivesConfig::PassiveInfo::PassiveType, type);
}

float PassivesConfigManager::GetClockBonusMultiplier() {
    const bool helps = !GameSessionMediator::IsInEvent() && PassivesNode::CurrentSelectedPassive() == PassivesType::Clock;
    // Without the clock, or in an event, the result is 1, which leaves a multiplied time as it is.
    return helps ? Main().ClockPassiveTImeBonus : 1;
}
