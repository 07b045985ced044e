// What a script does with the interface: tap, back, language, open.

#include <map>
#include <nlohmann/json.hpp>

#include "app/finger.h"
#include "app/script_player.h"
#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/localization.h"
#include "engine/ui/pointing.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/windows/base_window.h"
#include "ui/costly.h"

namespace {

// "play" or "level_start/play"; a copy counts by the name of its original.
bool IsCalled(const SceneObject& object, std::string_view name) {
    const std::size_t slash = name.rfind('/');
    const std::string_view last = slash == std::string_view::npos ? name : name.substr(slash + 1);
    std::string_view own = object.Name();
    if (own.ends_with("(Clone)")) own.remove_suffix(std::string_view("(Clone)").size());
    if (own != last) return false;
    return slash == std::string_view::npos || (object.Parent() && IsCalled(*object.Parent(), name.substr(0, slash)));
}

Vec2 FindByName(const std::string& name) {
    bool isCovered = false;
    for (const Component* component : Scenes::FindAll<Component>()) {
        const SceneObject& object = component->Object();
        if (object.Components().front() != component || !IsCalled(object, name)) continue;
        if (const std::optional<Vec2> place = Finger::FindPlace(object)) return *place;
        isCovered |= Finger::Outline(object).has_value();
    }
    throw ScriptError(isCovered ? "something else lies over it" : "there is nothing of this name to tap");
}

// Whoever calls a button by its name has read it.
bool IsStillBeingRead(Vec2 place) {
    const SceneObject* target = Pointing::ElementAt(place);
    const Costly* button = target ? target->GetComponentInParents<Costly>() : nullptr;
    return button && button->IsResting();
}

void Tap(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.size() == 2) {
        // Points of the window count from its upper left corner.
        const std::optional<float> x = NumberFrom<float>(arguments[0]), y = NumberFrom<float>(arguments[1]);
        if (x && y) return player.Touch({*x, static_cast<float>(Screen::Height()) - *y});
    }
    if (arguments.empty()) throw ScriptError("takes a name, or a point of the window");
    const std::string name = Join(arguments, " ");
    while (IsStillBeingRead(FindByName(name))) player.RunFrame();
    player.Touch(FindByName(name));
}

void Back(ScriptPlayer& player, const Arguments&) {
    Input::PressBack();
    player.RunFrame();
}

// A finger goes over the top of the screen, where windows have their titles.
void Swipe(ScriptPlayer& player, const Arguments& arguments) {
    static const std::map<std::string, Vec2> ways{{"up", {0, 1}}, {"down", {0, -1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    const auto way = arguments.size() == 1 ? ways.find(arguments[0]) : ways.end();
    if (way == ways.end()) throw ScriptError("up, down, left or right");
    const float height = static_cast<float>(Screen::Height());
    const Vec2 title{static_cast<float>(Screen::Width()) / 2, height * 0.88f};
    Input::TouchBegins(0, title);
    player.RunFrame();
    Input::TouchMoves(0, title + way->second * (height / 20));
    player.RunFrame();
    Input::TouchEnds(0);
    player.RunFrame();
}

// In place of what stands in the field that was tapped last.
void Type(ScriptPlayer& player, const Arguments& arguments) {
    InputField* field = InputField::Focused();
    if (!field) throw ScriptError("tap a field first");
    field->SetText(Join(arguments, " "));
    field->Leave();
    player.RunFrame();
}

void Language(ScriptPlayer&, const Arguments& arguments) {
    if (arguments.size() != 1 || !Localization::SetLanguage(arguments[0])) throw ScriptError("takes the code of a language that there are texts in");
    EventsController::Fire(ChangeLanguage{});
}

// A layout as its template stands, over the one that it names as lying behind it.
void BuildLayout(const std::string& name, const std::string& state, SceneObject& canvas) {
    const std::string path = "windows/" + name;
    if (!Templates::Exists(path)) throw ScriptError("there is no window " + name);
    const Json layout = ParseJson(*Resources::ReadText("templates/" + path, ".json"), path);
    if (layout.contains("over")) BuildLayout(layout["over"], "", canvas);
    Templates::Build(path, state, &canvas);
}

void Open(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.empty() || arguments.size() > 2) throw ScriptError("takes a window and, if wanted, one of its states");
    constexpr const char* CanvasName = "opened layout";
    if (SceneObject* old = Scenes::FindObject(CanvasName)) old->Destroy();
    player.RunFrame();
    SceneObject& canvas = SceneObject::Create(CanvasName);
    canvas.AddComponent<Canvas>().sortingOrder = 100;  // where windows lie
    BuildLayout(arguments[0], arguments.size() > 1 ? arguments[1] : "", canvas);
    // A named state shows what its layout says; the window would bring it in line with the game.
    if (arguments.size() > 1)
        for (BaseWindow* window : canvas.GetComponentsInChildren<BaseWindow>()) window->SetEnabled(false);
    player.RunFrame();
}

[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("tap", Tap) && ScriptPlayer::AddCommand("back", Back) &&
                                         ScriptPlayer::AddCommand("swipe", Swipe) && ScriptPlayer::AddCommand("type", Type) &&
                                         ScriptPlayer::AddCommand("language", Language) && ScriptPlayer::AddCommand("open", Open);

}  // namespace
