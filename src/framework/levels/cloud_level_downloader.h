#pragma once

#include <string>

#include "engine/core/bind.h"
#include "profile/firebase_storage_manager.h"
#include "shared/level_difficulty.h"

// Fetches level files from the cloud.
class CloudLevelDownloader {
public:
    // Takes the folder of this version of the game, or the developers'. Each hotel does that when it opens.
    static void Init();

    // A level of a scene; the time limit is in milliseconds.
    static void Download(const std::string& scene, LevelDifficulty difficulty, const std::string& levelName, Action<const std::string&> completeHandler,
                         Action<FirebaseStorageManager::Failure> failHandler, int timeOut);
    static void Download(const std::string& filePath, Action<const std::string&> completeHandler, Action<FirebaseStorageManager::Failure> failHandler,
                         int timeOut);
};
