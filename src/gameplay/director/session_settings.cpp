/*
 * Registers the settings types of a level's session and draws the pause between guests.
 */
#include "gameplay/director/session_settings.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "gameplay/requests/request_config.h"

REGISTER(AdditionalRequestCount);
REGISTER(RequestCount);
REGISTER(RequestsSessionSettings);
REGISTER(RequestsCooldownSettings);
REGISTER(Vector3Json);
REGISTER(VipGuestInfo);
REGISTER(SpecialRequestAmount);
REGISTER(SpecialRequestsInfo);
REGISTER(InspectorInfo);
REGISTER(RegularGuestInfo);
REGISTER(RegularGuestsConfig);
REGISTER(SessionSettings);
REGISTER(Map);
REGISTER(MappingContainer);

// A random row draws anew on each call and ignores Cooldown; a fixed row ignores the two bounds.
float RequestsCooldownSettings::Draw() const {
    return IsRandom ? Random::Range(MinCooldown, MaxCooldown) : Cooldown;
}
