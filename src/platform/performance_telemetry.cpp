/*
 * Counts frames and the slow ones among them, passes both numbers as one text to the subscribers
 * of Uploaded, and begins again from zero. CountFrame runs in the Answers phase and does nothing
 * before Start or while loading is set.
 */
#include "platform/performance_telemetry.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"

namespace {

constexpr double ReportEvery = 600;  // real seconds
constexpr float SlowFrame = 1.0f / 30;

struct Telemetry {
    bool running = false, loading = false;
    double reported = 0;  // real time of the last report
    int frames = 0, slowFrames = 0;
    Callbacks<const std::string&> uploaded;
};
Telemetry telemetry;

void CountFrame() {
    if (!telemetry.running || telemetry.loading) return;
    telemetry.frames++;
    // The comparison adds 1 or 0: a frame of 0.05 seconds is slow, one of 0.02 isn't.
    telemetry.slowFrames += Clock::RealDelta() > SlowFrame;
    // The clock runs on while loading, though frames aren't counted then: if loading lasts from
    // second 500 to 700, the report comes with the first frame afterwards and covers 500 seconds.
    if (Clock::Real() - telemetry.reported < ReportEvery) return;
    telemetry.uploaded("frames: " + std::to_string(telemetry.frames) + ", slow: " + std::to_string(telemetry.slowFrames));
    telemetry.reported = Clock::Real();
    telemetry.frames = telemetry.slowFrames = 0;
}
[[maybe_unused]] const bool registered = Frame::At(Phase::Answers, CountFrame);
[[maybe_unused]] const bool resets = Frame::OnReset([] { telemetry = {}; });

}  // namespace

PerformanceTelemetry::Result PerformanceTelemetry::Start() {
    telemetry.running = true;
    telemetry.reported = Clock::Real();
    return Result::Ok;
}

void PerformanceTelemetry::SetLoading(bool loading) { telemetry.loading = loading; }
Callbacks<const std::string&>& PerformanceTelemetry::Uploaded() { return telemetry.uploaded; }
