#pragma once

#include <string>
#include <vector>

#include "engine/motion/tween.h"
#include "framework/config/permanent_hotel_config.h"
#include "framework/core/mono_start_controller.h"

class Button;
class CanvasGroup;
class CrownUIController;
class GemsUIController;
class Image;
class KeyUIController;
class ObjectPool;
class PermanentHotelBubble;
class PermanentHotelRewardsUI;
class PermanentHotelStylePanel;
class PermanentHotelZoneBubble;
enum class AdState;
struct DecorationsTypeData;
struct EscapeButtonClicked;
struct InAppPurchaseEvent;

// The player's own hotel. Its first screen shows the house with a bubble over each zone; a zone that was bought can be
// entered and furnished. Every look that is obtained there brings crowns, and the house grows with them all.
class PermanentHotelUIController : public MonoStartControllerOf<PermanentHotelUIController> {
public:
    enum class PermanentHotelStates { MainScreen, Zone, ZoneWithBubbles, DecorationInZone };

    PermanentHotelStates State() const { return _currentState; }
    void SetMainTutorActive(bool isActive) { _mainTutorActive = isActive; }
    void BlockInterface(bool isBlocked);  // by a lesson
    void BlockForGift(bool isBlocked);    // while a bar fills, until its chest opens
    void OnSettingsClicked();
    void ReturnToHotel();  // from which the player came

    // The house, in one of its stages.
    int AvailableBackgroundsAmount() const { return static_cast<int>(_hotelBackgrounds.size()); }
    void ActivateBackground(int index);
    // Fades to black, shows the other stage, and fades back.
    void ActivateBackgroundAnimate(int index, float time, Action<> onComplete);

protected:
    void Wake() override;
    void Start() override;
    void Update() override;

private:
    using DecorationType = PermanentZoneConfig::DecorationType;

    void CompleteProfile();
    void OnLoaded();
    void SetBackgroundForHotel();
    void OnBackClicked();
    void OnEscape(const EscapeButtonClicked& event);
    void OnLanguage();

    // The house with its zones.
    void SetMainScreenMode();
    void AddZoneBubble(const PermanentZoneConfig& zone);
    void UpdateZoneBubbles(int clickedZoneId);
    void SelectZone(const PermanentZoneConfig* zone);
    void BuyZone(const PermanentZoneConfig* zone);
    void EnterZone(const PermanentZoneConfig* zone);
    void AnimateToZoneScreen(const PermanentZoneConfig& zone);
    void OnZoneShown();
    void AnimateToMainScreen();
    void OnMainScreenShown();

    // A zone with its decorations.
    void ShowZoneItems();
    float DustLeft() const;  // 0 to 1
    void WipeDust();
    const DecorationsTypeData& Saved(const DecorationType& decoration) const;
    void EnableZoneItemBubbles(bool isEnabled);
    void AddItemBubble(const DecorationType& decoration);
    void SwapDecorationMode() { EnableZoneItemBubbles(_currentState == PermanentHotelStates::Zone); }
    void OpenDecoration(const DecorationType* decoration);
    void BuyDecoration(const DecorationType* decoration);

    // The looks of a decoration.
    void ShowStylesScreen(const DecorationType& decorationInZone);
    void AddStylePanel(int look);
    void ShowStyleButtons(bool isChoosing);
    void HideStyles();
    void CancelStyleChoose();
    void SetupChosenSkin(int chosenSkinId, bool withAnimation);
    bool IsOwned(int look) const;
    void OnPanelTapped(int look);
    void TryGetSkin(int look);
    void TryBuySkin(int chosenSkinId);
    void TryGetAdsSkin(int choosedSkinId) const;
    void TryGetDirectedInappSkin(int choosedSkinId) const;
    static void OnVideoWatched(const PermanentZoneConfig& zone, const DecorationType& decoration, int look, AdState state);
    void OnInAppPurchase(const InAppPurchaseEvent& event);
    void ShowObtained(int zoneId, int decorationId, int look, bool withAnimation);

    static void NameForTutorials(SceneObject* object, const char* kind, int number, const char* part);

    std::string introTutorial, tutorialKeysPart2;  // templates
    Ref<SceneObject> InterfaceBlocker, _topBar;
    std::vector<Ref<SceneObject>> _hotelBackgrounds;
    Ref<Image> _hotelFader, _zoneBackground, _dust;
    Ref<CanvasGroup> _canvasMainScreen, _canvasZoneScreen;
    Ref<ObjectPool> _zonesPool, _itemsPool, _bubblesPool, _stylesPool;
    Ref<PermanentHotelRewardsUI> _allRewards, _miniRewards;
    Ref<KeyUIController> _keyUIController;
    Ref<GemsUIController> _gemsUIController;
    Ref<CrownUIController> _crownUIController;
    Ref<Button> _backButton, _swapDecorationModeButton, _exitFromDecorationChooseButton;
    std::vector<Ref<SceneObject>> _ipadScaleCollection;  // smaller on tablets

    PermanentHotelStates _currentState = PermanentHotelStates::MainScreen;
    int _stage = -1;  // of the house, as it was last seen
    const PermanentZoneConfig* _currentZone = nullptr;
    const DecorationType* _currentDecoration = nullptr;
    std::vector<Ref<PermanentHotelZoneBubble>> _zoneBubbles;              // in the order of the table, as the next two
    std::vector<Ref<PermanentHotelBubble>> _itemBubblesCollection;
    std::vector<Ref<PermanentHotelStylePanel>> _chooseStyleCollection;  // without the look that is there from the start
    Tween _screenChange, _zoneBubblesAnimation;
    bool _mainTutorActive = false, _isBlockedByLesson = false, _isBlockedForGift = false;

    DESCRIBE(PermanentHotelUIController, (MonoStartController),
             (introTutorial, tutorialKeysPart2, InterfaceBlocker, _topBar, _hotelBackgrounds, _hotelFader, _zoneBackground, _dust, _canvasMainScreen, _canvasZoneScreen, _zonesPool,
              _itemsPool, _bubblesPool, _stylesPool, _allRewards, _miniRewards, _keyUIController, _gemsUIController, _crownUIController, _backButton, _swapDecorationModeButton,
              _exitFromDecorationChooseButton, _ipadScaleCollection, SetMainTutorActive, BlockInterface, OnSettingsClicked, ReturnToHotel))
};
