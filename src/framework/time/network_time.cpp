/*
 * Requests the current UTC time once, as soon as an object is made, and leaves the caller to poll
 * for the result. The callback shares ownership of the answer, so writing it stays valid even when
 * the asking object is already gone.
 */
#include "framework/time/network_time.h"

#include "engine/core/frame.h"
#include "framework/config/global_config.h"
#include "platform/cloud_storage.h"
#include "platform/http_client.h"
#include "platform/stand_in.h"

namespace {
const StandIn standIn("time");
bool trustsDevice = false;
[[maybe_unused]] const bool resets = Frame::OnReset([] { trustsDevice = false; });

const std::string& Server() {
    const GlobalConfig& config = GlobalConfigManager::Main();
    return config.TimeServer.empty() ? config.StorageUrl : config.TimeServer;
}
}  // namespace

void NetworkTime::TrustDevice() { trustsDevice = true; }
bool NetworkTime::IsOnlyCalendar() { return !trustsDevice && !CloudStorage::IsServer(Server()); }

NetworkTime::NetworkTime() {
    if (trustsDevice || IsOnlyCalendar()) {
        standIn.Answer(Limit, [answer = answer](StandIn::Outcome outcome) {
            *answer = {true, outcome == StandIn::Outcome::Ok ? std::optional(DeviceTime::UtcNow()) : std::nullopt};
        });
        return;
    }
    HttpClient::Get(Server(), Limit, Bind(nullptr, [answer = answer](const HttpResponse& response) {
        DateTime time;
        // A response without a readable date still counts as done, only with no time in it, so
        // nobody waits for more.
        const bool hasTime = DateTime::ParseHttp(response.Header("date"), time);
        *answer = {true, hasTime ? std::optional(time) : std::nullopt};
    }));
}
