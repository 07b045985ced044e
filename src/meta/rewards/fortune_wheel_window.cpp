/*
 * Runs a prize wheel whose result comes from the profile before anything moves; the turning, the
 * ticks and the counting jackpot only show it. Wake fills the sectors and the jackpot, and
 * ShowSpins keeps the buttons and the timer up to date. Spin takes the prize, drives TurnTo
 * through a tween and calls Stop when the wheel rests. From the start of Spin to the end of its
 * sequence rewardInProcess keeps out a second spin, and the close button is disabled.
 */
#include "meta/rewards/fortune_wheel_window.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "meta/rewards/video_reward.h"
#include "profile/analytics_node.h"
#include "profile/boosters_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "ui/gift_text.h"
#include "ui/money_flights.h"
#include "ui/rate_us_window.h"

REGISTER(RewardPanel);
REGISTER(FortuneWheelWindow);

namespace {

// The jackpot counts up from the start of the spin and must be done before the wheel stops: a won
// jackpot is then counted down by a second tween on the same _shownJackpot.
constexpr float TurnTime = 3.1f, JackpotTime = 3;  // seconds
constexpr double ShortestTick = 0.03;                   // seconds; faster ones would be a noise
constexpr float DigitHeight = 168, FirstDigit = -610;  // of the strips' places

std::string Term(const char* key) { return std::string("FortuneWheelWindowTab/") + key; }

// Up to 10, for the 0 that follows the 9.
void ShowDigit(RectTransform& strip, float digit) { strip.SetAnchoredPosition({strip.AnchoredPosition().x, FirstDigit + digit * DigitHeight}); }

}  // namespace

void FortuneWheelWindow::Wake() {
    _freeRewardButton->Add(Bind<&FortuneWheelWindow::SpinForFree>(this));
    _adRewardButton->Add(Bind<&FortuneWheelWindow::WatchAdsFreeSpinChance>(this));
    _eachSpinReward->SetText(Localization::Format(Term("JackpotDescription"), FortuneWheelConfigManager::Main().GemsToJackpotPerSpin));
    ShowSectors();
    ShowJackpot(static_cast<float>(FortuneWheelNode::Jackpot()));
}

// The countdown and the supply of videos change without a click. Disabled passes the same binding
// to end these calls.
void FortuneWheelWindow::Enabled() { node_timers::NotifyEachSecond(Bind<&FortuneWheelWindow::ShowSpins>(this), true); }

void FortuneWheelWindow::Start() {
    closeButton->Add(Bind<&FortuneWheelWindow::OfferRating>(this));  // by then it already closes the window
    ShowSpins();
}

void FortuneWheelWindow::Disabled() { node_timers::NotifyEachSecond(Bind<&FortuneWheelWindow::ShowSpins>(this), false); }

// While it is new, the menu goes on from here.
void FortuneWheelWindow::Destroyed() {
    constexpr int LevelsPassed = 11;
    // Exactly this many: with 10 or 12 levels passed nothing is fired.
    if (ProgressNode::TotalLevelsPassed() == LevelsPassed) EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::DailyGift});
}

void FortuneWheelWindow::ShowSectors() const {
    for (int i = 0; i < static_cast<int>(_rewardPaneles.size()); i++) {
        const FortuneWheelConfig::RewardInfo* reward = FortuneWheelConfigManager::Get(i);
        // A sector without a reward, or with the jackpot, keeps what its panel shows in the scene.
        if (!reward || reward->IsJackpot) continue;
        const RewardPanel& panel = *_rewardPaneles[static_cast<std::size_t>(i)];
        // A panel has room for one picture: with several contents the last one stays, and
        // resources come after boosters.
        const auto show = [&](Picture* picture, const std::string& amount) {
            panel.Reward->sprite = picture;
            panel.Count->SetText(amount);
        };
        for (const BoosterGiftSettings& booster : reward->Boosters)
            show(BoostersNode::GetSprite(booster.Type, "big"), booster.Time > 0 ? GiftDurationText(booster.Time) : "x" + std::to_string(booster.Amount));
        for (const ResourceRewardInfo& resource : reward->Resources) show(ResourceConfigManager::GetSprite(resource.Type), "x" + std::to_string(resource.Value));
    }
}

void FortuneWheelWindow::ShowSpins() const {
    const bool isFree = FortuneWheelNode::FreeSpins() > 0;
    _freeRewardButton->Object().SetActive(isFree);
    _adRewardButton->Object().SetActive(!isFree);
    _freeSpinsState->Object().SetActive(!isFree);
    _adRewardButton->interactable = FortuneWheelNode::AdSpins() > 0 && MaxController::Instance().IsRewardedVideoAvailable();
    _freeSpinsState->SetText(Localization::Format(Term("NoSpins"), FortuneWheelNode::SpinTimerLeftTime().FormattedTime()));
    _adSpinsState->SetText(Localization::Format(Term("WatchBtn"), FortuneWheelNode::AdSpins(), FortuneWheelNode::MaxAdSpins()));
}

// The tens move on while the units pass from 9 to 0.
void FortuneWheelWindow::ShowJackpot(float gems) {
    _shownJackpot = gems;
    // At 39.5 the units stand at 9.5 and the tens at 3.5; at 40 they stand at 0 and 4.
    const float tens = std::floor(gems / 10), units = gems - tens * 10;
    ShowDigit(*_countJackpot, units);
    ShowDigit(*_countJackpotTen, tens + std::max(0.f, units - 9));
}

void FortuneWheelWindow::WatchAdsFreeSpinChance() {
    if (rewardInProcess) return;
    // Spin tests the lock again, as the video runs in between. The callback without a window makes
    // the turn in the profile only.
    WatchForReward(*this, "FreeSpinVideo", [](FortuneWheelWindow& window) { window.Spin(false); }, [] { FortuneWheelNode::Turn(false); });
}

void FortuneWheelWindow::Spin(bool isFree) {
    if (std::exchange(rewardInProcess, true)) return;
    closeButton->interactable = false;
    _mainBoosterEffect->SetActive(false);
    for (SceneObject* effect : _resourcesEffects) effect->SetActive(false);
    MoneyFlights::KeepSecret(*this);
    // The prize is settled here; ShowSpins has to follow, to show the spins that are left after
    // it.
    const FortuneWheelPrize prize = FortuneWheelNode::Turn(isFree);
    ShowSpins();

    const RewardPanel& sector = *_rewardPaneles.at(static_cast<std::size_t>(prize.sector));
    const float angle = _wheel->LocalRotation(), turned = angle + Random::Range(_minRotate, _maxRotate);
    // From 100 degrees a random 1500 leads to 1600; without the 160 beyond the last whole turn
    // that is 1440, and a place of 30 within the sector gives 1470. So the wheel stops in the
    // prize's sector however far it turns.
    const float target = turned - std::fmod(turned, 360.f) + Random::Range(sector.MinRotation, sector.MaxRotation);
    _arrowAnimation->SetBool("IsWorked", true);
    const auto jackpot = [this](float gems, float seconds) { return Tween::Value(this, [this] { return _shownJackpot; }, [this](float shown) { ShowJackpot(shown); }, gems, seconds); };
    jackpot(_shownJackpot + static_cast<float>(FortuneWheelConfigManager::Main().GemsToJackpotPerSpin), JackpotTime).With(Ease::Linear).Play();
    Sequence turn;
    Tween wheel = Tween::Value(this, [this] { return _wheel->LocalRotation(); }, [this](float turnedTo) { TurnTo(turnedTo); }, target, TurnTime);
    // The prize is captured by copy: Stop runs 3.1 seconds later, when Spin has long returned.
    turn.Append(wheel.With(Ease::CubicOut)).AppendCall(Bind(this, [=, this] { Stop(prize); }));
    if (prize.reward.IsJackpot) turn.Append(jackpot(0, JackpotTime));
    // Unlocks only after a won jackpot has run down, so 6.1 seconds after the start instead of
    // 3.1.
    turn.AppendCall(Bind(this, [this] { closeButton->interactable = true, rewardInProcess = false; }));
    turn.Play();
}

// The pointer slips off each peg that passes it. They stand between the sectors: the last one decides.
void FortuneWheelWindow::TurnTo(float angle) {
    const float sector = 360.f / static_cast<float>(_rewardPaneles.size());
    // Pegs lie half a sector off its multiples: with eight sectors at 22.5, 67.5 and so on. From
    // 20 to 25 degrees the count goes from 0 to 1, so a peg has passed. The old rotation must be
    // read before the new one is set.
    const auto pegsBelow = [sector](float degrees) { return std::floor(degrees / sector + 0.5f); };
    const bool hasPassed = pegsBelow(angle) != pegsBelow(_wheel->LocalRotation());
    _wheel->SetLocalRotation(angle);
    // The wheel has already moved; only the tick is dropped when the last one is less than 0.03
    // seconds old.
    if (!hasPassed || Clock::Real() < _lastTick + ShortestTick) return;
    _lastTick = Clock::Real();
    _arrowAnimation->SetTrigger("Peg");
    SoundFXController::Play(SoundType::WheelTick);
}

void FortuneWheelWindow::Stop(const FortuneWheelPrize& prize) {
    SoundFXController::Play(SoundType::WheelStop);
    _arrowAnimation->SetBool("IsWorked", false);
    for (const BoosterGiftSettings& booster : prize.reward.Boosters) {
        _wonBooster->sprite = BoostersNode::GetSprite(booster.Type, "big");
        _mainBoosterEffect->SetActive(true);
    }
    // 0 means no effect, and 2 picks the element at index 1.
    if (const auto effect = static_cast<std::size_t>(prize.reward.ExtraResourceAnimation); effect > 0) _resourcesEffects.at(effect - 1)->SetActive(true);
    const Vec2 place = _rewardPaneles.at(static_cast<std::size_t>(prize.sector))->Reward->Object().Position();
    for (const ResourceRewardInfo& resource : prize.reward.Resources) MoneyFlights::FlyFrom(resource.Type, place);
}

// Lucky ones rate gladly.
void FortuneWheelWindow::OfferRating() {
    if (!AnalyticsNode::PlayerRatedGamePref() && AnalyticsNode::PlayerRateShowCounterPref() == 0) UIManager::Show<RateUsWindow>();
}
