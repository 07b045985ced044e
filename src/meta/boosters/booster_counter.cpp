/*
 * Shows the tick for an activated booster, and otherwise the number for a count above 0 or the
 * plus for 0 and less.
 */
#include "meta/boosters/booster_counter.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/text.h"

REGISTER(BoosterCounter);

void BoosterCounter::SetValue(int count, bool isActivated) {
    constexpr int Most = 99;
    // 99 stays "99", and 100 becomes "99+".
    amountText->SetText(count > Most ? std::to_string(Most) + "+" : std::to_string(count));
    amountBadge->SetActive(!isActivated && count > 0);
    plusImage->SetActive(!isActivated && count <= 0);
    if (activationImage) activationImage->SetActive(isActivated);
}
