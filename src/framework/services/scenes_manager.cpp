#include "framework/services/scenes_manager.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "framework/levels/goals_config.h"

REGISTER(LoadingScreen);
REGISTER(ScenesManager);

void ScenesManager::Start() {
    if (_loadWindow) return;
    _loadWindow = &Instantiate("ui/Loading");
    _loadWindow->SetActive(false);
    _loadWindow->KeepOverScenes();
}

void ScenesManager::GoToScene(const std::string& sceneName, Action<> onLoaded) {
    GoalsConfigManager::Reload();
    Instance()->_loadWindow->GetComponentInChildren<LoadingScreen>(true)->Show(sceneName, std::move(onLoaded));
}
