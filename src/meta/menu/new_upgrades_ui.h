#pragma once

#include "engine/core/component.h"
#include "gameplay/upgrades/game_entities_links.h"

struct UpgradeObtainedEvent;
struct WindowHideEvent;

// What the player has bought or unpacked appears in the hotel as soon as no window hides it, in a shower of sparks.
// If a level begins first, it does so there.
class NewUpgradesUI : public Component {
protected:
    void Enabled() override;

private:
    void OnUpgradeObtained(const UpgradeObtainedEvent& event);
    void OnWindowHide(const WindowHideEvent& event);
    Routine Reveal();

    GameEntitiesLinks _entities;
    bool _isDue = false;

    DESCRIBE(NewUpgradesUI, (Component), ())
};
