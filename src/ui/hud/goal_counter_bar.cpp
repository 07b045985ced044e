/*
 * Shows the progress towards the main goal as a number and a bar, and pops up a badge for each
 * reward. A paid request queues its rewards, and a routine takes them out and shows them one by
 * one. A badge that counts flies to the goal icon; on landing it starts the count and returns to
 * the pool, and the bar fills a little later. The bar adds up the amounts that were sent off,
 * while the number is read from the goal's score. GameStartEvent clears all this before the new
 * goal is set up.
 */
#include "ui/hud/goal_counter_bar.h"

#include <array>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/services/object_pool.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/util/helper.h"
#include "profile/boosters_node.h"
#include "profile/progress_node.h"
#include "ui/hud/bent_way.h"
#include "ui/hud/goal_image.h"
#include "ui/hud/request_bonus_badge.h"

REGISTER(GoalCounterBar);

namespace {

constexpr const char* FlightId = "GoalFlight";
constexpr float CountTime = 0.3f;   // seconds
constexpr int BadgesAtFirst = 8;

int MainGoalScore() { return GoalsConfigManager::LevelMainGoal ? GoalsConfigManager::LevelMainGoal->Score() : 0; }

// Which goal each kind of reward counts for.
constexpr struct {
    RequestBonusType type;
    LevelGoalType goal;
} GoalOf[]{{RequestBonusType::Gold, LevelGoalType::GetGold},
           {RequestBonusType::Likes, LevelGoalType::GetLikes},
           {RequestBonusType::Stars, LevelGoalType::GetStars},
           {RequestBonusType::CheckedInColor, LevelGoalType::CheckInColor}};

}  // namespace

void GoalCounterBar::Wake() {
    EventsController::Subscribe<&GoalCounterBar::OnRequestRewarded>(this);
    EventsController::Subscribe<&GoalCounterBar::OnGameStart>(this);
    // Some bar has to be chosen before the first level has named its goal.
    barFiller = likeBar;
    barFiller->fillAmount = 0;
    goalCompleteMark->SetActive(false);
    requestBonusPool->AddToPoolAndReturn(BadgesAtFirst);
}

void GoalCounterBar::OnGameStart(const GameStartEvent&) {
    const auto& goal = GoalsConfigManager::LevelMainGoal;
    if (!goal) return;
    // Flights and bar fills share this id, so nothing from the last level can still move the new
    // bar.
    Tween::KillAll(FlightId);
    StopAllRoutines();
    // Has to happen before barFiller changes, since it restores the colour of the bar that was
    // shining.
    ShineAnimation(false);
    _animationQueue.clear();

    const LevelGoalType type = goal->Type();
    // Goals other than gold and stars use the like bar.
    barFiller = type == LevelGoalType::GetGold ? goldBar : type == LevelGoalType::GetStars ? starBar : likeBar;
    for (const Ref<Image>& bar : {goldBar, likeBar, starBar}) bar->Object().SetActive(bar.Id() == barFiller.Id());
    barFiller->fillAmount = _barFillAmount = 0;
    barFiller->color = CurrentBar().usual;
    goalIcon->SetType(type);
    goalCompleteMark->SetActive(false);
    // Must be set before ShowCount, which prints it: a target of 50 starts as 0/50.
    _targetGoalAmount = goal->TargetScore();
    ShowCount(0);
}

void GoalCounterBar::ShowCount(int value) {
    _prevValue = value;
    currentGoalText->SetText(std::to_string(value) + "/" + std::to_string(_targetGoalAmount));
}

Vec2 GoalCounterBar::PositionFromOrder(int order, bool shiftRight) {
    // Left is Right moved by 200, not its mirror image: on both sides the second badge sits to the
    // right of the first and the third to the left. An order outside 0 to 3 gets no place of its
    // own.
    constexpr std::array<Vec2, 4> Right{{{100, 50}, {175, 60}, {25, 60}, {100, 120}}}, Left{{{-100, 50}, {-25, 60}, {-175, 60}, {-100, 120}}};
    if (order < 0 || order >= static_cast<int>(Right.size())) return {};
    return (shiftRight ? Right : Left)[order];
}

void GoalCounterBar::OnRequestRewarded(const RequestRewarded& event) {
    if (!GoalsConfigManager::LevelMainGoal) return;
    const RequestBonus& bonus = event.bonus;
    const LevelGoalType mainGoal = GoalsConfigManager::LevelMainGoal->Type();

    // Counts only this request's rewards, so that the routine takes just as many from the queue.
    int queued = 0;
    const auto queue = [&](RequestBonusType type, bool flies) {
        AddAnimationToQueue({event.place, bonus, type, flies, event.isGuestOnRight});
        queued++;
    };
    for (const auto& [type, goal] : GoalOf) {
        // Gold is known from the start; the others are shown once a level has introduced them.
        const bool isKnown = type == RequestBonusType::Gold || ProgressNode::IsGoalOpen(goal);
        // Negative amounts are shown too. Only the kind that matches the main goal flies; the rest
        // vanish in place.
        if (isKnown && bonus.GetBonusByType(type) != 0) queue(type, mainGoal == goal);
    }
    // A plain check-in gets a badge only where check-ins are the goal, and a colour bonus takes
    // its place.
    if (bonus.roomColorBonus <= 0 && bonus.checkedIn > 0 && mainGoal == LevelGoalType::CheckIn) queue(RequestBonusType::CheckedIn, true);
    if (queued > 0) StartRoutine(StartBonusesAnimation(queued, -1));
}

Routine GoalCounterBar::StartBonusesAnimation(int bonuses, int sortOverride) {
    const auto end = _animationQueue.begin() + std::min<std::ptrdiff_t>(bonuses, static_cast<std::ptrdiff_t>(_animationQueue.size()));
    // They are copied out before the first wait, because another request may change the queue
    // while this routine sleeps.
    const std::vector<AnimationStruct> rewards(_animationQueue.begin(), end);
    _animationQueue.erase(_animationQueue.begin(), end);
    for (int i = 0; i < static_cast<int>(rewards.size()); i++) {
        ShowBadge(rewards[i], PositionFromOrder(i, rewards[i].shiftRight), sortOverride);
        co_await Seconds(0.2);
    }
}

void GoalCounterBar::ShowBadge(const AnimationStruct& reward, Vec2 offset, int sortOverride) {
    auto& badge = requestBonusPool->Take<RequestBonusBadge>();
    SceneObject& object = badge.Object();
    // If the starting point is gone, the badge starts from where it already is.
    if (reward.startPoint) object.SetPosition(reward.startPoint->Position());
    object.SetLocalPosition(object.LocalPosition() + offset);
    badge.Init(reward.requestBonus, reward.requestBonusType);
    if (sortOverride != -1) badge.SetSortingOrder(sortOverride);
    badge.ShowRainbow(reward.requestBonusType == RequestBonusType::CheckedInColor && BoostersNode::IsBoosterActive(BoosterType::Rainbow));
    // Set before the badge starts to appear, as it decides how the badge goes on.
    badge.FlyToHud = reward.flyToCounter;
    badge.StartAppear();
}

void GoalCounterBar::FlyToCounter(RequestBonusBadge& badge, int amount) {
    const Vec2 from = badge.Object().Position(), to = goalIcon->Object().Position();
    // The speed is even: a badge half the view's diagonal away takes half of
    // toCounterAnimationTime.
    const float time = toCounterAnimationTime * Distance(from, to) / View::Main().Area().Size().Length();
    // An amount of 5 towards 50 adds 0.1. It is added at take-off, so flights that overlap sum up;
    // a fine lowers it, but not below zero.
    _barFillAmount = std::max(_barFillAmount + static_cast<float>(amount) / static_cast<float>(std::max(_targetGoalAmount, 1)), 0.f);
    Sequence flight;
    flight.Append(Tween::Path(&badge.Object(), Helper::CreateCurve(from, to, 0.5f, RandomBend()), time).With(Ease::CubicOut));
    flight.AppendCall(Bind<&GoalCounterBar::EndFlight>(this, Ref(&badge)));
    // The badge lands after one flight time and the bar moves after two: with 0.5 s of flight, the
    // fill begins 0.5 s after landing.
    flight.InsertCall(2 * time, Bind<&GoalCounterBar::FillUp>(this));
    flight.Delay(0.1f).Id(FlightId).Play();
}

// To all that is on its way: a badge from far away must not take back what a later one from nearby has added.
void GoalCounterBar::FillUp() { Tween::Fill(barFiller, _barFillAmount, CountTime).Id(FlightId).Play(); }

void GoalCounterBar::EndFlight(Ref<RequestBonusBadge> badge) {
    // A count still running is replaced by one that goes on from the number on display, so two
    // landings don't fight over the text.
    _countUp.Stop();
    _countUp = StartRoutine(CountUp());
    if (const auto& goal = GoalsConfigManager::LevelMainGoal) ShowComplete(goal->IsGoalComplete());
    ReturnToPool(badge);
}

// A fine can take it back.
void GoalCounterBar::ShowComplete(bool isComplete) {
    // Without this check, each landing after the goal is reached would play the sound and restart
    // the shine.
    if (goalCompleteMark->IsActiveSelf() == isComplete) return;
    if (isComplete) SoundFXController::Play(SoundType::GoalComplete);
    goalCompleteMark->SetActive(isComplete);
    ShineAnimation(isComplete);
}

void GoalCounterBar::ReturnToPool(RequestBonusBadge* badge) {
    if (badge) badge->GetComponent<ObjectPool::IPooled>()->ReturnToPool();
}

int GoalCounterBar::CountedValue(int from, int to, float share) {
    // The share is held at 1, so a long last frame ends exactly on the target. From 10 to 16, a
    // third of the way shows 12.
    return static_cast<int>(std::nearbyint(Lerp(static_cast<float>(from), static_cast<float>(to), std::clamp(share, 0.0f, 1.0f))));
}

Routine GoalCounterBar::CountUp() {
    const int from = _prevValue;
    for (float elapsed = 0; elapsed < CountTime;) {
        co_await NextFrame();
        elapsed += Clock::Delta();
        // The score is read anew in each frame, so points that arrive during the count are
        // included.
        ShowCount(CountedValue(from, MainGoalScore(), elapsed / CountTime));
    }
}

void GoalCounterBar::Disappear(RequestBonusBadge& badge) { StartRoutine(DisappearLater(&badge)); }

Routine GoalCounterBar::DisappearLater(Ref<RequestBonusBadge> badge) {
    // The badge stays in view for this long before it goes back to the pool.
    co_await Seconds(bonusDisappearTime);
    ReturnToPool(badge);
}

GoalCounterBar::BarLook GoalCounterBar::CurrentBar() const {
    if (barFiller.Id() == goldBar.Id()) return {goldBarColorDefault, goldBarColorShine};
    if (barFiller.Id() == starBar.Id()) return {starBarColorDefault, starBarColorShine};
    return {likeBarColorDefault, likeBarColorShine};
}

void GoalCounterBar::ShineAnimation(bool on) {
    // A killed loop can leave the bar between two colours, so the usual one is put back before
    // anything else.
    _shineSeq.Kill();
    const auto [usual, shine] = CurrentBar();
    barFiller->color = usual;
    if (!on) return;
    Sequence loop;
    // One round takes 2 s: 0.75 up, 0.75 back, 0.5 at rest.
    loop.Append(Tween::Tint(barFiller, shine, 0.75f)).Append(Tween::Tint(barFiller, usual, 0.75f)).AppendInterval(0.5f);
    _shineSeq = loop.Endless().Play();
}

Sequence GoalCounterBar::GetFade() {
    Sequence fade;
    fade.Append(Tween::Fade(barFiller, 0, 0.5f)).Join(Tween::Fade(counterBackground, 0, 0.5f));
    // The mark joins the fade only if it has an image of its own.
    if (Image* mark = goalCompleteMark->GetComponent<Image>()) fade.Join(Tween::Fade(mark, 0, 0.5f));
    return fade;
}
