#pragma once

#include <string>

#include "engine/core/bind.h"
#include "framework/core/singleton_instance.h"
#include "profile/firebase_storage_manager.h"

// Fetches variants of the level catalogue from the cloud. Without a connection, or if what comes isn't sound, the last
// sound one takes its place, or else the game's own copy of the variant.
class LevelConfigLoader : public Tracked, public SingletonInstance<LevelConfigLoader> {
public:
    static constexpr const char* DEFAULT_LEVEL_CONFIG_PATH = "DefaultConfig/LevelConfigManager";

    // The callback always comes, when there is nothing more to wait for.
    void LoadDefaultConfig(Action<> onConfigReady) { LoadLevelConfig(DEFAULT_LEVEL_CONFIG_PATH, std::move(onConfigReady)); }
    void LoadLevelConfig(const std::string& configPath, Action<> onConfigReady);

    std::string currentActiveConfig = "LevelConfigManager";  // the name of the variant in force, for analytics

private:
    struct Request {
        int number;
        std::string path;  // of the variant
        std::string file;  // in the cloud, and of the copy that is kept
        Action<> onReady;
    };
    void OnDownloaded(Request request, const std::string& text);
    void OnFailed(Request request, FirebaseStorageManager::Failure failure);
    bool Apply(const Request& request, const std::optional<std::string>& text, const char* source);

    int requests = 0;
    int applied = 0;  // the number of the request whose catalogue is in force
};
