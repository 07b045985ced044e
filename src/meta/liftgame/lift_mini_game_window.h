#pragma once

#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"

class CanvasGroup;
class Image;
class LiftButton;
class LiftMiniGameElevator;
class LiftMiniGameGuest;
class LiftMiniGameReward;
class PetPicture;
class Picture;
class RectTransform;
class Text;
struct WindowsDissapearedEvent;

// The lift game. Guests get in, the player sends them to one floor, and whoever wanted to go there brings the next present.
// The others show what they would have brought, and leave. The window itself keeps nothing of the game.
class LiftMiniGameWindow : public BaseWindow {
protected:
    void Start() override;
    void Disabled() override;

private:
    void OnDisappeared(const WindowsDissapearedEvent& event);

    void GoOn();  // from what the profile knows
    Routine GameCycle();
    void SpawnGuests();
    Routine BringGuests();
    Routine MoveGuestsInElevator();
    Routine LetFloorBeChosen();
    Routine MoveElevator(int floorNumber);
    LiftMiniGameGuest* CheckFloorForGuests() const;
    Routine SendSuccessGuest(LiftMiniGameGuest* lucky);
    Routine SendFailedGuests(LiftMiniGameGuest* lucky);
    Routine SendFailedGuest(LiftMiniGameGuest* guest, float seconds);

    void OnLiftButtonClicked(int floorNumber);

    void SendPawToCounter(Vec2 from);
    void UpdatePawsCounter();

    void ShowFinalScreen();
    void ShowRewards();
    LiftMiniGameReward& TileFor(const Picture* picture);
    void OnAddTryButtonClicked();
    void OnCompleteGameButtonClicked();

    void OnOpenHelpPanelClicked();
    void OnCloseHelpPanelClicked();

    Ref<LiftMiniGameElevator> elevator;
    Ref<RectTransform> hotelRectTransform;  // the view of the house, which follows the lift
    std::vector<Ref<SceneObject>> guestSpawnPoints;
    std::vector<Ref<LiftMiniGameGuest>> guests;
    std::vector<std::string> guestAssets;  // characters
    std::string vipGuestAsset;             // who comes for bought tries
    Ref<CanvasGroup> liftButtonsCanvasGroup;
    std::vector<Ref<LiftButton>> liftButtons;

    Ref<SceneObject> petInfo;
    Ref<PetPicture> petRewardImage;
    std::vector<Ref<Image>> collectedPaws;
    Ref<SceneObject> flyingPaw;
    Ref<Picture> collectedPawSprite, uncollectedPawSprite;

    Ref<SceneObject> gameCompletePanel;
    Ref<RectTransform> rewardParent;
    std::vector<Ref<LiftMiniGameReward>> rewards;
    Ref<Button> completeGameButton, additionTryButton;
    Ref<Text> additionTryPriceText;

    Ref<SceneObject> helpPanel;
    Ref<Button> openHelpPanelButton, closeHelpPanelButton;

    int _selectedFloor = 0;    // 0: none yet
    float _hotelPosition = 0;  // with the ground floor in sight
    Ref<Button> _windowClose;  // while the help has its own

    DESCRIBE(LiftMiniGameWindow, (BaseWindow),
             (elevator, hotelRectTransform, guestSpawnPoints, guests, guestAssets, vipGuestAsset, liftButtonsCanvasGroup, liftButtons, petInfo, petRewardImage,
              collectedPaws, flyingPaw, collectedPawSprite, uncollectedPawSprite, gameCompletePanel, rewardParent, rewards, completeGameButton,
              additionTryButton, additionTryPriceText, helpPanel, openHelpPanelButton, closeHelpPanelButton))
};
