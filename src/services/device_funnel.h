#pragma once

#include <string>

#include "engine/core/callbacks.h"
#include "engine/core/describe.h"
#include "platform/http_client.h"

// A service that chooses by the device which unit of advertisements it gets. Its last answer stays on the device, and stands
// in for it where it can't be reached. A unit has 16 letters; others are no units.

constexpr const char* FunnelAppID = "qtowzalpmx27yb5c";  // the game, as the service calls it

// What the service answers.
struct DeviceFunnelReply {
    std::string ad_unit;
    bool exists = false;  // the device has a unit of its own

    bool IsValid() const { return ad_unit.size() == 16; }

    DESCRIBE(DeviceFunnelReply, (), (ad_unit, exists))
};

class Segmentation : public Tracked {
public:
    Callbacks<const std::string&> OnIdRedefined;  // the device has a unit of its own: this one

    void Init(Action<> completeCallback, const std::string& appsflyerID, const std::string& defaultAdID, const std::string& appID);
    const std::string& GetUnitId() const { return _fixedID.empty() ? _rewardedAdUnitId : _fixedID; }

private:
    void OnAnswered(const HttpResponse& response);

    std::string _rewardedAdUnitId;  // the last run's, or the usual one
    std::string _fixedID;           // as the service said in this run
    Action<> _completeCallback;
};

// The older one. It knows devices by what advertisers call them.
class Mediation : public Tracked {
public:
    Callbacks<const std::string&> OnIdRedefined;

    static Mediation& Instance();
    void Init(Action<> completeCallback);
    const std::string& GetUnitId() const;

private:
    void OnAdvertisingId(const std::string& id);
    void OnAnswered(const HttpResponse& response);
    void SetUnitId(const std::string& unit);

    std::string _fixedID;
    Action<> _completeCallback;
};
