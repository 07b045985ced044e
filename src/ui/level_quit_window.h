#pragma once

#include "ui/base_window.h"

class Image;
class Picture;

// Really leave the level, and lose a life?
class LevelQuitWindow : public BaseWindow {
public:
    void ReturnToMenu();

protected:
    void Start() override;

private:
    Ref<Button> quitButton;  // closeButton declines
    Ref<Image> _heartImage;
    Ref<Picture> _heartSprite, _eventHeartSprite;
    bool isQuiting = false;

    DESCRIBE(LevelQuitWindow, (BaseWindow), (quitButton, _heartImage, _heartSprite, _eventHeartSprite, ReturnToMenu))
};
