/*
 * Offers stateless services for files, scroll views, curves and level goals. Text passes through
 * the cipher when it is written on a device, and on reading its first visible character decides
 * whether it has to pass through again, so plain and ciphered files share one path.
 */
#include "framework/util/helper.h"

#include <boost/core/demangle.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/scene_object.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "profile/encryption_manager.h"

std::string Helper::GetDataDirPath(const std::string& relativePath) {
    const std::string path = Application::PersistentDataPath() + "/" + relativePath;
    Files::CreateFolder(path);
    return path;
}

std::string Helper::GetDataFilePath(const std::string& relativePath) {
    const std::string path = Application::PersistentDataPath() + "/" + relativePath;
    // For "saves/a.json" this makes the folder "saves". The slash joined in above guarantees that
    // rfind finds one.
    Files::CreateFolder(path.substr(0, path.rfind('/')));
    return path;
}

bool Helper::WriteFile(const std::string& filePath, std::string_view content) {
    return Files::Write(filePath, Application::IsEditor() ? std::string(content) : EncryptionManager::EncryptDecryptString(content));
}

std::optional<std::string> Helper::ReadFile(const std::string& filePath) {
    std::optional<std::string> text = Files::Read(filePath);
    if (!text || text->empty()) return std::nullopt;
    return TryDecryptFile(std::move(*text));
}

std::optional<std::string> Helper::LoadBuiltFile(const std::string& path) {
    std::optional<std::string> text = Resources::ReadText(path, ".json");
    return text ? std::optional(TryDecryptFile(std::move(*text))) : std::nullopt;
}

// A ciphered object doesn't begin with a brace. Whoever parses the text says what is wrong in it.
std::string Helper::TryDecryptFile(std::string text) {
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    // Only an object counts as plain. A JSON array, or text of nothing but blanks, would be sent
    // through the cipher, so plain files must have an object at the top.
    const bool isPlain = start != std::string::npos && text[start] == '{';
    return isPlain ? text : EncryptionManager::EncryptDecryptString(text);
}

LevelGoalType Helper::ConvertLevelGoalTypeFromConfig(LevelPossibleMainGoal goal) {
    switch (goal) {
        case LevelPossibleMainGoal::GetLikes:     return LevelGoalType::GetLikes;
        case LevelPossibleMainGoal::GetStars:     return LevelGoalType::GetStars;
        case LevelPossibleMainGoal::CheckIn:      return LevelGoalType::CheckIn;
        case LevelPossibleMainGoal::CheckInColor: return LevelGoalType::CheckInColor;
        // A goal without a case of its own passes for GetGold silently, so a new one has to be
        // added above.
        default:                                  return LevelGoalType::GetGold;
    }
}

std::array<Vec2, 3> Helper::CreateCurve(Vec2 from, Vec2 to, float percent, float difference) {
    const Vec2 way = to - from;
    const float length = way.Length();
    // Two equal points have no direction; the zero vector avoids a division by zero and puts all
    // three points in one place.
    const Vec2 left = length > 0 ? Vec2{-way.y, way.x} / length : Vec2{};
    // From (0, 0) to (10, 0) with percent 0.5 and difference 2, the middle point is (5, 2). A
    // negative difference puts it on the right; only percent is clamped.
    return {from, from + way * std::clamp(percent, 0.0f, 1.0f) + left * difference, to};
}

Vec2 Helper::ScrollResultPosition(const ScrollView& view, const RectTransform& child, ScrollRestriction restriction) {
    // Comes first, so that the child's position read below belongs to the current layout.
    LayoutController::Rebuild(*view.content);
    const Vec2 place = -(view.viewport->Object().LocalPosition() + child.Object().LocalPosition());
    // The restriction names the axis that is held at 0. With the viewport at (0, 0) and the child
    // at (40, -300), Horizontal gives (0, 300) and Vertical gives (-40, 0).
    return {restriction == ScrollRestriction::Horizontal ? 0 : place.x, restriction == ScrollRestriction::Vertical ? 0 : place.y};
}

void Helper::ScrollTo(const ScrollView& view, const RectTransform& child, ScrollRestriction restriction) {
    view.content->Object().SetLocalPosition(ScrollResultPosition(view, child, restriction));
}

std::string Helper::GetPlatformVersion() { return "android; " + Application::Version(); }

void Helper::LogNoEnum(std::string_view text, const std::type_info& type) {
    LogError("Not valid value: " + std::string(text) + " for enum: " + boost::core::demangle(type.name()));
}
