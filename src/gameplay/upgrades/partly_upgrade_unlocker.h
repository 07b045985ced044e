#pragma once

#include <vector>

#include "engine/core/component.h"

struct PartUnlock {
    Ref<SceneObject> part;
    int level = 1;  // of the hotel, from 1: from then on the part can be seen

    DESCRIBE(PartUnlock, (), (part, level))
};

// Parts of the hotel that appear as the player comes further.
class PartlyUpgradeUnlocker : public Component {
public:
    std::vector<PartUnlock> partsUnlockMap;
    bool OnlyOneIsActiveMode = false;  // each part takes the place of the one before

    void UnlockPartsForLevel();

    // Which of the parts with these levels can be seen when a level is played.
    static std::vector<bool> FindVisible(const std::vector<int>& levels, int playedLevel, bool onlyOne);

protected:
    void Wake() override;

private:
    void OnGameStart();

    DESCRIBE(PartlyUpgradeUnlocker, (Component), (partsUnlockMap, OnlyOneIsActiveMode))
};
