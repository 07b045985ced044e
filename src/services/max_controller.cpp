#include "services/max_controller.h"

#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "profile/ads_node.h"

MaxController& MaxController::Instance() {
    static MaxController controller;
    return controller;
}

void MaxController::CheckConsent() {
    if (AdsNode::Data().GdprAgreementAccepted) OnGdprAgreed();
}

void MaxController::OnGdprAgreed() {
    AdsNode::GdprAgreementAccept();
    EventsController::Fire(OnGdrpAccepted{});
}
