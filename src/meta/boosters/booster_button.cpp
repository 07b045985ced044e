/*
 * Lets the player choose a booster before a level and shows whether it is chosen, how many there
 * are or how long it is free. Init has to run first: it settles whether the button is open and, if
 * so, subscribes to changes. The choice itself lives in BoostersNode, so taps and events change it
 * there and Refresh then draws the button from it.
 */
#include "meta/boosters/booster_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/booster_config.h"
#include "framework/time/timer_task.h"
#include "framework/windows/ui_manager.h"
#include "meta/boosters/booster_counter.h"
#include "meta/results/extra_game_window.h"
#include "profile/boosters_node.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(BoosterButton);

void BoosterButton::Init() {
    if (boosterType == BoosterType::None) return;
    isOpened = BoostersNode::IsBoosterAvailable(boosterType);
    stateOpen->SetActive(isOpened);
    stateClosed->SetActive(!isOpened);
    boosterCount->SetActive(isOpened);
    timerObject->SetActive(false);
    // A locked button leaves before the subscriptions below, so no event redraws it; it takes
    // another Init to open it.
    if (!isOpened) return ExplainLock();

    if (BoostersNode::IsBoosterTimer(boosterType)) {
        // A running timer switches the booster on by itself, and the flag keeps a tap from
        // switching it off. This comes before Refresh, which would otherwise draw the button as
        // not chosen.
        blockDeactivation = true;
        if (!IsActive()) BoostersNode::ActivateBooster(boosterType);
        ShowTime(TimeUtil::FromSpan(BoostersNode::FindBoosterState(boosterType).BoosterTimer->LeftTime()));
    }
    Refresh();
    EventsController::Subscribe<&BoosterButton::UpdateBoosterCounter>(this);
    EventsController::Subscribe<&BoosterButton::OnBoosterTimerHadChanged>(this);
}

void BoosterButton::ExplainLock() {
    extraText->SetActive(false);
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(boosterType);
    // A booster without a config entry, or with a level that can't be reached, is announced as
    // coming soon instead of with a level.
    const bool isComing = info && info->UnlockLevel.MayBeUnlocked();
    lockTooltip->SetText(isComing ? Localization::Format("BoosterButtonTab/Locked", info->UnlockLevel._levelInHardness) : Localization::Get("BoosterButtonTab/ComingSoon"), false);
}

bool BoosterButton::IsActive() const { return isOpened && BoostersNode::IsBoosterActive(boosterType); }

void BoosterButton::BoosterClicked() {
    if (!isOpened) return;
    if (IsActive()) {
        if (!blockDeactivation) BoostersNode::DeactivateBooster(boosterType);
        // While the timer runs, nothing is switched off and the tap just plays "Activate" again.
        AnimateButton(!blockDeactivation);
    } else if (BoostersNode::GetBoosterCount(boosterType) > 0 || BoostersNode::IsBoosterTimer(boosterType)) {
        BoostersNode::ActivateBooster(boosterType);
        AnimateButton(false);
    } else {
        animator->SetTrigger("FailActivate");
        // The type is copied into the callback, so that it doesn't depend on this button when it
        // runs.
        UIManager::Show<ExtraGameWindow>([type = boosterType](ExtraGameWindow& window) { window.Show(type); });
    }
}

void BoosterButton::AnimateButton(bool reverse) {
    // Refresh reads the state from BoostersNode, so callers must activate or deactivate the
    // booster before they come here.
    Refresh();
    animator->SetTrigger(reverse ? "FailActivate" : "Activate");
}

void BoosterButton::Refresh() {
    const bool isActive = IsActive();
    boosterImage->sprite = BoostersNode::GetSprite(boosterType, isActive ? "iconActive" : "iconDeactive");
    activeCard->SetActive(isActive);
    SetCounter(BoostersNode::GetBoosterCount(boosterType));
}

void BoosterButton::SetCounter(int count) {
    const bool isActive = IsActive();
    extraText->SetActive(count <= 0 && !isActive);
    counter->SetValue(count, isActive);
}

// As on a clock; whole days aren't shown.
void BoosterButton::ShowTime(const TimeUtil& left) {
    timerObject->SetActive(true);
    boosterCount->SetActive(false);
    const TimeSpan time = left.Span;
    // The span is rebuilt without its days: 1 day and 5 minutes becomes 0 hours and 5 minutes.
    // With 0 hours the text is then cut after its first colon, which leaves the minutes and
    // seconds.
    const std::string text = TimeUtil{TimeSpan(time.Hours(), time.Minutes(), time.Seconds())}.FormattedTime();
    timerLabel->SetText(time.Hours() == 0 ? text.substr(text.find(':') + 1) : text);
}

void BoosterButton::UpdateBoosterCounter(const BoosterAmountChangedEvent& event) {
    if (event.boosterType == boosterType) Refresh();
}

void BoosterButton::OnBoosterTimerHadChanged(const BoosterTimerHadChanged& event) {
    if (event.BoosterName != EnumName(boosterType)) return;
    if (event.IsAvailable) return ShowTime(event.Timer);
    // The time has run out. The flag is lifted so that taps can switch the booster off again, and
    // the booster itself is switched off before AnimateButton redraws from that state. The count
    // then takes the timer's place.
    blockDeactivation = false;
    BoostersNode::DeactivateBooster(boosterType);
    AnimateButton(true);
    timerObject->SetActive(false);
    boosterCount->SetActive(true);
}
