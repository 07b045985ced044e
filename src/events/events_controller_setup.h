#pragma once

#include "engine/core/component.h"

struct ReloadSystem;

// The hub's part in the frame loop and in scene changes. Made by the hub, and lives as long.
class EventsControllerSetup : public Component {
protected:
    void Wake() override;
    void Enabled() override;
    void Disabled() override;
    void Update() override;

private:
    void GameReload(const ReloadSystem&);
    void OnSceneLoaded();

    float _cleanupTimer = 0;  // game seconds since the lists were last cleaned up

    DESCRIBE(EventsControllerSetup, (Component), ())
};
