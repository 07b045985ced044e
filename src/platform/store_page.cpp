#include "platform/store_page.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "platform/service_settings.h"
#include "platform/stand_in.h"

namespace {
constexpr double Patience = 10;  // seconds
const StandIn standIn("review");
}  // namespace

void StorePage::Open() { OpenOther(Application::Identifier()); }
void StorePage::OpenOther(const std::string& game) { Application::OpenUrl(ServiceSettings::Main().Store + game); }

// There is no such dialog outside a phone: the log says when it would be shown.
void StorePage::RequestReview(Action<bool> isPossible) {
    standIn.Answer(Patience, [isPossible](StandIn::Outcome outcome) { isPossible(outcome == StandIn::Outcome::Ok); });
}

void StorePage::AskForReview() { LogInfo("the store asks the player for a review"); }
