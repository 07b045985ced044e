/*
 * Takes one answer from the player, a number of stars or a tap on the close button, and then
 * closes the window. High rates lead to the store, while low ones and closing both go through
 * Decline. The flag isAnswered is shared by both ways, so only the first tap counts.
 */
#include "ui/rate_us_window.h"

#include <nlohmann/json.hpp>

#include <utility>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/windows/window_state_controller.h"
#include "platform/report_service.h"
#include "platform/store_page.h"
#include "profile/analytics_node.h"

REGISTER(RateUsWindow);
REGISTER(RateUsButton);

namespace {
constexpr int GoodRate = 4;  // from here on the store may hear of it
}  // namespace

void RateUsWindow::Start() {
    // Asked for at once, so that the answer can be there by the time a star is tapped. Until it
    // comes canReview stays false, and a good rate opens the store page instead.
    StorePage::RequestReview(Bind<&RateUsWindow::OnReviewRequested>(this));
    ShowStars(_initialRate);
    // Buttons count from 0 and rates from 1: the button at index 3 sends 4, which is just enough
    // for GoodRate.
    for (std::size_t i = 0; i < _rateButtons.size(); i++) _rateButtons[i]->Add(Bind<&RateUsWindow::OnRate>(this, static_cast<int>(i) + 1));
    closeButton->Add(Bind<&RateUsWindow::OnClosed>(this));
}

void RateUsWindow::ShowStars(int count) const {
    for (std::size_t i = 0; i < _stars.size(); i++) _stars[i]->sprite = static_cast<int>(i) < count ? _starSprite : _emptyStarSprite;
}

void RateUsWindow::OnRate(int rate) {
    // Sets the flag and reads its old value in one step, so a second tap can't send another rate.
    if (std::exchange(isAnswered, true)) return;
    ShowStars(rate);
    ReportService::Send(ReportService::Name::Backend, "Rate_PlayerFeedback", {{"Rate", std::to_string(rate)}});
    if (rate < GoodRate) {
        Decline();
    } else {
        AnalyticsNode::PlayerRatedGame();
        if (canReview) StorePage::AskForReview();
        else StorePage::Open();
    }
    Leave();
}

void RateUsWindow::OnClosed() {
    if (std::exchange(isAnswered, true)) return;
    Decline();
    Leave();
}

// He is asked again some other time, and the menu goes on.
void RateUsWindow::Decline() {
    AnalyticsNode::PlayerBadRate();
    EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::Delivery});
}

// Also while it still appears, or else it would stay with nothing left to tap.
void RateUsWindow::Leave() {
    if (!IsLeaving()) GetComponent<WindowStateController>()->ForcedHide();
}

void RateUsButton::Start() { GetComponent<Button>()->Add(Bind<&StorePage::Open>()); }
