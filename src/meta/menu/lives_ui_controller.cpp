/*
 * Draws the lives counter, its countdown and the endless state, for the hotels and for a live
 * event alike. LivesDisplay does the drawing and asks its subclasses for the values, which they
 * read from LivesNode. Init draws the first state from those getters; after that the subscribed
 * events bring new values to the same Show and Update methods.
 */
#include "meta/menu/lives_ui_controller.h"

#include "engine/core/register.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "framework/windows/ui_manager.h"
#include "meta/results/extra_game_window.h"
#include "profile/lives_node.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(LivesDisplay);
REGISTER(LivesUIController);
REGISTER(EventLivesUIController);

namespace {

// "04:59", or "02:04:59" from an hour on. Whole days are left out.
std::string HoursAtMost(TimeSpan time) {
    // Rebuilding the span without its days turns 1 day 02:04:59 into "02:04:59". With no hours
    // left, substr(3) cuts the leading "00:", so "00:04:59" becomes "04:59".
    const std::string text = TimeUtil{TimeSpan(time.Hours(), time.Minutes(), time.Seconds())}.FormattedTime();
    return time.Hours() == 0 ? text.substr(3) : text;
}

}  // namespace

int LivesUIController::Lives() const { return LivesNode::Lives(); }
int LivesUIController::MaxLives() const { return LivesNode::MaxLives(); }
bool LivesUIController::IsTimerAvailable() const { return LivesNode::IsTimerAvailable(); }
TimeUtil LivesUIController::TimeLeft() const { return LivesNode::LiveTimerLeftTime(); }

int EventLivesUIController::Lives() const { return LivesNode::EventLives(); }
int EventLivesUIController::MaxLives() const { return LivesNode::MaxEventLives(); }
bool EventLivesUIController::IsTimerAvailable() const { return LivesNode::IsEventTimerAvailable(); }
TimeUtil EventLivesUIController::TimeLeft() const { return LivesNode::EventLiveTimerLeftTime(); }

void LivesDisplay::Init(bool withEventsSub) {
    _uiTooltip = GetComponent<UITooltipClicker>();
    // A repeated Init passes false: it redraws, but must not add the handlers a second time.
    if (withEventsSub) {
        SubscribeEvents();
        Localization::Changed().Add(Bind<&LivesDisplay::ShowFull>(this));
    }
    ShowImmortality(false);
    ShowLives(Lives());
    UpdateLiveTimer(IsTimerAvailable(), TimeLeft());
}

// The signal is static and outlives the display, so the handler added in Init has to go.
void LivesDisplay::Destroyed() { Localization::Changed().Remove(Bind<&LivesDisplay::ShowFull>(this)); }

void LivesDisplay::ShowLives(int lives) {
    livesAmountText->SetText(std::to_string(lives));
    addLivesIcon->SetActive(lives == 0);
    if (_uiTooltip) _uiTooltip->SetEnabled(lives != 0);  // the tap buys lives instead
}

void LivesDisplay::ShowImmortality(bool active) {
    livesAmountText->Object().SetActive(!active);
    livesTimerText->Object().SetActive(!active);
    infinityImage->SetActive(active);
    infinityTimerText->Object().SetActive(active);
    // Below the maximum and without endless lives, the tooltip is left alone here; UpdateLiveTimer
    // writes the countdown into it.
    if (active) SetTooltip(Localization::Get("TooltipTab/ForeverLives"));
    else if (Lives() == MaxLives()) SetTooltip(Localization::Get("TooltipTab/MaxLives"));
}

void LivesDisplay::ShowImmortalityTimer(TimeUtil time) { infinityTimerText->SetText(HoursAtMost(time.Span)); }

void LivesDisplay::UpdateLiveTimer(bool isAvailable, TimeUtil time) {
    // No timer, or one with nothing left, counts as full lives.
    if (!isAvailable || time.IsZero()) {
        ShowFull();
        return;
    }
    // Text and tooltip are rebuilt only when the seconds part differs from the one last drawn. The
    // initial -1 lies outside 0 to 59, so the first countdown is drawn.
    if (time.Span.Seconds() == _lastLivesTimeSeconds) return;
    _lastLivesTimeSeconds = time.Span.Seconds();
    const std::string text = time.Span.Days() >= 1 ? time.FormattedTimeDays() : HoursAtMost(time.Span);
    SetTooltip(Localization::Format("TooltipTab/TimerLives", text));
    livesTimerText->SetText(text);
    livesTimerText->align = TextStyle::Align::Left;  // so that it doesn't jump as it counts
}

void LivesDisplay::ShowFull() {
    SetTooltip(Localization::Get("TooltipTab/MaxLives"));
    livesTimerText->SetText(Localization::Get("LivesTab/AllLives"));
    livesTimerText->align = TextStyle::Align::Center;
}

void LivesDisplay::SetTooltip(const std::string& text) {
    // The tooltip's own withSplit is handed back, so that only its text changes.
    if (_uiTooltip) _uiTooltip->SetText(text, _uiTooltip->withSplit);
}

void LivesDisplay::Clicked(const PointerEvent&) {
    // Taps count at zero lives, just where ShowLives turns the tooltip off, so one tap doesn't do
    // both.
    if (ignoreTap || Lives() > 0) return;
    UIManager::Show<ExtraGameWindow>([](ExtraGameWindow& window) { window.Show("Live"); });
}
