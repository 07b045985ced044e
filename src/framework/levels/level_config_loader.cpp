#include "framework/levels/level_config_loader.h"

#include "engine/base/log.h"
#include "framework/levels/catalogue_variants.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_prefs.h"
#include "framework/util/helper.h"
#include "profile/firebase_storage_manager.h"

namespace {
constexpr int TimeLimit = 5000;  // milliseconds
}

void LevelConfigLoader::LoadLevelConfig(const std::string& configPath, Action<> onConfigReady) {
    LogInfo("Level config: Loading - " + configPath);
    const std::string folder = GamePrefs::UseDevConfigTests() ? "LevelConfig/dev/" : "LevelConfig/prod/";
    const Request request{++requests, configPath, std::move(onConfigReady)};
    FirebaseStorageManager::Instance().DownloadCloudFile(folder + configPath + ".json", Bind<&LevelConfigLoader::OnDownloaded>(this, request),
                                                         Bind<&LevelConfigLoader::OnFailed>(this, request), TimeLimit);
}

// A slow answer doesn't undo what was asked for later.
void LevelConfigLoader::OnDownloaded(Request request, const std::string& text) {
    if (request.number < applied) return request.onReady();
    if (!LevelConfigManager::Instance()->ParseLevelConfig(Helper::TryDecryptFile(text))) return OnFailed(request);
    LogInfo("Level config: Applied REMOTE");
    Finish(request);
}

// A variant without a copy of its own is the same as the game's own catalogue.
void LevelConfigLoader::OnFailed(Request request) {
    if (request.number < applied) return request.onReady();
    std::optional<std::string> text = MakeCatalogueVariant(request.path);
    if (!text) text = Helper::LoadBuiltFile(LevelConfigManager::ResourcesFolder());
    if (text && LevelConfigManager::Instance()->ParseLevelConfig(*text)) {
        LogInfo("Level config: Applied INTERNAL");
        Finish(request);
    } else {
        LogError("Level config: there is no sound copy of " + request.path + ", the last one stays");
        request.onReady();
    }
}

void LevelConfigLoader::Finish(const Request& request) {
    applied = request.number;
    currentActiveConfig = request.path.substr(request.path.rfind('/') + 1);
    request.onReady();
}
