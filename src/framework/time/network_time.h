#pragma once

#include <memory>
#include <optional>

#include "engine/base/date_time.h"

// Asks the cloud's server for the time, or a web site of its own: any answer carries it. Where a folder stands in for the
// cloud, it is what the device's calendar says.
class NetworkTime {
public:
    static constexpr double Limit = 5;  // seconds

    NetworkTime();

    bool IsDone() const { return answer->isThere; }
    std::optional<DateTime> Time() const { return answer->time; }  // UTC; none without a connection, or while it isn't there yet

    static bool IsOnlyCalendar();  // which the player can move

    // Scripted runs don't ask the network. "service time fail" and the like take the connection away.
    static void TrustDevice();

private:
    struct Answer {
        bool isThere = false;
        std::optional<DateTime> time;
    };
    std::shared_ptr<Answer> answer = std::make_shared<Answer>();
};
