#pragma once

#include <string>

#include "engine/core/json.h"

struct StoreProduct;

// The tracker service, which hears what becomes of recommendations. In the development editor it hears nothing.
class MyTrackerController {
public:
    MyTrackerController(std::string trackerId, int timeZoneForTrackEvents, bool debugMode);

    const std::string& MyTrackerId() const { return _myTrackerId; }
    static std::string UserId();  // what the service calls this installation

    void TrackCustomEvent(const std::string& name, Json parameters) const;  // texts; the time is added
    void TrackPurchaseEvent(const StoreProduct& product) const;

private:
    void Send(const std::string& name, const Json& parameters) const;

    std::string _myTrackerId;
    int _timeZoneForTrackEvents;  // hours
    bool _debugMode;              // writes events into the log
};
