#pragma once

#include <fstream>
#include <string>

#include "framework/core/dont_destroy_singleton.h"

// A log file of this run, if the player's settings ask for one. The files of the last three runs are kept.
class GameLogManager : public DontDestroySingleton<GameLogManager> {
public:
    bool EnableLogFiles = false;

    // One line, with the time; nothing while there is no file.
    void Log(const std::string& objectName, const std::string& message) { if (EnableLogFiles) Write("[" + objectName + "] : " + message); }
    std::string GetCurrentSessionLog();  // all of it so far

protected:
    void Wake() override;

private:
    void Init();
    void Write(const std::string& message);
    void DeleteOldFiles() const;

    std::string _fileName;
    std::ofstream _streamWriter;

    DESCRIBE(GameLogManager, (Component), (EnableLogFiles))
};
