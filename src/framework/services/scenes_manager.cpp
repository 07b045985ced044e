/*
 * Makes one loading window that outlives scene changes and sends travel through it. Start has to
 * run before GoToScene, which needs that window; IsTravelling can be asked earlier.
 */
#include "framework/services/scenes_manager.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "framework/levels/goals_config.h"

REGISTER(LoadingScreen);
REGISTER(ScenesManager);

void ScenesManager::Start() {
    if (_loadWindow) return;
    _loadWindow = &Instantiate("ui/Loading");
    // Hidden at once, since IsTravelling takes an active window for a journey.
    _loadWindow->SetActive(false);
    _loadWindow->KeepOverScenes();
}

bool ScenesManager::IsTravelling() {
    const ScenesManager* scenes = Instance();
    return Scenes::IsLoading() || (scenes && scenes->_loadWindow && scenes->_loadWindow->IsActive());
}

void ScenesManager::GoToScene(const std::string& sceneName, Action<> onLoaded) {
    GoalsConfigManager::Reload();
    Instance()->_loadWindow->GetComponentInChildren<LoadingScreen>(true)->Show(sceneName, std::move(onLoaded));
}
