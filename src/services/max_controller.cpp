#include "services/max_controller.h"

#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "profile/ads_node.h"
#include "ui/gdpr_window.h"
#include "ui/ui_manager.h"

MaxController& MaxController::Instance() {
    static MaxController controller;
    return controller;
}

void MaxController::CheckConsent() {
    if (AdsNode::Data().GdprAgreementAccepted) OnGdprAgreed();
    else UIManager::Show<GdrpWindow>();
}

void MaxController::OnGdprAgreed() {
    AdsNode::GdprAgreementAccept();
    EventsController::Fire(OnGdrpAccepted{});
}
