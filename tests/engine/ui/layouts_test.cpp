#include <nlohmann/json.hpp>

#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "world.h"

using LayoutsTest = WorldTest;

namespace {

std::set<std::string> StatesIn(const Json& node) {
    std::set<std::string> states;
    if (node.is_object() && node.contains("states"))
        for (const auto& [state, change] : node["states"].items()) states.insert(state);
    if (node.is_structured())
        for (const Json& member : node) states.merge(StatesIn(member));
    return states;
}

}  // namespace

TEST_F(LayoutsTest, EachWindowCanBeBuiltInEachOfItsStates) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    for (const std::string& file : Resources::List("templates/windows", ".json")) {
        const std::string path = file.substr(std::string("templates/").size(), file.rfind('.') - std::string("templates/").size());
        std::set<std::string> states = StatesIn(ParseJson(*Resources::ReadText(file), file));
        states.insert("");
        for (const std::string& state : states) EXPECT_NO_THROW(Templates::Build(path, state, &canvas).Destroy()) << path << " " << state;
        RunFrame();
    }
}
