/*
 * Asks a web service which advertising unit the device should use, on behalf of Segmentation and
 * Mediation. Both go through Ask and Receive and share one stored answer, so the reply that comes
 * last decides what either finds in the cache. Segmentation falls back on the cached unit and then
 * on its caller's default; Mediation first needs an advertising id and falls back on usualUnit.
 */
#include "services/device_funnel.h"

#include <nlohmann/json.hpp>
#include <optional>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "platform/ad_service.h"
#include "platform/service_settings.h"

REGISTER(DeviceFunnelReply);

namespace {

constexpr double TimeLimit = 5;  // seconds
constexpr const char* CacheKey = "config";
const std::string usualUnit = "b9c0f4a17d52e38c";

// Turns a DataError into an empty optional, so callers test the result and needn't catch anything.
std::optional<DeviceFunnelReply> Parse(const std::string& text) {
    try {
        return FromJson<DeviceFunnelReply>(ParseJson(text, "the answer"), "the answer", true);
    } catch (const DataError& error) {
        LogInfo(std::string("[DeviceFunnel] ") + error.what());
        return std::nullopt;
    }
}

// The unit of an earlier answer, if it was one.
std::string CachedUnit() {
    const std::optional<DeviceFunnelReply> reply = StoredSettings::Has(CacheKey) ? Parse(StoredSettings::GetString(CacheKey)) : std::nullopt;
    return reply && reply->IsValid() ? reply->ad_unit : "";
}

// What the service said, if that makes sense. It is kept even if it names no unit.
std::optional<DeviceFunnelReply> Receive(const HttpResponse& response) {
    if (!response.Succeeded()) {
        LogInfo("[DeviceFunnel] it can't be asked: " + response.error);
        return std::nullopt;
    }
    const std::optional<DeviceFunnelReply> reply = Parse(response.body);
    if (!reply) return std::nullopt;
    Json kept;
    ToJson(*reply, kept);
    // Stored before IsValid is tested: a readable answer with, say, an empty ad_unit replaces a
    // good one, and CachedUnit then returns "". A failed request or unreadable body has returned
    // earlier and leaves the stored answer alone.
    StoredSettings::SetString(CacheKey, kept.dump());
    StoredSettings::Flush();
    return reply->IsValid() ? reply : std::nullopt;
}

void Ask(const std::string& path, const std::string& deviceId, const std::string& appId, Action<const HttpResponse&> done) {
    const std::string& service = ServiceSettings::Main().DeviceFunnel;
    // Without a service the caller still gets its answer, an empty response handed over as a main
    // thread job, so completion doesn't hang.
    if (service.empty()) return Jobs::OnMainThread([done] { done(HttpResponse{}); });
    const std::string address = service + path + "?device_name=" + UrlEncode(Application::DeviceModel()) + "&idfa=" + deviceId +
                                "&bundle_id=" + Application::Identifier() + "&platform=" + EnumName(Application::GetPlatform()) + "&app_id=" + appId;
    LogInfo("[DeviceFunnel] " + address);
    HttpClient::Get(address, TimeLimit, std::move(done));
}

}  // namespace

void Segmentation::Init(Action<> completeCallback, const std::string& appsflyerID, const std::string& defaultAdID, const std::string& appID) {
    _completeCallback = std::move(completeCallback);
    const std::string cached = CachedUnit();
    // Set before the request goes out, so that GetUnitId has a unit to give while the answer is
    // pending.
    _rewardedAdUnitId = cached.empty() ? defaultAdID : cached;
    Ask("v2/device_funnel", appsflyerID, appID, Bind<&Segmentation::OnAnswered>(this));
}

void Segmentation::OnAnswered(const HttpResponse& response) {
    if (const std::optional<DeviceFunnelReply> reply = Receive(response)) {
        _fixedID = reply->ad_unit;
        // exists decides only whether listeners are told. With a valid unit and exists false,
        // GetUnitId still returns the new unit.
        if (reply->exists) OnIdRedefined(_fixedID);
    }
    // Runs for failed answers too, and after OnIdRedefined, so listeners know the unit before
    // completion is reported.
    _completeCallback();
}

Mediation& Mediation::Instance() {
    static Mediation instance;
    return instance;
}

const std::string& Mediation::GetUnitId() const { return _fixedID.empty() ? usualUnit : _fixedID; }

void Mediation::Init(Action<> completeCallback) {
    _completeCallback = std::move(completeCallback);
    // If the id can't be requested, OnAnswered won't follow, so completion is reported here.
    if (!AdService::RequestAdvertisingId(Bind<&Mediation::OnAdvertisingId>(this))) _completeCallback();
}

void Mediation::OnAdvertisingId(const std::string& id) {
    // The cached unit is announced first and a valid answer announces its own afterwards, so
    // OnIdRedefined can fire twice in one run, even with the same unit.
    if (const std::string cached = CachedUnit(); !cached.empty()) SetUnitId(cached);
    Ask("v1/device_funnel", id, FunnelAppID, Bind<&Mediation::OnAnswered>(this));
}

void Mediation::OnAnswered(const HttpResponse& response) {
    if (const std::optional<DeviceFunnelReply> reply = Receive(response)) SetUnitId(reply->ad_unit);
    _completeCallback();
}

void Mediation::SetUnitId(const std::string& unit) {
    _fixedID = unit;
    OnIdRedefined(unit);
}
