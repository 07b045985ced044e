#pragma once

#include <vector>

#include "engine/core/component.h"

class SpriteRenderer;

// The hotel's own piggy bank, which is away while the menu's one holds gems.
class MoneyBoxLevelItem : public Component {
protected:
    void Enabled() override;

private:
    void LevelEnded();

    std::vector<Ref<SpriteRenderer>> _renderers;

    DESCRIBE(MoneyBoxLevelItem, (Component), (_renderers))
};
