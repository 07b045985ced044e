/*
 * Keeps one of several options chosen and builds the list to choose from anew whenever it opens.
 * Open hangs a tree of objects below the dropdown, in which a button per option leads to Choose,
 * and from there to SetValue. `list` tells whether that tree is there, so closing twice does no
 * harm. SetOptions may move the value without running the handlers; SetValue runs them.
 */
#include "engine/ui/dropdown.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

REGISTER(Dropdown);

namespace {

constexpr int MostRows = 6;       // the rest is scrolled to
constexpr int AboveWindows = 100;  // the list's sorting order

RectTransform& AddRect(const char* name, SceneObject& parent, Vec2 size, Vec2 position) {
    RectTransform& rect = SceneObject::Create(name, &parent).AddComponent<RectTransform>();
    rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(position);
    return rect;
}

}  // namespace

void Dropdown::Wake() {
    if (!caption) caption = Object().GetComponentInChildren<Text>(true);
    Show();
}

void Dropdown::Disabled() {
    Selectable::Disabled();
    Close();
}

void Dropdown::SetOptions(std::vector<std::string> newOptions) {
    options = std::move(newOptions);
    // Keeps `options[value]` valid: value 5 with three new options becomes 2. Without options the
    // upper bound is 0 instead of -1, since clamp needs its bounds in order.
    value = std::clamp(value, 0, std::max(static_cast<int>(options.size()) - 1, 0));
    Show();
}

void Dropdown::SetValue(int index) {
    if (index == value || index < 0 || index >= static_cast<int>(options.size())) return;
    value = index;
    Show();
    onValueChanged(value);
}

void Dropdown::Show() {
    if (caption && !options.empty()) caption->SetText(options[value]);
}

void Dropdown::Choose(int index) {
    // Closing comes first, so handlers that SetValue runs find `list` empty already.
    Close();
    SetValue(index);
}

void Dropdown::Close() {
    if (list) list->Destroy();
    list = nullptr;
}

void Dropdown::Open() {
    // The caption is needed because the rows copy its size and colour.
    if (list || options.empty() || !caption) return;
    const Vec2 row = Object().Rect()->Size();
    // Ten options in rows of 40 give a visible height of 240 and a whole of 400.
    const float height = row.y * static_cast<float>(std::min<std::size_t>(options.size(), MostRows)), whole = row.y * static_cast<float>(options.size());

    // A canvas of its own, whose whole screen closes the list.
    RectTransform& top = AddRect("dropdown list", Object(), {RectTransform::ReferenceSize * 4}, {});
    list = &top.Object();
    Canvas& canvas = list->AddComponent<Canvas>();
    canvas.overrideSorting = true;
    canvas.sortingOrder = AboveWindows;
    list->AddComponent<Button>().Add(Bind<&Dropdown::Close>(this));

    // Below the box, or above it where the screen ends.
    const float below = -(row.y + height) / 2;
    const bool fitsBelow = Object().WorldTransform().Apply({0, below - height / 2}).y > -RectTransform::ReferenceSize.y / 2 * RectTransform::WorldUnit;
    RectTransform& panel = AddRect("panel", *list, {row.x, height + 24}, {0, fitsBelow ? below : -below});
    Image& back = panel.Object().AddComponent<Image>();
    back.SetSprite("art/interface/card");
    // Otherwise a tap beside the rows would reach the button behind and close the list.
    back.catchesTaps = true;
    RectTransform& view = AddRect("view", panel.Object(), {row.x - 16, height}, {});
    view.Object().AddComponent<Mask>();
    // Starts with its top at the view's top: (240 - 400) / 2 = -80, plus half of 400, is 120, half
    // the view's height.
    RectTransform& content = AddRect("content", view.Object(), {row.x - 16, whole}, {0, (height - whole) / 2});
    view.Object().AddComponent<ScrollView>();

    for (int i = 0; i < static_cast<int>(options.size()); i++) {
        // Counted from the top: of ten rows of 40 the first lies at 180, the last at -180.
        RectTransform& option = AddRect(options[i].c_str(), content.Object(), {row.x - 16, row.y}, {0, whole / 2 - row.y * (static_cast<float>(i) + 0.5f)});
        option.Object().AddComponent<Button>().Add(Bind<&Dropdown::Choose>(this, i));
        Text& text = AddRect("text", option.Object(), {row.x - 60, row.y}, {}).Object().AddComponent<Text>();
        text.SetText(options[i]);
        text.size = caption->size;
        text.color = caption->color;
        text.align = TextStyle::Align::Left;
    }
}
