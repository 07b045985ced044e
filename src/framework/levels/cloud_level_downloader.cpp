/*
 * Builds the cloud path of a level file and passes it, with both handlers and the time limit, to
 * FirebaseStorageManager. Init must run before the first Download, as the folder is empty until
 * then and the path would begin with a slash.
 */
#include "framework/levels/cloud_level_downloader.h"

#include "engine/base/application.h"
#include "engine/core/enums.h"
#include "framework/services/game_prefs.h"

namespace {
std::string levelsDirectory;
}

// The version belongs to the second choice alone: "Levels/dev" has no folder per version.
void CloudLevelDownloader::Init() { levelsDirectory = GamePrefs::UseDevConfigTests() ? "Levels/dev" : "Levels/prod/" + Application::Version(); }

void CloudLevelDownloader::Download(const std::string& scene, LevelDifficulty difficulty, const std::string& levelName, Action<const std::string&> completeHandler,
                                    Action<FirebaseStorageManager::Failure> failHandler, int timeOut) {
    // Difficulty is a folder of its own: scene "Inn", Starting and level "L1" give
    // "Inn/Starting/L1.json".
    Download(scene + "/" + EnumName(difficulty) + "/" + levelName + ".json", std::move(completeHandler), std::move(failHandler), timeOut);
}

void CloudLevelDownloader::Download(const std::string& filePath, Action<const std::string&> completeHandler, Action<FirebaseStorageManager::Failure> failHandler,
                                    int timeOut) {
    FirebaseStorageManager::Instance().DownloadCloudFile(levelsDirectory + "/" + filePath, std::move(completeHandler), std::move(failHandler), timeOut);
}
