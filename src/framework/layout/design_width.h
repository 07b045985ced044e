#pragma once

#include "engine/core/component.h"

// What lies side by side on a panel needs the width that it was designed for: where less is left, the panel is drawn smaller.
class DesignWidth : public Component {
protected:
    void Wake() override;

    DESCRIBE(DesignWidth, (Component), ())
};
