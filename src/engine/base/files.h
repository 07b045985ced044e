#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files as whole texts, byte for byte.
class Files {
public:
    static std::optional<std::string> Read(const std::string& path);  // none also if it is there but can't be read
    // Written to a temporary file, flushed, and renamed: a reader sees the old text or the new one, never a part.
    // False if it couldn't be written.
    static bool Write(const std::string& path, std::string_view text);
    static bool Exists(const std::string& path);  // also if nobody may look
    static bool Rename(const std::string& from, const std::string& to);
    static bool CreateFolder(const std::string& path);  // and those above it
    static bool Remove(const std::string& path);
    // Names of the files in a folder, sorted, without those in folders below.
    static std::vector<std::string> List(const std::string& folder);
};

// The game's own data: everything under data/. Found without regard to case and, unless given, without extension:
// Resources::Find("configs/goalsconfigmanager", ".json") is data/Configs/GoalsConfigManager.json.
class Resources {
public:
    static std::optional<std::string> Find(std::string_view path, std::string_view extension = {});
    static std::optional<std::string> ReadText(std::string_view path, std::string_view extension = {});
    // Every file below a folder, as paths relative to data/.
    static std::vector<std::string> List(std::string_view folder, std::string_view extension);

    static void SetRoot(const std::string& folder);  // unless set, what QUENDALE_DATA says, or "data"
    static const std::string& Root();
};
