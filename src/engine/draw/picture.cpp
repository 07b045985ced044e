/*
 * Loads pictures without making their pixels. ReadFile, the loader that is registered for them,
 * takes the size from the head of the file, and the cuts and holds from the parts.json of its
 * folder, which is read once and then remembered. Dyed puts copies with other colours among the
 * assets, under a name made of path and look.
 */
#include "engine/draw/picture.h"

#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/text.h"

REGISTER(Picture);

namespace {

// The number that stands in an attribute of the file's first element.
std::optional<float> Attribute(std::string_view svg, std::string_view name) {
    const std::size_t start = svg.find("<svg");
    if (start == std::string_view::npos) return std::nullopt;
    // Ends with the first element, so that the width of a shape further down isn't taken for that
    // of the picture.
    const std::string_view element = svg.substr(start, svg.find('>', start) - start);
    // The space in front keeps "stroke-width" from passing for "width".
    const std::size_t at = element.find(" " + std::string(name) + "=\"");
    if (at == std::string_view::npos) return std::nullopt;
    float value = 0;
    if (ReadNumber(element.substr(at + name.size() + 3), value).ec != std::errc()) return std::nullopt;
    return value;
}

int BigEndian(std::string_view bytes) {
    int value = 0;
    // Without the cast a byte above 127 would be negative and set all the higher bits. 0, 0, 1, 64
    // gives 320.
    for (const char byte : bytes) value = value << 8 | static_cast<unsigned char>(byte);
    return value;
}

Vec2 SizeOf(const std::string& file) {
    const std::string content = Files::Read(file).value_or("");
    // A PNG has its width at byte 16 and its height at byte 20. A file that can't be read counts
    // as empty and ends in the error below.
    if (content.starts_with("\x89PNG") && content.size() > 24)
        return {static_cast<float>(BigEndian({content.data() + 16, 4})), static_cast<float>(BigEndian({content.data() + 20, 4}))};
    const std::optional<float> width = Attribute(content, "width"), height = Attribute(content, "height");
    if (!width || !height || *width <= 0 || *height <= 0) throw DataError(file + ": a picture needs a width and a height");
    return {*width, *height};
}

// What a folder's parts.json says of its pictures, by folder.
const Json& PartsOf(const std::string& folder) {
    static std::map<std::string, Json> known;
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { known.clear(); });
    // A folder without the file is remembered as well, with nothing in it. Entries of a map don't
    // move, so the reference holds until a reset.
    const auto [found, isNew] = known.try_emplace(folder, Json::object());
    if (const std::string file = folder + "/parts.json"; isNew && Files::Exists(file)) found->second = ParseJson(*Files::Read(file), file).at("parts");
    return found->second;
}

}  // namespace

const bool Picture::registered = Assets::AddLoader(TypeOf<Picture>, ReadFile);

std::unique_ptr<Asset> Picture::ReadFile(const std::string& file) {
    auto picture = std::make_unique<Picture>();
    picture->file = file;
    picture->size = SizeOf(file);

    const std::size_t slash = file.rfind('/'), dot = file.rfind('.');
    const Json& parts = PartsOf(file.substr(0, slash));
    // For "art/interface/panel.svg" this looks up "panel" in what is known of "art/interface".
    const auto part = parts.find(file.substr(slash + 1, dot - slash - 1));
    if (part == parts.end()) return picture;
    if (part->contains("cuts")) {
        const auto cuts = part->at("cuts").get<std::array<float, 4>>();
        picture->cuts = {cuts[0], cuts[1], cuts[2], cuts[3]};
    }
    if (part->contains("holds")) picture->holds = part->at("holds").get<decltype(picture->holds)>();
    return picture;
}

Picture* Picture::Dyed(const std::string& path, const std::string& look, const Dyes& dyes) {
    const std::string name = path + " " + look;
    // The dyes aren't compared here, so one look must stand for the same dyes at each call.
    if (Picture* const known = Assets::Load<Picture>(name)) return known;
    const Picture* const plain = Assets::Load<Picture>(path);
    if (!plain) return nullptr;
    // Read anew, so that the copy has its own size, cuts and holds. The dyes are only noted; they
    // are applied when pixels are made.
    std::unique_ptr<Asset> copy = ReadFile(plain->file);
    static_cast<Picture&>(*copy).dyes = dyes;
    Assets::Add(std::move(copy), name);
    return Assets::Load<Picture>(name);
}

Picture* Picture::Icon(const std::string& name) { return Assets::Load<Picture>("art/interface/icons/" + name); }
