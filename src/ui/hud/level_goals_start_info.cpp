/*
 * Presents the goals of a level in a list whose icons then fly to the goal bar. The game start
 * event fills the rows, measures where their icons will be and puts the list back at its start.
 * ShowGoalsOfLevel then plays the intro, which relies on those measured positions. Its end, or a
 * tap, leads to Leave, which fades the list and calls back.
 */
#include "ui/hud/level_goals_start_info.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/session/game_session_mediator.h"
#include "framework/util/helper.h"
#include "ui/hud/bent_way.h"
#include "ui/hud/goal_image.h"

REGISTER(FlyToTarget);
REGISTER(TabObjective);
REGISTER(LevelGoalsStartInfo);

namespace {
constexpr float LeaveTime = 0.5f;  // seconds
}

void FlyToTarget::Wake() { _iconStartPos = Object().LocalPosition(); }

Sequence FlyToTarget::Fly(float flyTime, Vec2 from) {
    // The target's position is read here, not during the flight. Without a target the way ends
    // where it begins.
    const auto way = Helper::CreateCurve(from, _target ? _target->Position() : from, 0.5f, RandomBend());
    Sequence flight;
    flight.Append(Tween::Path(&Object(), way, flyTime).With(Ease::Linear)).AppendCall(Bind<&SceneObject::SetActive>(&Object(), false));
    return flight;
}

void FlyToTarget::ResetAnimation() {
    Object().SetLocalPosition(_iconStartPos);
    Object().SetActive(true);
}

void TabObjective::SetDescription(LevelGoalType type) {
    const std::string term = "ObjectivesTab/" + EnumName(type);
    const int target = GoalsConfigManager::LevelMainGoal ? GoalsConfigManager::LevelMainGoal->TargetScore() : 0;
    // These three are told in words alone; the other types get the main goal's target score put
    // into their text.
    const bool hasNumber = type != LevelGoalType::NoMiss && type != LevelGoalType::NoTrash && type != LevelGoalType::NoLose;
    _desc->SetText(hasNumber ? Localization::Format(term, target) : Localization::Get(term));
}

void TabObjective::SetInitPosition() { initPosition = _fly->Object().Position(); }

void LevelGoalsStartInfo::Enabled() { SubscribeWhileEnabled<&LevelGoalsStartInfo::OnGameStart>(this); }

void LevelGoalsStartInfo::OnGameStart(const GameStartEvent&) {
    if (!GoalsConfigManager::LevelMainGoal) return;
    ShowFader(false);
    uiFader->color.a = 0;
    // The icons in the bar stay unseen until Leave shows them.
    ShowObjectives(0);
    ShowGoals();

    // The icons fly from where the list will be.
    _tab->SetAnchoredPosition(_tabFinalPos);
    // The rows must be laid out at the final position before their icons are measured.
    LayoutController::Rebuild(*_rows);
    for (const Ref<TabObjective>& row : _tabObjectives) {
        // An earlier flight left the icon at its target and hidden, so it goes back before its
        // position is stored.
        row->_fly->ResetAnimation();
        row->SetInitPosition();
    }
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    _isHard = level && level->HardLevel;
    // Measured, the list returns to where it slides in from.
    _tab->SetAnchoredPosition(_tabStartPos);
    _tabBackground->sprite = _isHard ? _tabHardLevelBG : _tabNormalLevelBG;
    _normalHeader->SetActive(!_isHard);
    _hardHeader->SetActive(_isHard);
    _girl->SetAnchoredPosition(_isHard ? _girlHardStartPos : _girlNormalStartPos);
    _tabGrup->alpha = 1;
}

void LevelGoalsStartInfo::ShowGoals() {
    const LevelGoalType mainGoal = GoalsConfigManager::LevelMainGoal->Type();
    _tabObjectives[0]->_icon->SetType(mainGoal);
    _tabObjectives[0]->SetDescription(mainGoal);
    // The order matters: entry i belongs to side objective i and to row i + 1, as row 0 is the
    // main goal. So three side objectives and four rows are needed.
    const LevelGoalBase* const others[]{GoalsConfigManager::NoExpired.get(), GoalsConfigManager::ItemsDropGoal.get(), GoalsConfigManager::specialRequestsFailGoal.get()};
    for (std::size_t i = 0; i < std::size(others); i++) {
        const bool isAsked = others[i] && others[i]->IsActiveOnLevel();
        _sideObjectives[i]->Object().SetActive(isAsked);
        _tabObjectives[i + 1]->Object().SetActive(isAsked);
        if (isAsked) _tabObjectives[i + 1]->SetDescription(others[i]->Type());
    }
}

void LevelGoalsStartInfo::ShowObjectives(float alpha) {
    _mainObjective->GetImage()->color = {1, 1, 1, alpha};
    for (const Ref<GoalImage>& goal : _sideObjectives) goal->GetImage()->color = {1, 1, 1, alpha};
}

void LevelGoalsStartInfo::ShowGoalsOfLevel(Action<> onDone) {
    // Kept until Leave hands it to the closing sequence.
    _onDone = std::move(onDone);
    _intro = StartObjectives();
    _intro.AppendCall(Bind<&LevelGoalsStartInfo::Leave>(this)).InGameTime().Play();
}

void LevelGoalsStartInfo::Stop() {
    _intro.Kill();
    _leave.Kill();
}

// A tap sends the list away.
void LevelGoalsStartInfo::Update() {
    if (!_intro.IsRunning() || !Input::PressBegan()) return;
    // Killed first, or the intro would call Leave a second time at its end.
    _intro.Kill();
    Leave();
}

Sequence LevelGoalsStartInfo::StartObjectives() {
    // Leave shrinks the list to nothing, so its size is restored here.
    _tabGrup->Object().SetLocalScale({1, 1});
    // Side goals may have been switched on or off, which moves the icons; Fly needs their new
    // positions.
    if (SceneObject* row = _sideObjectives[0]->Object().Parent(); row && row->Rect()) LayoutController::Rebuild(*row->Rect());

    Sequence flights;
    for (std::size_t i = 0; i < _tabObjectives.size(); i++) {
        const GoalImage& target = i == 0 ? *_mainObjective : *_sideObjectives[i - 1];
        _tabObjectives[i]->_fly->SetTarget(&target.Object());
        // Joined, so the icons fly together.
        flights.Join(_tabObjectives[i]->_fly->Fly(_objMove, _tabObjectives[i]->initPosition));
    }

    Sequence intro;
    intro.AppendCall(Bind<&LevelGoalsStartInfo::ShowFader>(this, true));
    intro.Append(Tween::MoveAnchored(_tab, _tabFinalPos, _tabAppear)).Join(Tween::Fade(uiFader, 1, 0.3f));
    intro.Append(Tween::MoveAnchored(_girl, _isHard ? _girlHardFinalPos : _girlNormalFinalPos, _girAppear));
    // With the default times the list takes 1.5 seconds, the girl 0.6, this pause 1.3 and the
    // flight 0.8: 4.2 in all.
    intro.AppendInterval(_objMoveWait + _girAppear);
    intro.Append(flights);
    return intro;
}

// The level begins once the list has faded.
void LevelGoalsStartInfo::Leave() {
    // Also covers a tap that cuts the flight short: the bar shows its icons at once.
    ShowObjectives(1);
    ShowFader(false);
    _leave = Sequence();
    _leave.Append(Tween::Fade(_tabGrup, 0, LeaveTime)).AppendCall(Bind<&SceneObject::SetLocalScale>(&_tabGrup->Object(), Vec2{}));
    // The exchange empties _onDone, so another Leave can't call it again.
    _leave.AppendCall(std::exchange(_onDone, {})).InGameTime().Play();
}

void LevelGoalsStartInfo::ShowFader(bool state) { uiFader->Object().SetActive(state); }
