#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/json.h"
#include "engine/core/scene_object.h"

// Builds scene objects from data. A node of a scene, a template or an interface layout has these members:
//
//   name, active            false: the object's own switch is off ("hidden": true says the same)
//   position [x, y], rotation, size (scale: one number or [x, y]), layer
//   at [x, y]               its place as a pixel of the picture that the scene is drawn in: see engine/core/template_gaps.h
//   components              {"ItemGenerator": {"productionTime": 2.5, "progress": "bar"}, ...}
//   from, set               another template to start from, and what to change in it: {"child name": {members}}.
//                           It stands in the file's own "templates", in data/templates/common.json, or in a file.
//   with, place             what that template leaves open: {"picture": "art/hotel/drinks"}, and the entry of the scene's
//                           layout that says more, as in "stations/drinks"
//   field                   the member that refers to this node, of whichever component above it has one:
//                           "title", "_goals[]" adds to a list, "marks[2]" is its entry, "_hard.icon" lies deeper.
//                           If the member wants a component that the node lacks, the node gets it.
//   values                  more fields of the node's components, or else of those above it
//   templates               originals for rows and the like: children that are switched off and have a "field"
//   children                a mere [x, y] is a nameless one at that pixel
//
// Other members belong to a part of the engine, which says what they do: see Templates::AddMember.
// A reference is written as a path from its own object ("bar/fill", "../door"), from the root ("/panel/title"),
// or as the name of an asset or template, by the type of the field.
class Templates {
public:
    // Is there data/templates/PATH.json?
    static bool Exists(const std::string& path);

    // Reads a member of a node: called when the object and its components exist, before anything wakes.
    using ReadMember = void (*)(SceneObject& object, const Json& value, const Json& node, class Reading& reading);
    static bool AddMember(const char* name, ReadMember read);

    // Builds data/templates/PATH.json as it looks in one of its states ("states": {"hard": {members that differ}}).
    static SceneObject& Build(const std::string& path, const std::string& state, SceneObject* parent = nullptr);

    // The top objects of data/PATH.json, not yet awake and in no scene: {"templates": {...}, "objects": [nodes]}. With
    // "from", those of a template come first, which gets "with" and all of the "layout". {"like": "Hotel_01", ...} is that
    // scene with other members.
    static std::vector<SceneObject*> BuildScene(const std::string& path);

    // Reads on another thread what BuildScene will need: half of its time. Building the scene doesn't depend on it.
    static void PrepareScene(const std::string& path);
    static bool IsPreparing();

    // The one that Instantiate copies: never active. References to a template lead here.
    static SceneObject& Original(const std::string& path);

    // Forgets what was read, so that changed files are read anew.
    static void Forget();
};

// A copy of data/templates/PATH.json, or of an object; active components wake inside the call, and start later.
// Its name gets "(Clone)" behind it. The first form throws DataError where there is no such template.
SceneObject& Instantiate(const std::string& path, SceneObject* parent = nullptr, std::optional<Vec2> worldPosition = {});
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr, std::optional<Vec2> worldPosition = {});

// A copy of the object that a component belongs to, by the same component in it.
template <class T>
T& Instantiate(const T& original, SceneObject* parent = nullptr, std::optional<Vec2> worldPosition = {})
    requires std::is_base_of_v<Component, T>
{
    return *Instantiate(original.Object(), parent, worldPosition).template GetComponent<T>();
}
