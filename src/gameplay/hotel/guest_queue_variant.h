#pragma once

#include <vector>

#include "engine/core/component.h"

// The places of a line that grows with its station.
class GuestQueueVariant : public Component {
public:
    struct PointCollection {
        std::vector<Ref<SceneObject>> queuePositions;  // the first one in front

        DESCRIBE(PointCollection, (), (queuePositions))
    };
    std::vector<PointCollection> queuePositionsVariants;  // by level

    const std::vector<Ref<SceneObject>>& GetUpgradeLevelPositions(int level) const { return queuePositionsVariants.at(level).queuePositions; }

    DESCRIBE(GuestQueueVariant, (Component), (queuePositionsVariants))
};
