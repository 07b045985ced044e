/*
 * Counts up what a won level earned and offers to double it for a video. SetCollectedInfo must
 * deliver the figures before the window has finished opening; Show then lays everything out at
 * zero, and the window's own showed event starts CountUp. That routine and its shortcut
 * SkipCounting both end in FinishCounting, which puts up the exact total and lets the window be
 * closed. Once it disappears, the coins fly off and the menu's music starts.
 */
#include "meta/results/level_success_window.h"

#include <algorithm>
#include <optional>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/config/global_config.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/layout/screen_shape.h"
#include "framework/levels/goals_config.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/level_start_ui_controller.h"
#include "profile/balance_node.h"
#include "services/ad_state.h"
#include "services/max_controller.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/hud/goal_image.h"
#include "ui/hud/gold_pool.h"
#include "ui/money_flights.h"

REGISTER(VictoryWindowGoalElement);
REGISTER(LevelSuccessWindow::Look);
REGISTER(LevelSuccessWindow::Figure);
REGISTER(LevelSuccessWindow);

namespace {

// Shared by the tweens of the total, so that SkipCounting can stop whichever is running.
constexpr const char* CountId = "SmoothCount";

// Where things lie with the keys beside the gold, and without.
struct KeysLayout {
    float leftBranch, rightBranch, goldPart;
};
// Without keys the branches move closer together, spanning 479 instead of 599, and the gold shifts
// to 126.
constexpr KeysLayout WithKeys{-295, 304, 0}, WithoutKeys{-235, 244, 126};

void MoveToX(const Ref<SceneObject>& object, float x) {
    RectTransform& rect = *object->Rect();
    rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
}

// Falls back to gold when no main coin is configured.
ResourceType MainCoin() {
    const ResourceConfig::Resource* coin = ResourceConfigManager::CurrentMainCoin();
    return coin ? coin->Key : ResourceType::Gold;
}

// What a single unit of the goal pays. GetGold falls to the default of 0, because that gold is the
// base of the count and would otherwise be added twice.
int GoldForEach(LevelGoalType type) {
    using enum LevelGoalType;
    switch (type) {
        case GetLikes: return GameSessionMediator::GetLikeGoldMultiply();
        case GetStars: return GameSessionMediator::GetStarGoldMultiply();
        case CheckInColor: return GameSessionMediator::GetColorRoomMultiply();
        case NoMiss: case NoTrash: case NoLose: return GameSessionMediator::GetAdditionalCoinsPerGoal();
        default: return 0;
    }
}

}  // namespace

LevelGoalType VictoryWindowGoalElement::GetGoalType() const { return goalImage->Type(); }
// A setter despite its name. It switches the goal's image, not the whole tile.
void VictoryWindowGoalElement::IsUnlocked(bool state) { goalImage->Object().SetActive(state); }

void VictoryWindowGoalElement::SetAmount(int value, bool instantly) {
    // Undoes the hiding in Reset, which matters for tiles without an amount text.
    IsUnlocked(true);
    if (amountText) amountText->SetText(std::to_string(value));
    if (amountSetEffect) amountSetEffect->SetActive(!instantly);
}

// Zero leaves the label empty instead of showing "+0".
void VictoryWindowGoalElement::SetGold(int gold) { goldText->SetText(gold > 0 ? "+" + std::to_string(gold) : ""); }

void VictoryWindowGoalElement::Reset() {
    goldText->SetText("");
    goalImage->NewSpriteSet(GoalsConfigManager::GetSprite(GetGoalType(), "def"));  // now: the next level may pay another coin
    // A tile with a number keeps its image and only loses the number. One without has nothing but
    // the image to tell that the goal was met, so the image hides until SetAmount.
    if (amountText) amountText->SetText("");
    else IsUnlocked(false);
    if (amountSetEffect) amountSetEffect->SetActive(false);
}

void LevelSuccessWindow::SetCollectedInfo(int gold, int likes, int stars, int keys, int colorCoincidence, int total) {
    _goldCollected = gold;
    _likesCollected = likes;
    _starsCollected = stars;
    _keysCollected = keys;
    _colorCoincidence = colorCoincidence;
    _totalEarned = total;
}

void LevelSuccessWindow::Show(bool isHardLevel, int levelNumber, bool canDoubleReward, bool canShowIfPayer, int hardStars, bool giveKeys) {
    // These three come first, because the pile's picture, the title and the keys' layout below
    // depend on them.
    _coin = MainCoin();
    _isHard = isHardLevel;
    _isGiveKeys = giveKeys;
    continueButton->Add(Bind<&LevelSuccessWindow::OnContinueButtonClicked>(this));
    doubleRewardButton->Add(Bind<&LevelSuccessWindow::OnAdButtonPressed>(this));
    // Subscribed before the window is shown at the end of this method, since the showed event is
    // what starts the counting.
    SubscribeWhileEnabled<&LevelSuccessWindow::OnShowed>(this);
    SubscribeWhileEnabled<&LevelSuccessWindow::OnDisappeared>(this);
    SubscribeWhileEnabled<&LevelSuccessWindow::OnBackgroundTap>(this);

    PlaceFigures();
    PlaceGoals();
    ShowTotal(0);
    ShowTitle(levelNumber);
    ShowKeys();
    LevelStartUIController::ShowHardnessStars(starHardnessBlock, hardnessCompletionsMarks, hardStars);
    // A coin without an entry leaves the pile's present picture in place.
    if (const auto picture = pilePictures.find(_coin); picture != pilePictures.end()) coinPile->GetComponent<Image>()->sprite = picture->second;
    hardLevelModifier->SetActive(false);
    continueText->SetKey("WinWindowTab/NextBtn");
    // The level number counts from 0, hence the + 1: with a DoubleRewardLevel of 5 the button
    // first appears for levelNumber 4. Hard levels never offer it.
    doubleRewardButton->Object().SetActive(canDoubleReward && canShowIfPayer && !isHardLevel && levelNumber + 1 >= GlobalConfigManager::Main().DoubleRewardLevel);
    // Visible but dead until FinishCounting, so that a video can't start in the middle of the
    // count.
    doubleRewardButton->interactable = false;
    GetComponent<WindowStateController>()->Show();
}

// The counting sound is a loop owned by this window, and would go on if the window were disabled
// before a tween completed.
void LevelSuccessWindow::Disabled() { SoundFXController::StopLoop(this); }

void LevelSuccessWindow::ShowTitle(int levelNumber) {
    const Look& look = _isHard ? hardLook : defaultLook;
    panel->sprite = look.panel;
    titleRibbon->sprite = look.ribbon;
    title->edge = look.titleEdge;
    title->SetText(Localization::Format("WinWindowTab/LevelPass", levelNumber + 1));
}

void LevelSuccessWindow::ShowKeys() {
    const KeysLayout& layout = _isGiveKeys ? WithKeys : WithoutKeys;
    keysPart->SetActive(_isGiveKeys);
    // Stays blank until CountUp or SkipCounting fills it in.
    totalKeysText->SetText("");
    MoveToX(leftBranch, layout.leftBranch);
    MoveToX(rightBranch, layout.rightBranch);
    MoveToX(goldPart, layout.goldPart);
}

void LevelSuccessWindow::PlaceFigures() {
    // Index 0 of a figure's arrays is for narrow screens, index 1 for the others.
    const std::size_t shape = IsNarrowScreen() ? 0 : 1;
    for (const Figure& cheering : figures) {
        cheering.figure->Rect()->SetAnchoredPosition(cheering.position[shape]);
        cheering.figure->SetLocalScale({cheering.scale[shape], cheering.scale[shape]});
    }
}

// Those that will be shown, in one row around the middle.
void LevelSuccessWindow::PlaceGoals() {
    constexpr float Gap = 12;
    // The first tile's width stands for all of them, so the list must not be empty and the tiles
    // should be equally wide.
    const float distance = goals[0]->Object().Rect()->Width() + Gap;
    const auto shown = std::ranges::count_if(goals, [this](const auto& goal) { return IsGoalActive(goal->GetGoalType()); });
    // Centres the row. At a distance of 100, three tiles start at -100 and lie at -100, 0 and 100;
    // two lie at -50 and 50.
    float x = -distance * static_cast<float>(shown - 1) / 2;
    for (const Ref<VictoryWindowGoalElement>& goal : goals) {
        goal->Reset();
        // Active goals are hidden too, although they get their place now. ShowGoal reveals them
        // one by one during the count.
        goal->Object().SetActive(false);
        if (!IsGoalActive(goal->GetGoalType())) continue;
        MoveToX(&goal->Object(), x);
        x += distance;
    }
}

// From then on a tap beside the window closes it.
void LevelSuccessWindow::SetShowed(bool showed) { GetComponent<WindowStateController>()->CanHideByBackgroundTap = _showed = showed; }

void LevelSuccessWindow::OnShowed(const WindowShowedEvent& event) {
    // The event also comes for other windows, so the sender is compared. The handle is kept for
    // SkipCounting and for the continue button.
    if (event.windowState == GetComponent<WindowStateController>()) _countUp = StartRoutine(CountUp());
}

// A tap before the end of the count only hurries the opening animation. It doesn't stop the
// counting, which the continue button does.
void LevelSuccessWindow::OnBackgroundTap(const UIHideByBackground& event) {
    if (event.windowState == GetComponent<WindowStateController>() && !_showed) GetComponent<Animator>()->SkipToEnd();
}

// The first press during the count skips to the result, and the next one closes the window. Before
// the count has begun a press does nothing.
void LevelSuccessWindow::OnContinueButtonClicked() {
    if (_showed) GetComponent<WindowStateController>()->Hide();
    else if (_countUp.IsRunning()) SkipCounting();
}

// Counting.

bool LevelSuccessWindow::IsGoalActive(LevelGoalType type) const {
    using enum LevelGoalType;
    // The first group shows up as soon as the player has unlocked the goal type. The second
    // depends on whether the goal was active in the level just played.
    switch (type) {
        case GetGold: case GetLikes: case GetStars: case Served: case CheckInColor: return GoalsConfigManager::IsTypeUnlocked(type);
        case NoMiss: case NoTrash: case NoLose: return LevelRun::WasGoalActiveOnLevel(type);
        default: return false;
    }
}

int LevelSuccessWindow::CountOf(LevelGoalType type) const {
    using enum LevelGoalType;
    // Goals that are only kept or not count as one, so GoldOf yields their price once.
    switch (type) {
        case GetGold: return _goldCollected;
        case GetLikes: return _likesCollected;
        case GetStars: return _starsCollected;
        case CheckInColor: return _colorCoincidence;
        default: return 1;
    }
}

// What it adds to the guests' own.
int LevelSuccessWindow::GoldOf(LevelGoalType type) const { return CountOf(type) * GoldForEach(type); }

Routine LevelSuccessWindow::CountUp() {
    // The guests' gold comes first, and its tile with it: it must not be counted twice.
    const auto gold = std::ranges::find(goals, LevelGoalType::GetGold, &VictoryWindowGoalElement::GetGoalType);
    if (gold != goals.end()) ShowGoal(**gold);
    // The running sum that each later step starts from. It is kept apart from _shownTotal, which
    // follows the tween.
    int total = _goldCollected;
    PlayPile("Active");
    SmoothValueChange(0, total, 1.5f);
    if (_isGiveKeys) {
        // Each pause in this routine outlasts the tween before it, here 1.9 seconds against 1.5,
        // so that two tweens don't write the total at once.
        co_await Seconds(1.9);
        totalKeysText->SetText(std::to_string(_keysCollected));
        co_await Seconds(0.5);
    } else {
        co_await Seconds(1.6);
    }

    for (const Ref<VictoryWindowGoalElement>& goal : goals) {
        const LevelGoalType type = goal->GetGoalType();
        if (type == LevelGoalType::GetGold || !IsGoalActive(type)) continue;
        ShowGoal(*goal);
        const int bonus = GoldOf(type);
        // One coin flies for every 5 gold, and at least one: a bonus of 4 sends 1 coin, 23 sends
        // 4. FlyCoins caps the number.
        FlyCoins(goal->Object(), bonus < 5 ? 1 : bonus / 5, 1);
        SmoothValueChange(total, total + bonus, 1);
        total += bonus;
        co_await Seconds(1.1);
    }

    if (_isHard) {
        ShowHardBonus();
        FlyCoins(*coinSource, _totalEarned < 1 ? 1 : _totalEarned / 10, 1.5f);
        // Runs to the total that was handed in, not to a sum worked out here, so the display ends
        // on the amount earned.
        SmoothValueChange(total, _totalEarned, 1.5f);
        co_await Seconds(1.6);
    }
    FinishCounting();
}

void LevelSuccessWindow::SkipCounting() {
    // The tween and the routine must both be stopped before the results are put up. Otherwise
    // either could go on and write an older amount over the final total.
    Tween::KillAll(CountId);
    _countUp.Stop();
    // The tween was broken off, so the sound is stopped here and not left to its completion
    // handler.
    SoundFXController::StopLoop(this);
    goldPool->ResetCoins();
    // Fills in every active tile, including those already revealed. ShowGoal only sets values, so
    // repeating it changes nothing.
    for (const Ref<VictoryWindowGoalElement>& goal : goals)
        if (IsGoalActive(goal->GetGoalType())) ShowGoal(*goal);
    if (_isGiveKeys) totalKeysText->SetText(std::to_string(_keysCollected));
    if (_isHard) ShowHardBonus();
    FinishCounting();
}

void LevelSuccessWindow::FinishCounting() {
    ShowTotal(_totalEarned);  // the level may have been the last with its prices
    PlayPile("Idle");
    continueText->SetKey("WinWindowTab/Next");
    doubleRewardButton->interactable = MaxController::Instance().IsRewardedVideoAvailable();
    // Comes last: from here on the continue button closes the window instead of skipping.
    SetShowed(true);
}

void LevelSuccessWindow::ShowGoal(VictoryWindowGoalElement& goal) {
    goal.Object().SetActive(true);
    // Shown instantly, which keeps the tile's amount effect off.
    goal.SetAmount(CountOf(goal.GetGoalType()), true);
    goal.SetGold(GoldOf(goal.GetGoalType()));
}

// What the others don't make up.
void LevelSuccessWindow::ShowHardBonus() {
    // Adds up the guests' gold and the goals' bonuses; the rest of the total is the hard level's
    // share. With 300 earned, 100 from guests and 50 from goals, the label says +150.
    int gold = _goldCollected;
    for (const Ref<VictoryWindowGoalElement>& goal : goals)
        if (const LevelGoalType type = goal->GetGoalType(); type != LevelGoalType::GetGold && IsGoalActive(type)) gold += GoldOf(type);
    hardLevelModifier->SetActive(true);
    hardGoldText->SetText("+" + std::to_string(_totalEarned - gold));
}

void LevelSuccessWindow::SmoothValueChange(int current, int newValue, float duration) {
    SoundFXController::StartLoop(SoundType::ReceptionPayment, this);
    // The tween reads its starting value from _shownTotal, so that has to be set before the tween
    // is made.
    ShowTotal(current);
    Tween::Value(this, [this] { return _shownTotal; }, [this](int gold) { ShowTotal(gold); }, newValue, duration)
        .With(Ease::Linear).Id(CountId).OnComplete(Bind(this, [this] { SoundFXController::StopLoop(this); })).Play();
}

// Keeps the number and its label together. Writing the text alone would make the next tween start
// from an old value.
void LevelSuccessWindow::ShowTotal(int gold) {
    _shownTotal = gold;
    totalCoinsText->SetText(std::to_string(gold));
}

void LevelSuccessWindow::FlyCoins(const SceneObject& from, int count, float time) {
    constexpr int Most = 60;  // the later hotels pay thousands: so many would fly as one band
    goldPool->AnimateBonus(from.Position(), coinPile->Object().Position(), std::min(count, Most), time, GoldPool::TrajectoryType::Alternation, _coin);
}

void LevelSuccessWindow::PlayPile(const char* clip) { coinPile->Play(clip); }

// The video.

void LevelSuccessWindow::OnAdButtonPressed() {
    MaxController& videos = MaxController::Instance();
    if (!videos.IsRewardedVideoAvailable()) return;
    // Blocks a second request while the first video is pending. OnVideoFinished enables the button
    // again.
    doubleRewardButton->interactable = false;
    // Paid even if the player has left before the answer comes.
    const auto pay = [window = Ref(this), gold = _totalEarned, coin = _coin](AdState state) {
        // Amount and coin were copied when the button was pressed, so the payment doesn't need the
        // window. A total of 120 pays another 120 on top of what the level gave.
        if (state == AdState::RewardReceived) BalanceNode::AddResource(gold, coin);
        if (window) window->OnVideoFinished(state);
    };
    videos.TryShowRewardedVideo("WinWindowsMultiply", Bind(nullptr, pay));
}

// Runs for every outcome. After a video without reward the button can be used again; after a
// reward it disappears, so the total is doubled only once.
void LevelSuccessWindow::OnVideoFinished(AdState state) {
    SetShowed(true);
    doubleRewardButton->interactable = true;
    if (state != AdState::RewardReceived) return;
    doubleRewardButton->Object().SetActive(false);
    StartRoutine(CountDoubled());
}

Routine LevelSuccessWindow::CountDoubled() {
    PlayPile("Active");
    // Display only: the gold was added before this routine started. A total of 120 runs up to 240.
    SmoothValueChange(_totalEarned, 2 * _totalEarned, 1.5f);
    co_await Seconds(1.5);
    PlayPile("Idle");
}

// Back to the menu.

void LevelSuccessWindow::OnDisappeared(const WindowsDissapearedEvent& event) {
    if (event.windowState != GetComponent<WindowStateController>()) return;
    // The pile's position is the starting point of the flight, so it is read before the pile is
    // hidden.
    MoneyFlights::FlyFrom(MainCoin(), coinPile->Object().Position());
    coinPile->Object().SetActive(false);
    for (const Figure& cheering : figures) cheering.figure->SetActive(false);
    EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::SaveInvitation});
    if (GameUIController* screen = GameUIController::Instance()) screen->EndLevelAnimation();
    // Everything is silenced before the music starts. The other way round, the new music would be
    // stopped as well.
    if (SoundController* sound = SoundController::Instance()) sound->StopAll();
    SoundController::StartMusic();
}
