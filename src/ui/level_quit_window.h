#pragma once

#include "framework/windows/base_window.h"

class Image;
class Picture;
class Text;

// Really leave the level, and lose a life? The first levels cost none.
class LevelQuitWindow : public BaseWindow {
public:
    void ReturnToMenu();

protected:
    void Start() override;

private:
    Ref<Button> quitButton;  // closeButton declines
    Ref<Image> _heartImage;
    Ref<SceneObject> lostLife;
    Ref<Text> description;
    Ref<Picture> _heartSprite, _eventHeartSprite;
    bool isQuiting = false;

    DESCRIBE(LevelQuitWindow, (BaseWindow), (quitButton, _heartImage, lostLife, description, _heartSprite, _eventHeartSprite, ReturnToMenu))
};
