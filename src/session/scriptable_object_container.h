#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Asset;

// What the level files of a hotel may name: the assets in some folders of data/, each by its name alone.
class ScriptableObjectContainer : public Component {
public:
    std::vector<std::string> _configsArray;  // the folders, set in the scene

    Asset* GetConfig(const std::string& name) const;  // or none

    DESCRIBE(ScriptableObjectContainer, (Component), (_configsArray))
};
