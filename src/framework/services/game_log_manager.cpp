/*
 * Opens a log file named after the start time, appends stamped lines to it and trims the folder to
 * the newest few. Everything hangs on Wake, which decides once per run whether there is a file.
 */
#include "framework/services/game_log_manager.h"

#include "engine/base/date_time.h"
#include "engine/base/files.h"
#include "engine/core/register.h"
#include "framework/util/helper.h"
#include "profile/settings_node.h"

REGISTER(GameLogManager);

namespace {
constexpr std::size_t FilesKept = 3;
}

// Init comes first: it sets the name that DeleteOldFiles must spare, and the new file then counts
// among those kept. Old files are trimmed even when logging is off.
void GameLogManager::Wake() {
    DontDestroySingleton::Wake();
    Init();
    DeleteOldFiles();
}

void GameLogManager::Init() {
    EnableLogFiles = SettingsNode::FileLogsOn();
    if (!EnableLogFiles) return;
    _fileName = "GameLog-" + DeviceTime::Now().Format("yyyy.MM.dd.HH.mm.ss") + ".txt";
    _streamWriter.open(Helper::GetOurLogsSavesPath() + "/" + _fileName, std::ios::app);
    Write("GameLogManager inited");
}

void GameLogManager::Write(const std::string& message) {
    _streamWriter << DeviceTime::UtcNow().Format("MM/dd/yyyy HH:mm:ss") << " : " << message << '\n';
}

std::string GameLogManager::GetCurrentSessionLog() {
    // The stream buffers its lines, so without a flush the file read next could lack the latest
    // ones.
    _streamWriter.flush();
    return Files::Read(Helper::GetOurLogsSavesPath() + "/" + _fileName).value_or("");
}

// Names tell the time, so the oldest come first. This run's file stays, whatever the clock says.
void GameLogManager::DeleteOldFiles() const {
    const std::string folder = Helper::GetOurLogsSavesPath();
    const std::vector<std::string> files = Files::List(folder);
    // With 5 files the first two go and left ends at 3. A file that can't be removed doesn't lower
    // the count, so a later one goes instead.
    std::size_t left = files.size();
    for (const std::string& file : files)
        if (left > FilesKept && file != _fileName && Files::Remove(folder + "/" + file)) left--;
}
