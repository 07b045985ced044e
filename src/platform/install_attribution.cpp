#include "platform/install_attribution.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "platform/stand_in.h"

namespace {

constexpr double Patience = 30;  // seconds
const StandIn standIn("attribution");

std::string ConversionData() {
    const std::string campaign = StoredSettings::GetString("StandInCampaign");
    if (campaign.empty()) return Json{{"af_status", "Organic"}}.dump();
    return Json{{"af_status", "Non-organic"}, {"campaign", campaign}}.dump();
}

}  // namespace

std::string InstallAttribution::InstallationId() { return Application::DeviceId(); }

void InstallAttribution::Ask(Ref<AttributionListener> listener) {
    standIn.Answer(Patience, [listener](StandIn::Outcome outcome) {
        if (!listener) return;
        if (outcome == StandIn::Outcome::Ok)
            listener->OnConversionDataSuccess(ConversionData());
        else
            listener->OnConversionDataFail("the service doesn't answer");
    });
}
