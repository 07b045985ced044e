#pragma once

#include "engine/core/component.h"

struct Game_Clear;

// The menu's way to the decorations, where the hotel has any. It tells from outside that the player could get one now.
class DecorationButtonUI : public Component {
protected:
    void Enabled() override;
    void Start() override { Initialize(); }

private:
    void Initialize();
    void GameEnd(const Game_Clear& event);
    void CheckForDecorationUnlock();
    void CheckForIndicator();
    void HideIndicator();

    Ref<SceneObject> _attentionIndicator;

    DESCRIBE(DecorationButtonUI, (Component), (_attentionIndicator, HideIndicator))
};
