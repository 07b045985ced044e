#pragma once

#include <string>

#include "engine/core/bind.h"
#include "framework/core/dont_destroy_singleton.h"

// Lies over everything while a scene is on its way, and brings it.
class LoadingScreen : public Component {
public:
    virtual void Show(std::string sceneName, Action<> onLoaded) = 0;

    DESCRIBE(LoadingScreen, (Component), ())
};

// The one way to another hotel: over the loading screen, which outlives all scenes.
class ScenesManager : public DontDestroySingleton<ScenesManager> {
public:
    // A scene is on its way, or the loading screen still lies over it.
    static bool IsTravelling();

    // Calls back once the scene is there. One in which the player is already begins anew.
    static void GoToScene(const std::string& sceneName, Action<> onLoaded = {});

protected:
    void Start() override;

private:
    Ref<SceneObject> _loadWindow;

    DESCRIBE(ScenesManager, (Component), (_loadWindow))
};
