#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/enums.h"
#include "engine/core/geometry.h"
#include "shared/level_goal_type.h"

class RectTransform;
class ScrollView;

enum class ScrollRestriction { None, Vertical, Horizontal };

// Small services for the whole game.
class Helper {
public:
    // Paths in the folder that the game keeps between runs.
    static std::string GetDataDirPath(const std::string& relativePath);   // of a folder, which is made
    static std::string GetDataFilePath(const std::string& relativePath);  // of a file, whose folder is made
    static std::string GetOurLogsSavesPath() { return GetDataDirPath("OSTREL_logs"); }

    // Files are written ciphered on a device and plain inside the editor. Both are read everywhere.
    static bool WriteFile(const std::string& filePath, std::string_view content);
    static std::optional<std::string> ReadFile(const std::string& filePath);   // none if it is missing or empty
    static std::optional<std::string> LoadBuiltFile(const std::string& path);  // of the game's own data, without extension
    static std::string TryDecryptFile(std::string text);                       // a JSON object stays as it is

    // The element after the current one; after the last one, or one that isn't there, comes the first. None for an empty list.
    template <class List>
    static auto GetNext(const List& list, const typename List::value_type& current) -> std::optional<typename List::value_type> {
        if (list.empty()) return std::nullopt;
        const auto found = std::ranges::find(list, current);
        return found == list.end() || std::next(found) == list.end() ? list.front() : *std::next(found);
    }

    // The value of that name or number; the one numbered 0, with an error in the log, if there is none.
    template <class E>
    static E ParseEnum(std::string_view text, bool ignoreCase) {
        if (const std::optional<E> value = ::ParseEnum<E>(text, ignoreCase)) return *value;
        LogNoEnum(text, typeid(E));
        return E{};
    }

    static LevelGoalType ConvertLevelGoalTypeFromConfig(LevelPossibleMainGoal goal);

    // A way from one point to another over a third one, which lies so far along it (0 to 1) and so far to its left.
    static std::array<Vec2, 3> CreateCurve(Vec2 from, Vec2 to, float percent, float difference);

    // Where the content of a scroll view has to lie so that a child of it is seen; along one axis alone if restricted.
    static Vec2 ScrollResultPosition(const ScrollView& view, const RectTransform& child, ScrollRestriction restriction);
    static void ScrollTo(const ScrollView& view, const RectTransform& child, ScrollRestriction restriction);

    static std::string GetPlatformVersion();

private:
    static void LogNoEnum(std::string_view text, const std::type_info& type);
};
