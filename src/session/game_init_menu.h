#pragma once

#include "framework/core/mono_start_controller.h"

class AspectRatioFitter;
class Text;

// Starts the scene between the start of the game and the first hotel: brings the profile up to date with this version
// of the game, and goes to where the player was.
class GameInitMenu : public MonoStartControllerOf<GameInitMenu> {
public:
    Ref<AspectRatioFitter> aspectFitter;
    Ref<Text> version, firebaseId;

protected:
    void Start() override;

private:
    static void CheckProfile();

    DESCRIBE(GameInitMenu, (MonoStartController), (aspectFitter, version, firebaseId))
};
