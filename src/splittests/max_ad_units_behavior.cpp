/*
 * Reads the ad unit ids for the running platform from Params and hands them to a delegate.
 * CheckForEnable and Process may come in either order: the second of them finds both _configured
 * and the delegate in place and calls SetAdUnits. Variant_3 on Android takes its rewarded id from
 * Mediation instead, after Mediation has been initialized.
 */
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "services/device_funnel.h"
#include "services/max_controller.h"
#include "splittests/behaviors.h"

void MaxAdUnitsBehavior::CheckForEnable() {
    _configured = true;
    Enabled = GetCurrentGroupType() != GroupType::Variant_1;
    if (_setAdUnitsDelegate) SetAdUnits();
}

void MaxAdUnitsBehavior::Process(SetAdUnitsDelegate setAdUnitsDelegate) {
    _setAdUnitsDelegate = std::move(setAdUnitsDelegate);
    if (_configured) SetAdUnits();
}

// One group lets a service choose the rewarded ones.
void MaxAdUnitsBehavior::SetAdUnits() {
    const bool isAndroid = Application::GetPlatform() == Platform::Android;
    const Json units = Params ? Params->value(isAndroid ? "android" : "ios", Json::object()) : Json();
    // Without Params there is a null Json here, which is no object; the default settings are then
    // used and the delegate isn't called.
    if (!units.is_object()) {
        LogError("[MaxAdUnitsBehavior] Params is not set!");
        MaxController::Instance().SetDefaultMaxSettings();
        return;
    }
    // Stored before the branch, because SetAdUnitsWithMediationScript passes this field on.
    _interstitialId = units.value("interstitial", "");
    if (GetCurrentGroupType() == GroupType::Variant_3 && isAndroid) {
        Mediation::Instance().Init(Bind<&MaxAdUnitsBehavior::SetAdUnitsWithMediationScript>(this));
        return;
    }
    _rewardedId = units.value("rewarded", "");
    _setAdUnitsDelegate(_rewardedId, _interstitialId);
}

void MaxAdUnitsBehavior::SetAdUnitsWithMediationScript() {
    Mediation& mediation = Mediation::Instance();
    _rewardedId = mediation.GetUnitId();
    mediation.OnIdRedefined.Add(Bind<&MaxAdUnitsBehavior::SetNewRewardedUnitId>(this));
    _setAdUnitsDelegate(_rewardedId, _interstitialId);
}

void MaxAdUnitsBehavior::SetNewRewardedUnitId(const std::string& newRewardedId) {
    _setAdUnitsDelegate(newRewardedId, _interstitialId);
    // One redefinition is passed on: the handler takes itself off, and with the delegate gone a
    // later CheckForEnable skips SetAdUnits.
    Mediation::Instance().OnIdRedefined.Remove(Bind<&MaxAdUnitsBehavior::SetNewRewardedUnitId>(this));
    _setAdUnitsDelegate = nullptr;
}
