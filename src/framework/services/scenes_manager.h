#pragma once

#include <string>

#include "engine/core/bind.h"

// Changes scenes behind the loading window.
class ScenesManager {
public:
    static void GoToScene(const std::string& sceneName, bool force, Action<> onLoaded);
};
