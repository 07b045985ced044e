#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "framework/config/mini_game_config.h"

class Image;
class Picture;
class Puppet;
class Text;

// Someone who wants to go up, with the floor in a bubble. Later there is a present over the head instead: the one that the
// player has won, or has missed.
class LiftMiniGameGuest : public Component {
public:
    void ComeAs(const std::string& character, int floorRequest);  // another guest each time
    int RequestedFloorNumber() const { return _floorRequest; }
    const SceneObject& Prize() const { return *prizeObject; }

    // Moves are not yet started.
    Tween WalkTo(Vec2 world, float seconds);
    Tween PopBubble();
    Tween Leave();

    void TurnRight();
    void BeHappy();
    void BeAngry();
    void CalmDown();
    void ShowPrize(const MiniGameConfig::GameRewardInfo& present);
    void HidePrize();
    void Hide();

private:
    void RandomizeSkin();
    void StartWalking(float towards);
    void PlayIdle();
    void SetPrize(Picture* picture, int amount);

    Ref<Puppet> skeletonGraphic;
    Ref<Image> bubbleImage;
    Ref<Text> floorRequestText;
    Ref<SceneObject> prizeObject;
    Ref<Image> prizeImage;
    Ref<Text> prizeAmount;
    Ref<Picture> greenBubble, redBubble, petPart;

    int _floorRequest = 0;

    DESCRIBE(LiftMiniGameGuest, (Component), (skeletonGraphic, bubbleImage, floorRequestText, prizeObject, prizeImage, prizeAmount, greenBubble, redBubble, petPart))
};
