#pragma once

#include <map>
#include <vector>

#include "framework/config/permanent_hotel_config.h"
#include "framework/windows/base_window.h"
#include "shared/resource_type.h"

class Animator;
class CanvasGroup;
class Image;
class OutfitPicture;
class Picture;
class SkinRandomChange;
class Text;
struct GiftSettings;

// One thing from the chest.
class GiftLootView : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Image> image;
    Ref<OutfitPicture> outfit;  // in its place
    Ref<Text> amountText;

    DESCRIBE(GiftLootView, (Component), (canvasGroup, image, outfit, amountText))
};

// A chest with a gift. A tap opens it, what is in it flies out, and the player takes it all.
class BoxUnlockWindow : public BaseWindow {
public:
    void Show();  // of a chapter: the one that waits
    void Show(const PermanentHotelConfig::GiftSettings& gift, Action<> onObtained);

protected:
    void Clicked(const PointerEvent& event) override;

private:
    void Offer(const GiftSettings& gift);
    Routine LetItBeOpened();
    void AddLoot(const GiftSettings& gift);
    void AddTile(Picture* picture, const std::string& amount, const std::string& explanation);
    void PlaceTiles();
    void FlyOut();
    void Take();

    Ref<Animator> boxAnimator;  // plays "appear" first, then obeys "OpenChest" and "Hide"
    Ref<Animator> crownAnimator;  // in its place for the great gifts of the permanent hotel
    Ref<SceneObject> tapToContinueText;
    Ref<Button> obtainButton;
    Ref<GiftLootView> rewardHolder;  // what is copied for each thing
    Ref<Picture> immortalityImage, eventImmortalityImage;
    Ref<SkinRandomChange> eventSkin;  // the crest on the chest of a live event, in the order of their names

    std::vector<Ref<GiftLootView>> _giftLoots;
    std::map<ResourceType, Ref<GiftLootView>> _moneyTiles;  // among them
    PermanentHotelConfig::GiftSettings _ownGift;
    Action<> onRewardObtained;  // none for the gift of a chapter
    bool _canOpen = false, _isTaken = false;

    DESCRIBE(BoxUnlockWindow, (BaseWindow), (boxAnimator, crownAnimator, tapToContinueText, obtainButton, rewardHolder, immortalityImage, eventImmortalityImage,
              eventSkin))
};
