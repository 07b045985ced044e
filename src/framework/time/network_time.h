#pragma once

#include <optional>

#include "engine/base/date_time.h"
#include "platform/http_client.h"

// The time as a public web site has it: any answer carries it.
class NetworkTime {
public:
    static constexpr double Limit = 5;  // seconds

    NetworkTime();

    bool IsDone() const { return request.Response(); }
    std::optional<DateTime> Time() const;  // UTC; none without a connection, or while it isn't there yet

private:
    HttpCall request;
};
