#pragma once

#include <string>

#include "engine/core/component.h"

// Keeps its object on a bone of the puppet above it, so that a hat nods with the head.
class BonePin : public Component {
public:
    std::string bone = "head";

protected:
    void LateUpdate() override;

private:
    DESCRIBE(BonePin, (Component), (bone))
};
