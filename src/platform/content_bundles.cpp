#include "platform/content_bundles.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "platform/stand_in.h"

namespace {

constexpr std::int64_t Size = 12 * 1048576;  // bytes of a hotel
constexpr double Patience = 30;              // seconds in which nothing more arrives
constexpr double LocatePatience = 5;

const StandIn standIn("bundles");

}  // namespace

float ContentBundles::Download::Progress() const {
    if (isDone || duration <= 0) return isDone ? 1 : 0;
    return static_cast<float>(std::min((Clock::Real() - began) / duration, 1.0));
}

void ContentBundles::Locate(const std::string& /*label*/, Action<> answered) {
    standIn.Answer(LocatePatience, [answered = std::move(answered)](StandIn::Outcome) { answered(); });
}

std::shared_ptr<ContentBundles::Download> ContentBundles::Start(const std::string& label) {
    const auto download = std::make_shared<Download>();
    download->total = Size;
    download->began = Clock::Real();
    download->duration = standIn.Delay();
    standIn.Answer(download->duration + Patience, [download, label](StandIn::Outcome outcome) {
        download->isDone = true;
        if (outcome != StandIn::Outcome::Ok) download->error = "the connection to the bundle " + label + " was lost";
    });
    return download;
}
