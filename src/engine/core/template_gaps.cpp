/*
 * Fills the gaps in template JSON and prepares the layout values that go into them. FillGaps walks
 * a node and hands its texts to FillText, which looks up each gap's path in the values. ReadLayout
 * loads a layout on top of the one it starts from, and AddOutline turns a box in pixels into world
 * units. A gap without a value and a layout without a file throw DataError.
 */
#include "engine/core/template_gaps.h"

#include <array>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/text.h"

namespace {

constexpr double PixelsPerUnit = 100;
constexpr Vec2 PictureSize{1920, 1080};

const Json* Find(const Json& values, const std::string& path) {
    const Json* found = &values;
    // "{}" therefore stands for all the values together.
    if (path.empty()) return found;
    for (const std::string& step : Split(path, '/')) {
        if (found->is_array() && !found->empty()) {
            // An index past the end gives the last entry: with three entries, "levels/7" becomes
            // index 2.
            found = &(*found)[std::min(found->size() - 1, static_cast<std::size_t>(std::atoi(step.c_str())))];
        } else if (found->is_object() && found->contains(step)) {
            found = &(*found)[step];
        } else {
            return nullptr;
        }
    }
    return found;
}

Json FillText(const std::string& text, const Json& values, const std::string& source) {
    std::string filled;
    for (std::size_t from = 0;;) {
        const std::size_t open = text.find('{', from), close = text.find('}', open);
        // Without an opening brace both searches end at npos, so this one test covers both. A
        // brace that isn't closed stays in the text.
        if (close == std::string::npos) return filled + text.substr(from);
        const std::string path = text.substr(open + 1, close - open - 1);
        const Json* value = Find(values, path);
        if (!value) throw DataError(source + ": nothing says what {" + path + "} is");
        // Keeps the value's JSON type, so a list stays a list. Inside a longer text a number is
        // written out: "shelf_{n}" with 3 becomes "shelf_3".
        if (open == 0 && close + 1 == text.size()) return *value;
        filled += text.substr(from, open - from) + (value->is_string() ? value->get<std::string>() : value->dump());
        // Goes on behind the gap in the text itself; gaps inside an inserted value are not filled
        // here.
        from = close + 1;
    }
}

// "drinks_1.svg" beside art/hotel/layout.json is the picture "art/hotel/drinks_1".
void NamePictures(Json& node, const std::string& folder) {
    constexpr std::string_view Picture = ".svg";
    if (node.is_structured())
        for (Json& member : node) NamePictures(member, folder);
    else if (node.is_string() && node.get_ref<const std::string&>().ends_with(Picture))
        node = folder + node.get<std::string>().substr(0, node.get_ref<const std::string&>().size() - Picture.size());
}

}  // namespace

Json FillGaps(const Json& node, const Json& values, const std::string& source) {
    if (node.is_string()) return FillText(node.get_ref<const std::string&>(), values, source);
    if (!node.is_structured()) return node;
    Json filled = node.is_array() ? Json::array() : Json::object();
    // A name is filled only if it starts with a brace, and its value must then be a text.
    for (const auto& [name, member] : node.items()) {
        if (node.is_array()) filled.push_back(FillGaps(member, values, source));
        else filled[name.starts_with('{') ? FillText(name, values, source).get<std::string>() : name] = FillGaps(member, values, source);
    }
    return filled;
}

Json ReadLayout(const std::string& path) {
    const std::optional<std::string> file = Resources::Find(path, ".json");
    if (!file) throw DataError("there is no layout data/" + path + ".json");
    Json layout = ParseJson(*Files::Read(*file), *file);
    // Done before the merge, as pictures are named relative to the file that lists them.
    NamePictures(layout, path.substr(0, path.rfind('/') + 1));
    if (!layout.contains("from")) return layout;
    Json original = ReadLayout(layout["from"]);
    // Members are replaced whole, the layout's own over the original's.
    original.update(layout);
    return original;
}

Vec2 PlaceInPicture(Vec2 pixel) { return {(pixel.x - PictureSize.x / 2) / 100, (PictureSize.y / 2 - pixel.y) / 100}; }

void AddOutline(Json& values) {
    if (!values.contains("box")) return;
    const auto box = values["box"].get<std::array<double, 4>>();
    const double middle = box[0] + box[2] / 2, sort = values.value("sort", box[1] + box[3]);
    if (!values.contains("foot")) values["foot"] = {middle, sort};
    const auto foot = values["foot"].get<std::array<double, 2>>();
    // With box [100, 200, 300, 400] and sort 550 the foot is at 250, 550. That gives pivot 0.5,
    // 0.125, size 3, 4, middle 0, 1.5 and feet 0.
    values["pivot"] = {(foot[0] - box[0]) / box[2], (box[1] + box[3] - foot[1]) / box[3]};
    values["size"] = {box[2] / PixelsPerUnit, box[3] / PixelsPerUnit};
    values["middle"] = {(middle - foot[0]) / PixelsPerUnit, (foot[1] - box[1] - box[3] / 2) / PixelsPerUnit};
    values["feet"] = (foot[1] - sort) / PixelsPerUnit;
}
