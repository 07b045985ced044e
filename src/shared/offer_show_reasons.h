/*
 * Defines the triggers that can bring up an offer, together with their described names.
 */
#pragma once

#include "engine/core/describe.h"

// The triggers that the formula of an offer can name. Forced: a caller started it directly. Analytics send the names.
enum class OfferShowReasons {
    // Forced is -1, so counting starts with WinLevel at 0 and LiveDropTo is 8. A value put in the
    // middle shifts the numbers of those after it.
    Forced = -1, WinLevel, LoseLevel, WinAnyLevel, LoseAnyLevel, ResourceDropTo, ResourceGainTo, BoosterDropTo, BoosterGainTo,
    LiveDropTo, LiveUpTo, CloseUpgradesWithoutBuy, AbTestGroupEnabled, OfferTimerEnd, OfferPurchased, ResourceCount,
    LevelCompletedCount, OfferShowLevelFrequency, PurchasedBoosters, BoosterCount, NotEnoughUpgrade, RFMGroup,
    OfferShowTimeFrequency, UpgradeLevelCheck, InspectorPurchased, MiniGamePlayed, OfferActive,
};
// Formulas and analytics go by names, so renaming a trigger changes what they have to match.
DESCRIBE_ENUM(OfferShowReasons, Forced, WinLevel, LoseLevel, WinAnyLevel, LoseAnyLevel, ResourceDropTo, ResourceGainTo, BoosterDropTo,
              BoosterGainTo, LiveDropTo, LiveUpTo, CloseUpgradesWithoutBuy, AbTestGroupEnabled, OfferTimerEnd, OfferPurchased,
              ResourceCount, LevelCompletedCount, OfferShowLevelFrequency, PurchasedBoosters, BoosterCount, NotEnoughUpgrade, RFMGroup,
              OfferShowTimeFrequency, UpgradeLevelCheck, InspectorPurchased, MiniGamePlayed, OfferActive);
