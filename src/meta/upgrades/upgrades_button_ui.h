#pragma once

#include "engine/core/component.h"

// The menu's way to the upgrades. It tells from outside that one has arrived, or that one can be bought.
class UpgradesButtonUI : public Component {
public:
    void CheckForIndicators();

protected:
    void Start() override;

private:
    Ref<SceneObject> _upgradeReadyImage, _enoughtMoneyIndicator;

    DESCRIBE(UpgradesButtonUI, (Component), (_upgradeReadyImage, _enoughtMoneyIndicator))
};
