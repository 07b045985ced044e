/*
 * Fills a row of reward steps and hands out the next one for a watched video. The profile keeps
 * the step; Start and SetCascadeInfo only show it. A video leads to TakeReward, which books the
 * reward, shows it and locks the button through rewardInProcess until EndTaking.
 */
#include "meta/rewards/cascade_reward_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/window_state_controller.h"
#include "meta/rewards/video_reward.h"
#include "profile/ads_node.h"
#include "ui/money_flights.h"

REGISTER(CascadeRewardStepUI);
REGISTER(CascadeRewardWindow);

namespace {
constexpr float TakingTime = 1.4f;  // seconds until the next video can be asked for
}

void CascadeRewardStepUI::Show(ResourceType type, int amount) {
    _rewardImage->sprite = ResourceConfigManager::GetBubbleSprite(type);
    _amount->SetText(std::to_string(amount));
}

void CascadeRewardStepUI::SetState(bool isTaken, bool isNext) {
    _completed->SetActive(isTaken);
    _next->SetActive(isNext);
}

void CascadeRewardWindow::Start() {
    for (int i = 0; i < static_cast<int>(_cascadeRewardStepsUi.size()); i++) {
        const ResourceRewardInfo reward = AdsNode::CascadeReward(i);
        _cascadeRewardStepsUi[static_cast<std::size_t>(i)]->Show(reward.Type, reward.Value);
    }
    SetCascadeInfo(AdsNode::Data().CascadeRewardStep);
    _watchButton->Add(Bind<&CascadeRewardWindow::WatchAdsCascadeReward>(this));
}

void CascadeRewardWindow::Update() {
    // Asked anew in each update, as readiness and the supply of videos change without any call to
    // this window.
    _watchButton->interactable = !rewardInProcess && AdsNode::IsCascadeRewardReady() && MaxController::Instance().IsRewardedVideoAvailable();
}

void CascadeRewardWindow::SetCascadeInfo(int step) {
    const int steps = static_cast<int>(_cascadeRewardStepsUi.size());
    // The step counts the taken rewards and is also the index of the next. With five steps and
    // step 2, 0 and 1 are taken, 2 is next and the bar stands at 0.4.
    for (int i = 0; i < steps; i++) _cascadeRewardStepsUi[static_cast<std::size_t>(i)]->SetState(i < step, i == step);
    _progressBar->fillAmount = static_cast<float>(step) / static_cast<float>(steps);
}

void CascadeRewardWindow::WatchAdsCascadeReward() {
    if (rewardInProcess) return;
    // One callback plays the taking in the window, the other needs no window and only books the
    // reward.
    WatchForReward(*this, "CascadeRewardVideo", [](CascadeRewardWindow& window) { window.TakeReward(); }, [] { AdsNode::TakeCascadeReward(); });
}

void CascadeRewardWindow::TakeReward() {
    if (std::exchange(rewardInProcess, true)) return;
    const int step = AdsNode::Data().CascadeRewardStep;
    const ResourceRewardInfo reward = AdsNode::TakeCascadeReward();
    SoundFXController::Play(SoundType::Gift);
    // Not the step of the profile, which is back at 0 after the last reward: the bar still has to
    // show full then.
    SetCascadeInfo(step + 1);
    MoneyFlights::FlyFrom(reward.Type, _cascadeRewardStepsUi.at(static_cast<std::size_t>(step))->Object().Position(), {.icons = 5});
    const bool isLast = AdsNode::Data().CascadeRewardStep == 0;
    Sequence().AppendInterval(TakingTime).AppendCall(Bind<&CascadeRewardWindow::EndTaking>(this, isLast)).Play();
}

void CascadeRewardWindow::EndTaking(bool isLast) {
    rewardInProcess = false;
    if (isLast) GetComponent<WindowStateController>()->ForcedHide();
}
