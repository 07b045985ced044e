#pragma once

#include "engine/core/component.h"

// The menu's way to the permanent hotel, with a mark while the keys suffice for something there.
class PermanentHotelButtonUI : public Component {
public:
    void OnClicked();

protected:
    void Start() override;

private:
    void CheckForPermanentHotelButtonUnlocked();
    void CheckForAvailableDecorations();

    Ref<SceneObject> attentionIndicator;

    DESCRIBE(PermanentHotelButtonUI, (Component), (attentionIndicator, OnClicked))
};
