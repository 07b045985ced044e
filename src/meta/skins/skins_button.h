#pragma once

#include "engine/core/component.h"

struct NewSkinAvailableEvent;

// The menu's way to the wardrobe, once the player is far enough for it.
class SkinsButton : public Component {
protected:
    void Wake() override;

private:
    void CheckForSkinsUnlock();
    void OnNewSkinAvailable(const NewSkinAvailableEvent& event);
    void Open();

    Ref<SceneObject> attentionIndicator;

    DESCRIBE(SkinsButton, (Component), (attentionIndicator, Open))
};
