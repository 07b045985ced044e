/*
 * Keeps a running count of bought chances in the stored settings and reports it with each
 * purchase, so the first one is sent as "1".
 */
#include "engine/base/application.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

namespace {
constexpr const char* ChancesKey = "GuestCurrency_Chances";  // bought so far
}

void AdditionalGuestBehavior::SendChanceBought() const {
    const int chances = StoredSettings::GetInt(ChancesKey) + 1;
    StoredSettings::SetInt(ChancesKey, chances);
    AnalyticsManager::SendEventGuestCurrency(Variant(), Source(), std::to_string(chances), "purch");
}
