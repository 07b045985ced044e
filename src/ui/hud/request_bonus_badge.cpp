/*
 * Shows one part of a request's bonus as an icon, with a number where needed, and passes it on to
 * the goal bar. Init comes first: it sets the type and value that the later steps read, and leaves
 * the badge at scale zero. StartAppear queues the first clip, and the methods open to the clips
 * queue further ones or, in StartMoving, hand the badge to the bar. Window events switch its own
 * sorting off and on.
 */
#include "ui/hud/request_bonus_badge.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/config/resource_config.h"
#include "framework/levels/goals_config.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "shared/request_bonus.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/hud/goal_counter_bar.h"

REGISTER(RequestBonusBadge);

void RequestBonusBadge::Wake() {
    EventsController::Subscribe<&RequestBonusBadge::OnWindowAppear>(this);
    EventsController::Subscribe<&RequestBonusBadge::OnWindowHide>(this);
}

void RequestBonusBadge::OnWindowAppear(const WindowAppearEvent&) { canvas->overrideSorting = false; }
void RequestBonusBadge::OnWindowHide(const WindowHideEvent&) {
    // Closing one of several windows isn't enough; the badge gets its own sorting back after the
    // last.
    if (UIManager::HowManyActiveWindows() == 0) canvas->overrideSorting = true;
}

namespace {

// The goal whose icon a reward wears.
LevelGoalType IconOf(RequestBonusType type) {
    switch (type) {
        case RequestBonusType::Likes:          return LevelGoalType::GetLikes;
        case RequestBonusType::Stars:          return LevelGoalType::GetStars;
        case RequestBonusType::CheckedIn:      return LevelGoalType::CheckIn;
        case RequestBonusType::CheckedInColor: return LevelGoalType::CheckInColor;
        default:                               break;
    }
    // Gold and types not named above wear the icon of the current main coin, or the gold goal's if
    // there is none.
    const ResourceConfig::Resource* coin = ResourceConfigManager::CurrentMainCoin();
    return coin ? coin->LinkedGoalToResource : LevelGoalType::GetGold;
}

}  // namespace

void RequestBonusBadge::Init(const RequestBonus& bonuses, RequestBonusType type) {
    const GameUIController* screen = GameUIController::Instance();
    // May stay null when there is no game screen; StartMoving then does nothing.
    barScript = screen ? screen->goalCounterBar : nullptr;
    _myType = type;
    _bonusValue = bonuses.GetBonusByType(type);
    SetSortingOrder(_initSortOrder);
    const bool isStar = type == RequestBonusType::Stars;
    _starImage->Object().SetActive(isStar);
    _bonusImage->Object().SetActive(!isStar);
    // Stars have an image of their own and need no sprite from the config.
    if (!isStar) _bonusImage->sprite = GoalsConfigManager::GetSprite(IconOf(type), "def");
    // Unseen until StartAppear.
    Object().SetLocalScale({0, 0});
    // Reads _myType and _bonusValue, so it must come after both are set.
    ShowNumber();
}

// A single like or star needs no number; gold always has one.
void RequestBonusBadge::ShowNumber() {
    const bool isShown = _myType == RequestBonusType::Gold || _bonusValue > 1;
    bonusText->Object().SetActive(isShown);
    if (!isShown) return;
    // The minus comes with the number itself: 3 reads "+3" in the green outline, -5 reads "-5" in
    // the red one. Gold of 0 reads "0", in red.
    bonusText->SetText((_bonusValue > 0 ? "+" : "") + std::to_string(_bonusValue));
    bonusText->edge = _bonusValue > 0 ? _greenOutline : _redOutline;
}

void RequestBonusBadge::SetSortingOrder(int order) { canvas->sortingOrder = order; }
void RequestBonusBadge::ShowRainbow(bool state) { rainbowEffect->SetActive(state); }

void RequestBonusBadge::StartAppear() {
    if (_myType == RequestBonusType::Stars) {
        // Init left the scale at zero; for stars it is set here and not left to the clip.
        Object().SetLocalScale({1, 1});
        _animator->Queue("StarSplash");
    } else {
        _animator->Queue(_myType == RequestBonusType::Likes ? "LikeAppr" : "LikeLight");
    }
    SoundFXController::Play(SoundType::PositiveTap);
}

void RequestBonusBadge::StartHighlight() { _animator->Queue("LikeLight"); }
void RequestBonusBadge::StarRotate() { _animator->Queue("StarFly"); }
void RequestBonusBadge::StartPrepare() { _animator->Queue("LikeHandOn"); }

void RequestBonusBadge::StartMoving() {
    if (!barScript) return;
    // The value goes along only when it counts for the main goal; otherwise the bar just makes the
    // badge disappear.
    if (FlyToHud) barScript->FlyToCounter(*this, _bonusValue);
    else barScript->Disappear(*this);
}
