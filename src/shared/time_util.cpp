/*
 * Builds lengths of time from seconds and writes them out as clock text.
 */
#include "shared/time_util.h"

#include <cmath>

namespace {

// Pads after taking the sign off: -5 gives "-05", and 123 stays "123".
std::string TwoDigits(int number) {
    const std::string digits = std::to_string(std::abs(number));
    return (number < 0 ? "-" : "") + std::string(digits.size() < 2 ? "0" : "") + digits;
}

}  // namespace

// Rounds rather than truncates: 0.0006 seconds become 1 millisecond.
TimeUtil TimeUtil::FromSeconds(float seconds) {
    return FromMsLong(std::llround(static_cast<double>(seconds) * 1000));
}

std::string TimeUtil::FormattedTime() const {
    return TwoDigits(Span.Days() * 24 + Span.Hours()) + ":" + TwoDigits(Span.Minutes()) + ":" + TwoDigits(Span.Seconds());
}

std::string TimeUtil::FormattedTimeDays() const {
    return std::to_string(Span.Days()) + ":" + TwoDigits(Span.Hours()) + ":" + TwoDigits(Span.Minutes()) + ":" + TwoDigits(Span.Seconds());
}
