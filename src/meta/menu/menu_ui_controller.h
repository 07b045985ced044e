#pragma once

#include <array>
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
struct AfterLoadSituation;
struct AfterSceneLoadedEvent;
struct DecorationModeStateChanged;
struct EscapeButtonClicked;
struct GameEventStateChangedEvent;
struct InsideEventStateChanged;
struct LevelSettings;
struct LocationChangeEvent;
struct TutorCompleteEvent;
struct UpgradeDeliveryCompletedEvent;
struct WindowHideEvent;

// The menu of a hotel, which the player sees between the levels: lives, currencies, the play button and all others.
// Each time it comes to the front it may show one window, chosen step by step: see after_load_chain.h.
class MenuUIController : public BaseUIController {
public:
    static MenuUIController* Instance();

    Ref<DynamicTutorActivation> dynamicTutorsActivation;
    bool tutorBetweenLvl = false;         // a tutorial between levels waits or runs
    bool _tutorBetweenInProgress = false;  // and the player is in the middle of it

    bool IsTutorInProgress() const { return tutorBetweenLvl && _tutorBetweenInProgress; }
    void SetTutorialState(bool state) { _tutorBetweenInProgress = state; }
    void SetCurrentTutorTree(Ref<BehaviorTree> tree) { _currentBetweenTutorTree = tree; }
    void FindAndSetBetweenLevelTutorActive(bool isActive);

    bool IsReadyForTaps() const;  // nothing of its own is in the way
    bool HasMoreToShow() const;   // a window of its own may open in a moment
    void AskForRating();          // if it is time to; the steps after loading don't ask again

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

    // Shows upgrades that have arrived. False if the menu is busy.
    bool CheckForUpgradeDelivery();
    void DelayedUpgradeDeliveryCheck(bool afterTutor);  // in a second; after a tutorial again and again until the menu is free

protected:
    void Wake() override;
    void Enabled() override;
    void Start() override;
    void Update() override;
    void Disabled() override;

private:
    void InitWidgets(bool withEventsSub);
    std::array<CurrencyUIController*, 4> Counters() const;
    void UpdateAttentionIndicator();
    void OnEscapeClicked(const EscapeButtonClicked& event);

    // The steps after loading.
    void AfterSceneShown(const AfterSceneLoadedEvent& event);
    AfterLoadSituation Situation() const;
    bool Do(AfterLoadAction action, bool afterTutor);
    bool AnnounceHotel();
    bool StartTutorial();
    Routine RecommendUpgrade();
    bool ShowRecommendedUpgrade();
    bool ShowOneTimeOffer();
    bool ShowTimedOffer(const std::string& id, SpecialOfferWindow::OfferShowPlacment placement);
    Routine CheckDelivery(bool afterTutor);

    SceneObject* FindTutor(const LevelSettings& level) const;
    void RestartTutor(SceneObject& tutor, bool isActive);

    void OnTutorialCompleted(const TutorCompleteEvent& event);
    void OnUpgradeDeliveryComplete(const UpgradeDeliveryCompletedEvent& event);
    void OnLocationChanged(const LocationChangeEvent& event);
    void OnInsideEvent(const InsideEventStateChanged& event);
    void OnEventState(const GameEventStateChangedEvent& event);
    void OnDecorationMode(const DecorationModeStateChanged& event);
    void OnWindowHide(const WindowHideEvent& event);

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
    RoutineHandle _recommendation, _deliveryCheck;
    bool _wasJustAskedForRating = false;

    DESCRIBE(MenuUIController, (BaseUIController),
             (InterfaceBlocker, livesUIController, eventLivesUIController, levelStartButton, giftsBarUI, eventRewardBarUI, goldUIController,
              silverUIController, eventGoldUIController, gemsUIController, eventTimerEndUI, _ipadScaleCollection, _leftButtonsGroup, _supportAttentionIndicator,
              dynamicTutorsActivation, OnSettingsClicked, OnUpgradesButtonClicked, OnFreeGemsButtonClicked, OnFortuneWheelButtonClicked,
              OnCascadeRewardButtonClicked, OnMoneyBoxButtonClicked, OnMapButtonClicked, OnDecorationButtonClicked,
              OnOffersButtonClicked, SetTutorialState, SetCurrentTutorTree, BlockInterface))
};
