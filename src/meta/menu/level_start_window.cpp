/*
 * Fills the window that stands before a level and carries the chosen boosters into that level or
 * back. Start reads the hotel, level and event data once and then shows the parts in an order
 * where later steps look at what earlier ones made visible. Boosters chosen here are held as
 * active in BoostersNode. StartLevel spends them, while hiding the window, pausing or quitting
 * deactivates them; _closedByLevelStart tells the two endings apart.
 */
#include "meta/menu/level_start_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/level_events.h"
#include "events/records/window_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/passives_config.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/boosters/booster_button.h"
#include "meta/menu/helper_select_buttons.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/goal_image.h"

REGISTER(LevelStartWindow::HardEasyLevelSettings);
REGISTER(LevelStartWindow);

void LevelStartWindow::Start() {
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    EventsController::Fire(SessionLevelWanted{});
    // An event brings its own set of boosters, otherwise the hotel's is used. With neither the set
    // is empty, and ShowBoosters hides the heading too.
    usableBoosters = GameSessionMediator::IsInEvent() ? EventBoosters() : hotel ? hotel->PreboostersSet : std::vector<BoosterType>{};
    if (hotel) _rewardBoosterType = hotel->RewardBooster, _rewardUnlockLevel = hotel->RewardBoosterUnlockLevel;

    ShowHelpers();
    if (level) ShowGoals(*level);
    ShowDifficulty(level && level->HardLevel);
    ShowTitle();
    // Must come before ShowBoosters, which reads from this button's active state whether to leave
    // its type out of the row.
    ShowRewardBooster();
    ShowBoosters();
    // Comes after the helpers and the reward booster, because it explains only what they have left
    // visible.
    ExplainNews();
    LevelStartUIController::ShowHardnessStars(starHardnessBlock, hardnessCompletionsMarks, ProgressNode::GetCurrentAmountOfStarsOnLocation());
    EventsController::Subscribe<&LevelStartWindow::OnHidden>(this);
    EventsController::Subscribe<&LevelStartWindow::OnAdWatched>(this);
}

std::vector<BoosterType> LevelStartWindow::EventBoosters() {
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(GameEventsNode::Data().lastActiveEventName);
    // An event that has no config gives an empty set.
    return event ? event->PreboostersSet : std::vector<BoosterType>{};
}

void LevelStartWindow::ShowHelpers() {
    const bool isEvent = GameSessionMediator::IsInEvent();
    const std::vector<PetSaveToken>& pets = PetsNode::Data().PetsData;
    const bool hasPet = !isEvent && std::ranges::any_of(pets, &PetSaveToken::isUnlocked);
    petButton->Object().SetActive(hasPet);
    // Called even when the button was just hidden. It has to happen before ExplainNews, which
    // builds a tutorial name from the selected pet.
    if (!isEvent) petButton->CheckForNonePet();

    const auto* clock = BehaviorsManager::GetBehavior<ClockBehavior>();
    const auto& passives = PassivesConfigManager::Main().Passives;
    // Asks whether any passive is open by level, not whether one is owned: with none unlocked,
    // PassiveSelectButton shows its buy button instead.
    const bool hasPassive = !isEvent && clock && clock->IsShowPassives() &&
                            std::ranges::any_of(passives, [](const auto& passive) { return passive.UnlockLevel.IsOpenByProgress(false); });
    passiveButton->Object().SetActive(hasPassive);
}

// What stands here for the first time, one thing at a time. It waits for another day if somebody is teaching already.
void LevelStartWindow::ExplainNews() {
    if (const MenuUIController* menu = MenuUIController::Instance(); menu && menu->IsTutorInProgress()) return;
    std::vector<std::string> tutorials;
    // The order of these lines is the order of teaching: pet, perk, reward booster. The name
    // contains the selected type, so another pet or perk has a tutorial of its own.
    if (petButton->Object().IsActiveSelf()) tutorials.push_back("Tutor_" + EnumName(PetsNode::CurrentSelectedPet()));
    const PassivesType perk = PassivesNode::CurrentSelectedPassive();
    if (passiveButton->Object().IsActiveSelf() && perk != PassivesType::None) tutorials.push_back("Tutor_" + EnumName(perk));
    if (_rewardBoosterButton->Object().IsActiveSelf()) tutorials.push_back("Tutor_RewardBooster");
    // Takes the first one that isn't completed. If the pet's is done and the perk's isn't, the
    // perk's runs now and the reward booster's waits until the window is opened again.
    const auto next = std::ranges::find_if_not(tutorials, ProgressNode::IsTutorialEventCompleted);
    if (next == tutorials.end()) return;
    SceneObject& teacher = SceneObject::Create(*next, &Object());
    BehaviorTree& tree = teacher.AddComponent<BehaviorTree>();
    // One string serves as the completion key, the object's name, the tree's name and the asset's
    // file name, so all four have to agree.
    tree.treeName = *next;
    tree.SetExternal(Assets::Load<TreeAsset>("trees/tutorials/" + *next));
    tree.Run();
}

void LevelStartWindow::ShowGoals(const LevelSettings& level) {
    const LevelMainGoal mainGoal(&level);  // the hotel may still hold that of the last level
    for (const Ref<GoalImageSwitcher>& goal : _levelMainGoals) {
        // The labels for the kinds of main goal already exist; the one whose type matches the
        // level is shown and filled, the others are hidden.
        const bool isAsked = goal->Type() == mainGoal.Type();
        goal->Object().SetActive(isAsked);
        if (!isAsked) continue;
        goal->SetInfoInLabels(mainGoal.TargetScore());
        goal->SetDefaultIcon();
    }
    // The position in this array is the link to _levelAdditionalGoals, so the labels there must
    // stand in the same order: expired requests, dropped items, failed requests.
    const bool isAsked[]{level.ExpireRequestGoal, level.ItemDropGoal, level.FailedRequestGoal};
    // Stops at the shorter of the two lists: with 2 labels the third flag isn't shown.
    for (std::size_t i = 0; i < std::min(_levelAdditionalGoals.size(), std::size(isAsked)); i++) {
        _levelAdditionalGoals[i]->Object().SetActive(isAsked[i]);
        _levelAdditionalGoals[i]->SetDefaultIcon();
    }
}

void LevelStartWindow::ShowDifficulty(bool isHard) {
    const HardEasyLevelSettings& look = isHard ? _hardLevelSetting : _easyLevelSetting;
    // Either object may be missing. Both are set each time, so one look never stays visible beside
    // the other.
    if (_hardLevelSetting.ActiveGO) _hardLevelSetting.ActiveGO->SetActive(isHard);
    if (_easyLevelSetting.ActiveGO) _easyLevelSetting.ActiveGO->SetActive(!isHard);
    _header->sprite = look.HeaderSprite;
    _button->sprite = look.ButtonSprite;
    _title->edge = look.TitleEdge;
    _buttonText->edge = look.ButtonEdge;
}

void LevelStartWindow::ShowTitle() {
    const GameEventSaveToken* event = GameEventsNode::IsInsideEvent() ? GameEventsNode::LastGameEventData() : nullptr;
    // The progress counts the levels behind the player, so with 4 passed the title says 5. An
    // event without progress falls back to the hotel's number.
    const int number = event && event->eventProgress ? event->eventProgress->LocationTotalLevel + 1
                                                     : LevelStartUIController::LevelNumber(ProgressNode::GameProgressStats());
    _title->SetText(Localization::Format("PlayWindowTab/LevelNumber", number));
    const bool isHarderRound = !event && ProgressNode::CurrentDifficultyOnLocation() != LevelDifficulty::Starting;
    // The heading is replaced only on level 1 of a harder round in a hotel; otherwise it keeps the
    // text it had.
    if (isHarderRound && number == 1) _goalsTitle->SetKey("LastLevelWindowTab/HarderRounds");
}

void LevelStartWindow::ShowBoosters() {
    _boostersTitle->SetActive(!usableBoosters.empty());
    const bool isRewardOffered = _rewardBoosterButton->Object().IsActiveSelf();
    for (const BoosterType type : usableBoosters) {
        if (isRewardOffered && type == _rewardBoosterType) continue;  // it has a button of its own
        BoosterButton& button = Instantiate(*boosterButtonSample, horizontalLayoutBoosters);
        button.Object().SetName(EnumName(type));
        // Set before Init, which takes no argument and has to find the type on the button.
        button.boosterType = type;
        button.Init();
        button.Object().SetActive(true);
        // Collected so that RefreshInfo can bring the buttons up to date later.
        _boosterButtons.push_back(&button);
    }
    // The new buttons were added after it, so it is moved behind its siblings again.
    _rewardBoosterButton->Object().SetAsLastSibling();
}

void LevelStartWindow::ShowRewardBooster() {
    const auto* test = BehaviorsManager::GetBehavior<PreLevelBoosterBehavior>();
    // All of these must hold: no event, a test group that allows it, a booster set for the hotel,
    // and enough progress. With an unlock level of 10 it is offered from a total of 10 on.
    const bool isOffered = !GameSessionMediator::IsInEvent() && test && test->IsBoosterAvailable() && _rewardBoosterType != BoosterType::None &&
                           ProgressNode::GameProgressStats().LocationTotalLevel >= _rewardUnlockLevel;
    _rewardBoosterButton->Object().SetActive(isOffered);
    if (!isOffered) return;
    _rewardBoosterButton->boosterType = _rewardBoosterType;
    _rewardBoosterButton->Init();
    _boosterButtons.push_back(_rewardBoosterButton);
    // Whoever owns one finds it already chosen. This goes through the button's own click, after
    // Init has prepared it.
    if (BoostersNode::GetBoosterCount(_rewardBoosterType) > 0) _rewardBoosterButton->BoosterClicked();
}

void LevelStartWindow::StartLevel() {
    // The flag stops a second tap. CanStart is asked here although BeginLevel asks it too, because
    // by then the boosters would already be spent.
    if (_closedByLevelStart || !LevelRun::CanStart()) return;
    // Set before the windows are hidden: OnHidden would otherwise take this for a cancelled level
    // and deactivate the boosters before they are spent.
    _closedByLevelStart = true;
    UIManager::TryToHideAllWindows();
    BoostersNode::SpendActiveBoosters();  // comes to the disk together with the life that the level takes
    LevelStartUIController::BeginLevel();
}

void LevelStartWindow::RefreshInfo() {
    for (const Ref<BoosterButton>& button : _boosterButtons) button->Init();
}

// What was chosen for a level that doesn't start comes back.
void LevelStartWindow::OnHidden(const WindowHideEvent& event) {
    // The event arrives for other windows as well, so the sender is compared with this window's
    // own controller.
    if (event.windowState == GetComponent<WindowStateController>() && !_closedByLevelStart) BoostersNode::DeactivateAllBoosters(true);
}

void LevelStartWindow::ApplicationPaused(bool paused) {
    // A paused application may be ended by the system without another call, so the boosters are
    // given back now. Once the level is starting they are spent and must not be touched.
    if (!paused || _closedByLevelStart) return;
    BoostersNode::DeactivateAllBoosters(true);
    // The window is still open after a pause, so its buttons have to show that nothing is chosen
    // any more.
    RefreshInfo();
}

void LevelStartWindow::ApplicationQuit() {
    // Quitting doesn't have to hide the window first, so the return isn't left to OnHidden.
    if (!_closedByLevelStart) BoostersNode::DeactivateAllBoosters(true);
}

// The video's booster is already taken along: pressing the button once more would give it back.
void LevelStartWindow::OnAdWatched(const AdForPrebooster&) { _rewardBoosterButton->Init(); }
