#pragma once

#include "engine/core/component.h"

struct Game_Clear;

// The menu's way to the map. It tells from outside that a hotel's gold waits there.
class LocationsMapButtonUI : public Component {
public:
    void CheckForLocationsUnlocked();

protected:
    void Enabled() override;
    void Start() override { CheckForLocationsUnlocked(); }

private:
    void CheckForIndicator();
    void OnGameClear(const Game_Clear& event);

    Ref<SceneObject> _attentionIndicator;

    DESCRIBE(LocationsMapButtonUI, (Component), (_attentionIndicator))
};
