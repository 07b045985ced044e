#include "framework/time/network_time.h"

#include "framework/config/global_config.h"

NetworkTime::NetworkTime() : request(HttpClient::Get(GlobalConfigManager::Main().TimeServer, Limit)) {}

std::optional<DateTime> NetworkTime::Time() const {
    DateTime time;
    if (!IsDone() || !DateTime::ParseHttp(request.Response()->Header("date"), time)) return std::nullopt;
    return time;
}
