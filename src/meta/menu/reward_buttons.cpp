/*
 * Shows the menu's reward buttons as closed, waiting or ready. Each kind of button works out its
 * own State in GetState, and the shared Refresh turns it into visibility, signs, taps and text.
 * Refresh also runs when a window starts hiding or the player enters or leaves an event.
 */
#include "meta/menu/reward_buttons.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/time/timer_task.h"
#include "meta/menu/menu_button.h"
#include "profile/ads_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/game_events_node.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "services/max_controller.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/countdown_text.h"

REGISTER(RewardButtonUI);
REGISTER(FreeGemsButtonUI);
REGISTER(WheelButtonUI);
REGISTER(CascadeRewardButtonUI);

namespace {

RewardButtonUI::State WaitFor(const node_timers::Timer& timer) {
    // An unset timer has no time left to show; whether it counts as ready is up to IsReady.
    return {.isOpen = true, .isReady = node_timers::IsReady(timer), .timeLeft = timer ? timer->LeftTime() : TimeSpan()};
}

bool HasVideo() { return MaxController::Instance().IsRewardedVideoAvailable(); }

}  // namespace

void RewardButtonUI::Enabled() {
    TimerUIElement::Enabled();
    SubscribeWhileEnabled<WindowStartHidingEvent, &RewardButtonUI::Refresh>(this);
    SubscribeWhileEnabled<InsideEventStateChanged, &RewardButtonUI::Refresh>(this);
}

void RewardButtonUI::Refresh() {
    // An empty State is closed, so inside an event the buttons are hidden without asking GetState.
    const State state = GameEventsNode::IsInsideEvent() ? State{} : GetState();
    GetComponent<MenuButton>()->Show(state.isOpen);
    if (!state.isOpen) return;
    for (const Ref<SceneObject>& sign : {_button, _glow, _attentionIndicator}) sign->SetActive(state.isReady);
    _buttonOnCd->SetActive(!state.isReady);
    GetComponent<Button>()->interactable = state.isReady;
    _timeLeftText->SetText(state.isReady ? Localization::Get(_readyText) : CountdownText(state.timeLeft));
    // A pulse that still runs is left to finish, so frequent refreshes don't restart it. One pulse
    // takes 0.3 seconds, half growing to 1.1 and half shrinking back.
    if (state.isReady || _pulseSequence.IsRunning()) return;
    _pulseSequence = Sequence().Append(Tween::Scale(&_timeLeftText->Object(), 1.1f, 0.15f)).Append(Tween::Scale(&_timeLeftText->Object(), 1, 0.15f));
    _pulseSequence.Play();
}

RewardButtonUI::State FreeGemsButtonUI::GetState() const {
    if (!GlobalConfigManager::Main().GemsUnlockLevel.IsOpenByProgress(false) || !HasVideo()) return {};
    return WaitFor(AdsNode::Data().FreeGemsTimer);
}

// Whoever can turn it for a video needn't wait.
RewardButtonUI::State WheelButtonUI::GetState() const {
    auto* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    if (!test || !test->IsFortuneWheelEnabled() || !GlobalConfigManager::Main().FortuneWheelUnlockLevel.IsOpenByProgress(false)) return {};
    // Reached only when the wheel is enabled and unlocked, so the event isn't sent for a hidden
    // one.
    test->SendFirstShowWheelEvent();
    const node_timers::Timer& timer = FortuneWheelNode::Data().FreeSpinsTimer;
    // Any free or video spin makes the wheel ready whatever the timer says, and so does a missing
    // timer. With 0 free spins and 1 video spin it is ready.
    if (FortuneWheelNode::FreeSpins() > 0 || FortuneWheelNode::AdSpins() > 0 || !timer) return {.isOpen = true, .isReady = true, .timeLeft = {}};
    return WaitFor(timer);
}

RewardButtonUI::State CascadeRewardButtonUI::GetState() const {
    if (ProgressNode::TotalLevelsPassed() < CascadeRewardConfigManager::Main().CascadeUnlockLevel || !HasVideo()) return {};
    return WaitFor(AdsNode::Data().CascadeRewardTimer);
}
