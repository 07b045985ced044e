#pragma once

#include <string>

#include "framework/windows/base_window.h"
#include "shared/booster_type.h"

class Image;
class Text;
enum class AdState;

// No lives are left, or no boosters: more of them for gems or a video.
class ExtraGameWindow : public BaseWindow {
public:
    void Show(BoosterType type);          // a pack of it
    void Show(const std::string& /*type*/);  // "Live": one life, of the live event while the player is in one

protected:
    void Update() override;
    void Disabled() override;

private:
    void Open();
    void Close();
    void Buy();
    void BuyLife();
    void BuyBoosters();
    bool Pay(int price, const std::string& item, int level);
    void WatchForLife();
    static void OnLifeVideo(Ref<ExtraGameWindow> window, AdState state);
    void WatchForBoosters();
    static void OnBoosterVideo(Ref<ExtraGameWindow> window, BoosterType type, AdState state);

    Ref<Text> title, description, actionText, priceText, amountText;
    Ref<Button> actionButton, adButton;
    Ref<SceneObject> boosterHolder, resourceHolder, eventLivesHolder;
    Ref<Image> boosterImage;

    BoosterType booster = BoosterType::None;  // none: it offers lives
    bool _isServed = false;  // it closes, and sells nothing more meanwhile

    DESCRIBE(ExtraGameWindow, (BaseWindow), (title, description, actionText, priceText, amountText, actionButton, adButton, boosterHolder, resourceHolder,
                                             eventLivesHolder, boosterImage))
};
