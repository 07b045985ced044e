#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "framework/windows/base_ui_controller.h"

class Button;
class CameraAnimationController;
class CurrencyUIController;
class IProduct;
class ObjectPool;
class RectTransform;
class StageSpritesView;
class StylePanel;
enum class HotelName;
struct DecorationSet;
struct DecorationType;
struct EscapeButtonClicked;
struct InAppPurchaseEvent;

// The screen on which the player decorates a hotel. A bubble hangs over each thing that can look differently. A tap on it
// opens a row with its looks, and a tap on one of these shows it in the hotel; it stays there once it is applied.
class DecorationUIController : public BaseUIController {
public:
    static DecorationUIController* Instance();

    void LevelAnimFromMenuToDecoration();
    void LevelAnimFromDecorationToMenu();
    void BlockInterface(bool blocked);
    void OnSettingsClicked();

protected:
    void Wake() override;
    void Start() override;
    void Update() override;

private:
    void OnModeChanged(bool isDecorating);
    void OnEscapeClicked(const EscapeButtonClicked& event);
    void OnLanguage();
    void SetupMode();  // of bubbles, not of looks
    void UpdateBubbles();
    void SetFrontHidden(bool isHidden);

    // The looks of one thing.
    bool IsChoosing() const;
    void SetupChooseDecoration(int choosedDecorationId);
    void AddPanel(const DecorationSet& look, int number);
    void ShowPrices();
    void PlaceStyles(const DecorationType& thing);
    void SetupChooseSkin(int choosedSkinId);
    void CancelChooseSkin();
    void ApplyChooseSkin();

    // Ways to get a look.
    void TryGet(int number);
    void TryBuySkin(int number, const DecorationSet& look);
    void TryGetAdsSkin(int number);
    static void OnVideoWatched(Ref<DecorationUIController> screen, HotelName hotel, int thing, int number);
    void TryGetDirectedInappSkin(int number, const DecorationSet& look);
    void OnInAppPurchase(const InAppPurchaseEvent& event);
    void ShowObtained(HotelName hotel, int thing, int number);

    Ref<SceneObject> InterfaceBlocker;  // swallows every tap while it is on
    Ref<CurrencyUIController> coinsUIController, gemsUIController;
    Ref<RectTransform> _stylesTab;
    Ref<Button> _exitFromDecorationModeButton, _cancelStyleButton, _applyStyleButton;
    std::vector<Ref<SceneObject>> _ipadScaleCollection;  // larger on wide screens
    Ref<ObjectPool> _bubblesPool, _stylesPool;
    Ref<StageSpritesView> _stageSprites;  // found if the scene leaves them out
    Ref<CameraAnimationController> _cameraAnimationController;

    std::vector<Ref<StylePanel>> _chooseStyleCollection;  // of look 1, 2...: the first one isn't offered
    int _choosedDecorationId = 0, _choosedDecorationSkin = 0;
    Tween _way;  // into this screen, or out of it
    Tween _frontFade;

    DESCRIBE(DecorationUIController, (BaseUIController),
             (InterfaceBlocker, coinsUIController, gemsUIController, _stylesTab, _exitFromDecorationModeButton, _cancelStyleButton, _applyStyleButton,
              _ipadScaleCollection, _bubblesPool, _stylesPool, _stageSprites, _cameraAnimationController, BlockInterface, OnSettingsClicked))
};
