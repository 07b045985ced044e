// What the members of an interface layout make of a node (see Templates for all others):
//
//   box        x, y, width, height from the parent's upper left corner
//   anchor     what it keeps its distance to when the parent grows: "center" (usual), "top right" ..., or
//              "stretch", to one side only: "top stretch", "middle stretch" ...
//   part       a piece of art/interface, stretched by its cuts;  icon: one of its icons;  art: any picture in art/
//   fill       how much of it shows, 0 to 1, from the left; with "round": true clockwise from the top
//   text       {key, en, size, color, edge, align}: the term of the translation, and what it says in English
//   character  {who, pose, mood, left, prop}: a puppet; the box holds its 320 x 260 picture
//   alpha      of all that lies in it;  angle: degrees, clockwise;  clip: what lies in it ends at its edges
//   scale      how much larger everything in it is than its own numbers say
//   over       the layout that lies behind, when the layout is looked at alone

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

namespace {

// The surfaces that things lie on. A tap on one of them is meant for nothing behind it; whatever else answers to taps
// has a component that says so.
constexpr std::array<std::string_view, 7> Surfaces{"panel", "card", "header", "dim", "tooltip", "speech", "shop_"};

template <class T>
T& Get(SceneObject& object) {
    T* component = object.GetComponent<T>();
    return component ? *component : object.AddComponent<T>();
}

template <class T>
T Read(const Json& value, Reading& reading) {
    T result{};
    ValueTypeOf<T>().Read(&result, value, reading);
    return result;
}

void ReadBox(SceneObject& object, const Json& value, const Json& node, Reading& reading) {
    const auto [x, y, width, height] = Read<std::array<float, 4>>(value, reading);
    const std::string anchor = node.value("anchor", "center");
    const auto has = [&](std::string_view word) { return anchor.find(word) != std::string::npos; };

    // Along each axis the rectangle keeps its distance to the beginning, the middle or the end, or grows.
    Vec2 low{has("left") ? 0 : has("right") ? 1 : 0.5f, has("top") ? 1 : has("bottom") ? 0 : 0.5f};
    Vec2 high = low;
    if (has("stretch")) {
        if (low.x == 0.5f) low.x = 0, high.x = 1;
        if (low.y == 0.5f && !has("middle")) low.y = 0, high.y = 1;
    }

    RectTransform& rect = Get<RectTransform>(object);
    const SceneObject* parent = object.Parent();
    const Vec2 around = parent && parent->Rect() ? parent->Rect()->Size() : RectTransform::ReferenceSize;
    const Vec2 corner{x, around.y - y - height};
    rect.SetAnchors(low, high);
    rect.SetOffsets(corner - around * low, corner + Vec2{width, height} - around * high);
}

Image& ReadPicture(SceneObject& object, const std::string& path, const Json& node, Reading& reading) {
    Image& image = Get<Image>(object);
    image.sprite = Assets::Load<Picture>(path);
    if (!image.sprite) reading.Fail("there is no picture data/" + path);
    image.fillAmount = node.value("fill", 1.f);
    image.round = node.value("round", false);
    image.finest = node.value("finest", 1.f);
    return image;
}

void ReadPart(SceneObject& object, const Json& value, const Json& node, Reading& reading) {
    const std::string part = Read<std::string>(value, reading);
    Image& image = ReadPicture(object, "art/interface/" + part, node, reading);
    image.catchesTaps = std::any_of(Surfaces.begin(), Surfaces.end(), [&](std::string_view surface) { return part.starts_with(surface); });
}

void ReadIcon(SceneObject& object, const Json& value, const Json& node, Reading& reading) {
    ReadPicture(object, "art/interface/icons/" + Read<std::string>(value, reading), node, reading).keepsShape = true;
}

void ReadArt(SceneObject& object, const Json& value, const Json& node, Reading& reading) {
    const std::string file = Read<std::string>(value, reading);
    Image& image = ReadPicture(object, "art/" + file.substr(0, file.rfind('.')), node, reading);
    image.keepsShape = true;
    image.catchesTaps = true;
}

void ReadCharacter(SceneObject& object, const Json& value, const Json&, Reading& reading) {
    const std::map<std::string, const char*> fieldOf{{"who", "character"}, {"pose", "animation"}, {"mood", "mood"}, {"prop", "thing"}, {"left", "facesLeft"}};
    Json fields = Json::object();
    for (const auto& [name, member] : value.items()) {
        const auto field = fieldOf.find(name);
        if (field == fieldOf.end()) reading.Fail("a character has no member " + name);
        fields[field->second] = member;
    }
    ReadFields(TypeOf<Puppet>(), &object.AddComponent<Puppet>(), fields, reading);
}

void ReadText(SceneObject& object, const Json& value, const Json&, Reading& reading) {
    Text& text = Get<Text>(object);
    for (const auto& [name, member] : value.items()) {
        const Reading::Step step(reading, name);
        if (name == "size") text.size = Read<float>(member, reading);
        else if (name == "color") text.color = Read<Color>(member, reading);
        else if (name == "edge") text.edge = Read<Color>(member, reading);
        else if (name == "align") text.align = Read<std::string>(member, reading) == "left" ? TextStyle::Align::Left : member == "right" ? TextStyle::Align::Right : TextStyle::Align::Center;
        else if (name != "en" && name != "key") reading.Fail("a text has no member of this name");
    }
    text.SetTemplateText(value.value("en", ""), value.value("key", ""));
}

void ReadAlpha(SceneObject& object, const Json& value, const Json&, Reading& reading) { Get<CanvasGroup>(object).alpha = Read<float>(value, reading); }
void ReadAngle(SceneObject& object, const Json& value, const Json&, Reading& reading) { object.SetLocalRotation(-Read<float>(value, reading)); }

void ReadClip(SceneObject& object, const Json& value, const Json&, Reading& reading) {
    if (Read<bool>(value, reading)) Get<Mask>(object);
}

// Read together with another member, or only of use to those who look at a layout alone.
void ReadNothing(SceneObject&, const Json&, const Json&, Reading&) {}

[[maybe_unused]] const bool registered = [] {
    for (const auto& [name, read] : std::initializer_list<std::pair<const char*, Templates::ReadMember>>{
             {"box", ReadBox}, {"part", ReadPart}, {"icon", ReadIcon}, {"art", ReadArt}, {"character", ReadCharacter}, {"text", ReadText}, {"alpha", ReadAlpha},
             {"angle", ReadAngle}, {"clip", ReadClip}, {"anchor", ReadNothing}, {"fill", ReadNothing}, {"round", ReadNothing}, {"finest", ReadNothing},
             {"scale", ReadNothing}, {"over", ReadNothing}})
        Templates::AddMember(name, read);
    return true;
}();

}  // namespace
