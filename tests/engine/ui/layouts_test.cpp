/*
 * Goes through the JSON files of the templates, building each window in the states named in it and
 * looking up the terms of the texts. Two recursive walks gather the states and terms, at whatever
 * depth they stand.
 */
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/localization.h"
#include "world.h"

using LayoutsTest = WorldTest;

namespace {

// Takes the keys below each "states" object and merges those of all nested objects and lists.
// Plain values end the recursion.
std::set<std::string> StatesIn(const Json& node) {
    std::set<std::string> states;
    if (node.is_object() && node.contains("states"))
        for (const auto& [state, change] : node["states"].items()) states.insert(state);
    if (node.is_structured())
        for (const Json& member : node) states.merge(StatesIn(member));
    return states;
}

void CollectTerms(const Json& node, std::set<std::string>& terms) {
    if (node.is_object() && node.contains("key") && node.contains("en")) terms.insert(node["key"].get<std::string>());
    if (node.is_structured())
        for (const Json& member : node) CollectTerms(member, terms);
}

}  // namespace

TEST_F(LayoutsTest, EachWindowCanBeBuiltInEachOfItsStates) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    for (const std::string& file : Resources::List("templates/windows", ".json")) {
        // The second argument of substr is a length, so the prefix is subtracted:
        // "templates/windows/a.json" becomes "windows/a".
        const std::string path = file.substr(std::string("templates/").size(), file.rfind('.') - std::string("templates/").size());
        std::set<std::string> states = StatesIn(ParseJson(*Resources::ReadText(file), file));
        states.insert("");
        for (const std::string& state : states) EXPECT_NO_THROW(Templates::Build(path, state, &canvas).Destroy()) << path << " " << state;
        // Lets the destroyed windows go before the next file is built.
        RunFrame();
    }
}

TEST_F(LayoutsTest, EachTextOfALayoutCanBeTranslated) {
    std::set<std::string> terms;
    for (const std::string& file : Resources::List("templates", ".json")) CollectTerms(ParseJson(*Resources::ReadText(file), file), terms);
    // Without terms the loop below would pass without checking anything.
    ASSERT_FALSE(terms.empty());
    for (const std::string& term : terms) EXPECT_TRUE(Localization::Has(term)) << term << " is missing in data/texts/en.json; tools/collect_texts.py adds it";
}
