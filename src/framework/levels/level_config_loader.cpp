#include "framework/levels/level_config_loader.h"

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "framework/levels/catalogue_variants.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_prefs.h"
#include "framework/util/helper.h"

namespace {

using Failure = FirebaseStorageManager::Failure;

constexpr int TimeLimit = 5000;  // milliseconds

// The last sound catalogue that came, as the game's own one may have fewer levels. A new version brings a newer one itself,
// so the file's last line says which one has written it.
std::string LastLine() { return "\n" + Application::Version(); }

void Keep(const std::string& file, const std::string& text) {
    Jobs::RunInOrder([path = Helper::GetDataFilePath(file), kept = text + LastLine()] { Helper::WriteFile(path, kept); });
}

std::optional<std::string> ReadKept(const std::string& file) {
    std::optional<std::string> text = Helper::ReadFile(Helper::GetDataFilePath(file));
    if (!text || !text->ends_with(LastLine())) return std::nullopt;
    text->resize(text->size() - LastLine().size());
    return text;
}

void Forget(const std::string& file) {
    Jobs::RunInOrder([path = Helper::GetDataFilePath(file)] { Files::Remove(path); });
}

}  // namespace

void LevelConfigLoader::LoadLevelConfig(const std::string& configPath, Action<> onConfigReady) {
    LogInfo("Level config: Loading - " + configPath);
    const std::string file = (GamePrefs::UseDevConfigTests() ? "LevelConfig/dev/" : "LevelConfig/prod/") + configPath + ".json";
    const Request request{++requests, configPath, file, std::move(onConfigReady)};
    FirebaseStorageManager::Instance().DownloadCloudFile(file, Bind<&LevelConfigLoader::OnDownloaded>(this, request),
                                                         Bind<&LevelConfigLoader::OnFailed>(this, request), TimeLimit);
}

// A slow answer doesn't undo what was asked for later.
void LevelConfigLoader::OnDownloaded(Request request, const std::string& text) {
    if (request.number < applied) return request.onReady();
    const std::string catalogue = Helper::TryDecryptFile(text);
    if (!Apply(request, catalogue, "REMOTE")) return OnFailed(request, Failure::Refused);
    Keep(request.file, catalogue);
    request.onReady();
}

// A variant without a copy of its own is the same as the game's own catalogue.
void LevelConfigLoader::OnFailed(Request request, Failure failure) {
    if (request.number < applied) return request.onReady();
    std::optional<std::string> kept;
    if (failure == Failure::NotFound) Forget(request.file);
    else kept = ReadKept(request.file);
    if (!Apply(request, kept, "KEPT")) {
        std::optional<std::string> text = MakeCatalogueVariant(request.path);
        if (!text) text = Helper::LoadBuiltFile(LevelConfigManager::ResourcesFolder());
        if (!Apply(request, text, "INTERNAL")) LogError("Level config: there is no sound copy of " + request.path + ", the last one stays");
    }
    request.onReady();
}

// False if it isn't sound, or if there is none.
bool LevelConfigLoader::Apply(const Request& request, const std::optional<std::string>& text, const char* source) {
    if (!text || !LevelConfigManager::Instance()->ParseLevelConfig(*text)) return false;
    LogInfo(std::string("Level config: Applied ") + source);
    applied = request.number;
    currentActiveConfig = request.path.substr(request.path.rfind('/') + 1);
    return true;
}
