#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/windows/base_ui_controller.h"
#include "meta/menu/dynamic_tutor_activation.h"
#include "meta/special_offer_window.h"
#include "shared/resource_type.h"

class BehaviorTree;
class ChapterRewardsUI;
class CurrencyUIController;
class EventGoldUIController;
class EventLivesUIController;
class EventTimerUI;
class GemsUIController;
class GoldUIController;
class LevelStartUIController;
class LivesUIController;
class RectTransform;
class SilverUIController;
enum class AfterLoadAction;
enum class AfterLoadStep : std::uint8_t;
struct AfterLoadSituation;
struct AfterSceneLoadedEvent;
struct EscapeButtonClicked;
struct InsideEventStateChanged;
struct LevelSettings;
struct WindowHideEvent;

// The menu of a hotel, which the player sees between the levels: lives, currencies, the play button and all others.
// It also lets speak what comes unasked, one at a time: see after_load_chain.h.
class MenuUIController : public BaseUIController {
public:
    static MenuUIController* Instance();

    Ref<DynamicTutorActivation> dynamicTutorsActivation;
    bool tutorBetweenLvl = false;         // a tutorial between levels waits or runs
    bool _tutorBetweenInProgress = false;  // and the player is in the middle of it

    bool IsTutorInProgress() const { return tutorBetweenLvl && _tutorBetweenInProgress; }
    void SetTutorialState(bool state) { _tutorBetweenInProgress = state; }
    void SetCurrentTutorTree(Ref<BehaviorTree> tree) { _currentBetweenTutorTree = tree; }
    static bool IsLessonAhead();  // or a story, before the next level
    bool IsTeaching() const;      // one runs

    bool IsReadyForTaps() const;  // nothing of its own is in the way
    bool HasMoreToShow() const;   // something may speak in a moment
    bool IsQuiet() const;         // nobody speaks and nothing moves

    void BlockInterface(bool blocked);
    void ReInitUIControllers();         // another profile took the place of this one
    void SetMenuForEvent(bool isEvent);  // shows the lives and the money of a live event, or the hotel's own

    // Buttons, called by the scene.
    void OnSettingsClicked();
    void OnUpgradesButtonClicked();
    void OnFreeGemsButtonClicked();
    void OnFortuneWheelButtonClicked();
    void OnCascadeRewardButtonClicked();
    void OnMoneyBoxButtonClicked();
    void OnMapButtonClicked();
    void OnDecorationButtonClicked();
    void OnOffersButtonClicked(const std::string& offerId);

protected:
    void Wake() override;
    void Enabled() override;
    void Start() override;
    void Update() override;

private:
    void LogWidgets();
    void InitWidgets(bool withEventsSub);
    std::array<CurrencyUIController*, 4> Counters() const;
    void ShowBlocker();
    void UpdateAttentionIndicator();
    void OnEscapeClicked(const EscapeButtonClicked& event);

    // What comes unasked.
    void AfterSceneShown(const AfterSceneLoadedEvent& event);
    void AskForNews();
    void OnInsideEvent(const InsideEventStateChanged& event);
    void OnWindowHide(const WindowHideEvent& event);
    bool IsHeldForLesson() const;
    bool IsGivingGift() const;  // of the chapter, or about to
    void LetNextSpeak();
    AfterLoadSituation Situation() const;
    void Do(AfterLoadAction action);
    static void ShowTimedOffer(const std::string& id, SpecialOfferWindow::OfferShowPlacment placement);

    // Lessons and stories between two levels.
    void StartTutorial();
    SceneObject* FindTutor(const LevelSettings& level) const;
    void StopTutorial();

    Ref<SceneObject> InterfaceBlocker;  // swallows every tap while it is on
    Ref<LivesUIController> livesUIController;
    Ref<EventLivesUIController> eventLivesUIController;
    Ref<LevelStartUIController> levelStartButton;
    Ref<ChapterRewardsUI> giftsBarUI, eventRewardBarUI;
    Ref<GoldUIController> goldUIController;
    Ref<SilverUIController> silverUIController;
    Ref<EventGoldUIController> eventGoldUIController;
    Ref<GemsUIController> gemsUIController;
    Ref<EventTimerUI> eventTimerEndUI;
    std::vector<Ref<SceneObject>> _ipadScaleCollection;  // larger on wide screens
    Ref<RectTransform> _leftButtonsGroup;                // keeps clear of what the screen's edge hides
    Ref<SceneObject> _supportAttentionIndicator;

    Ref<BehaviorTree> _currentBetweenTutorTree;
    std::set<AfterLoadStep> _steps;  // that still have their turn
    double _quietSince = 0, _restsUntil = 0;  // in real time
    bool _isBlocked = false;
    bool _hasHadDailyReward = false, _isAdviceUnwelcome = false;  // since the menu came to the front

    DESCRIBE(MenuUIController, (BaseUIController),
             (InterfaceBlocker, livesUIController, eventLivesUIController, levelStartButton, giftsBarUI, eventRewardBarUI, goldUIController,
              silverUIController, eventGoldUIController, gemsUIController, eventTimerEndUI, _ipadScaleCollection, _leftButtonsGroup, _supportAttentionIndicator,
              dynamicTutorsActivation, OnSettingsClicked, OnUpgradesButtonClicked, OnFreeGemsButtonClicked, OnFortuneWheelButtonClicked,
              OnCascadeRewardButtonClicked, OnMoneyBoxButtonClicked, OnMapButtonClicked, OnDecorationButtonClicked,
              OnOffersButtonClicked, SetTutorialState, SetCurrentTutorTree, BlockInterface))
};
