#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Image;
class PetPicture;
class Text;
class UITooltipClicker;
struct InAppPurchaseEvent;

// The way into the lift game. It costs a token, which can be bought; one group of players also gets it for three videos.
class LiftMiniGameStartWindow : public BaseWindow {
protected:
    void Start() override;
    void Update() override;

private:
    void ShowGroup();
    void ShowPet();
    void ShowTokenParts();

    void OnStartButtonClicked();
    void OnInAppPurchase(const InAppPurchaseEvent& event);
    void OpenMiniGameWindow();
    void OnWatchAdButtonClicked();

    Ref<PetPicture> petImage;
    Ref<UITooltipClicker> petTooltip;
    Ref<SceneObject> petPrice;  // in paws
    Ref<Text> tokensCounter;
    Ref<Button> startGameButton;
    Ref<Text> startGameButtonText;
    Ref<SceneObject> bGroupContent, cGroupContent;

    // For videos.
    std::vector<Ref<Image>> tokenParts;
    Ref<Image> progressBarFiller;
    Ref<Button> watchAdButton;
    Ref<Text> watchAdButtonText;

    DESCRIBE(LiftMiniGameStartWindow, (BaseWindow), (petImage, petTooltip, petPrice, tokensCounter, startGameButton, startGameButtonText, bGroupContent,
                                                     cGroupContent, tokenParts, progressBarFiller, watchAdButton, watchAdButtonText))
};
