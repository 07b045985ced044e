/*
 * Turns template and scene files into objects in two stages. Expansion works on JSON alone: it
 * follows "from", fills gaps and merges changes and states until a node says everything itself.
 * Builder then makes the objects and components, notes the references it meets, and follows them
 * in Finish, once all objects exist. Templates::Original keeps one built object per path for
 * Instantiate to copy, while scenes are built directly from their nodes. The JSON stage of a scene
 * can run ahead on another thread through PrepareScene; its result waits in Prepared until
 * BuildScene takes it.
 */
#include "engine/core/templates.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <unordered_map>

#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/asset.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/template_gaps.h"
#include "engine/core/text.h"
#include "engine/core/world.h"
#include "engine/ui/rect_transform.h"

namespace {

// Made at the first call, so AddMember works even while statics of other files are being set up.
std::map<std::string, Templates::ReadMember, std::less<>>& Members() {
    static std::map<std::string, Templates::ReadMember, std::less<>> members;
    return members;
}

Json ReadFile(const std::string& path) {
    const std::optional<std::string> file = Resources::Find(path, ".json");
    if (!file) throw DataError("there is no data/" + path + ".json");
    return ParseJson(*Files::Read(*file), *file);
}

// A scene names some templates twenty times: each is read once while the scene, or one template, is built.
class FilesOfOneBuild {
public:
    FilesOfOneBuild() { open++; }
    ~FilesOfOneBuild() {
        // Only the outermost one clears. If a build opens a second one the count goes to 2, falls
        // back to 1 with the files kept, and at 0 they go.
        if (--open == 0) Read().clear();
    }
    FilesOfOneBuild(const FilesOfOneBuild&) = delete;
    FilesOfOneBuild& operator=(const FilesOfOneBuild&) = delete;

    // Entries of a map don't move when others are added, so the reference holds until the
    // outermost build on this thread ends.
    static const Json& Get(const std::string& path) {
        const auto found = Read().find(path);
        return found != Read().end() ? found->second : Read().emplace(path, ReadFile(path)).first->second;
    }

private:
    static std::map<std::string, Json>& Read() {
        // One set for each thread, so a scene read in a job and a build elsewhere need no lock.
        thread_local std::map<std::string, Json> files;
        return files;
    }
    static inline thread_local int open = 0;  // one template may need another while it is built
};

// First the JSON: a node with everything that its templates, changes and states say.
class Expansion {
public:
    // Keeps a pointer into the document and a reference to the layout, so both must outlive the
    // expansion.
    Expansion(const Json& document, const std::string& source, std::string state, const Json& layout = NoLayout)
        : source(source), state(std::move(state)), layout(layout) {
        if (document.contains("templates")) own = &document["templates"];
    }

    // What all files may start from. Read again when the data lies elsewhere; never while another thread expands.
    static void ReadCommon() {
        const std::string file = Resources::Find("templates/common", ".json").value_or("");
        // The path of the file that was found stands for its contents: while it stays the same,
        // nothing is read again.
        if (commonFile == file) return;
        common = file.empty() ? Json::object() : ReadFile("templates/common");
        // Set last, so that a read that throws is tried again next time.
        commonFile = file;
    }

    // The order decides who wins. Changes from outside go into the node first, then the node goes
    // over its template, then the state over both, and the children come last with the changes
    // that are meant for them. Changes are kept by the name of the node they are for and are
    // handed down through all levels.
    Json Expand(Json node, const Json& changes = Json::object()) const {
        // A bare list is short for a place: [300, 200] becomes {"at": [300, 200]}.
        if (node.is_array()) node = {{"at", node}};
        if (!node.is_object()) throw DataError(source + ": expected a node, not " + node.dump().substr(0, 60));
        const std::string name = node.value("name", "");
        const Json* all = &changes;
        Json more;  // those and the ones of this node
        // Applied before "from" is followed, so a change wins over the template and may even name
        // another one.
        if (const auto change = changes.find(name); !name.empty() && change != changes.end()) Change(node, *change);
        while (node.contains("from")) {
            if (node.contains("set")) {
                // The outer changes are copied only when a node adds its own; until then the
                // pointer leads to the caller's.
                if (all != &more) more = changes, all = &more;
                for (const auto& [child, change] : node["set"].items()) more[child] = change;
            }
            Json original = FindTemplate(node["from"].get<std::string>(), node);
            // FindTemplate has used these up. If "from" stayed, it would cover the original's own
            // "from" in the merge, and the loop would fetch the same template forever.
            for (const char* member : {"from", "set", "with", "place"}) node.erase(member);
            Change(original, node);
            node = std::move(original);
        }
        // Wins over all that was merged in the loop. A template from a file has already applied
        // its own states in FindTemplate, so there the user's members win.
        if (!state.empty() && node.contains("states") && node["states"].contains(state)) Change(node, Json(node["states"][state]));  // a copy, as the node grows
        node.erase("states");
        // Children that a template file brought along are expanded already; going through them
        // again lets the changes of this node reach them by name.
        if (node.contains("children"))
            for (Json& child : node["children"]) child = Expand(std::move(child), *all);
        if (node.contains("templates"))
            for (auto& [childName, child] : node["templates"].items()) {
                child = Expand(std::move(child), *all);
                // Set after expanding, so the key wins over a name that the node or its template
                // gives.
                child["name"] = childName;
            }
        if (node.contains("scale") && node["scale"].is_number() && node.contains("children") && node.contains("box"))
            for (Json& child : node["children"]) Resize(child, node["scale"].get<double>());
        return node;
    }

    // The original with its gaps filled, as its user and the scene's layout say.
    Json Complete(const Json& original, const Json& user) const {
        if (!original.contains("with")) {
            if (user.contains("with") || user.contains("place")) throw DataError(Place(user) + ": its template leaves nothing open");
            return original;
        }
        // Later sources win: first the usual values, then the layout's entry at "place", then what
        // the user says in "with".
        Json values = original["with"];
        if (const auto found = user.find("place"); found != user.end()) {
            const auto place = found->get<std::string>();
            // The last step of the place is the name: "bar/drinks" gives "drinks", and a place
            // without a slash gives itself.
            values["name"] = place.substr(place.rfind('/') + 1);
            // The text is nothing but a gap, so the layout's entry comes back as an object and its
            // members become values. An empty place takes the whole layout.
            values.update(FillGaps("{" + place + "}", layout, Place(user)));
        }
        if (const auto own = user.find("with"); own != user.end()) values.update(*own);
        // With the name "desk", a usual value "art/{name}" becomes "art/desk". This is a single
        // pass: a value that is inserted here keeps the gaps it has itself.
        values = FillGaps(values, values, Place(user));  // what is usual may follow from the rest
        // Needs a box without gaps, so it comes after the values are filled, and before the last
        // fill, so that the template can use "{pivot}" and the others.
        AddOutline(values);
        Json complete = original;
        complete.erase("with");
        return FillGaps(complete, values, Place(user));
    }

private:
    // A text stands for the lettering alone; texts and components keep the members that a change doesn't name.
    static void Change(Json& node, const Json& change) {
        // A change that is just "Open" sets the text's "en" and drops its "key"; size and other
        // members stay.
        if (change.is_string()) {
            node["text"]["en"] = change;
            node["text"].erase("key");
            return;
        }
        for (const auto& [name, member] : change.items()) {
            // Everything else is replaced whole: a "children" list in a change drops the children
            // that were there.
            const bool merges = (name == "text" || name == "components" || name == "values") && node.contains(name) && node[name].is_object() && member.is_object();
            if (!merges) {
                node[name] = member;
                continue;
            }
            for (const auto& [key, value] : member.items()) {
                // Components merge one level deeper than texts and values: the fields of a
                // component that the change doesn't name stay.
                if (name == "components" && node[name].contains(key)) node[name][key].update(value);
                else node[name][key] = value;
            }
        }
    }

    // Letters and borders grow with the box.
    static void Resize(Json& node, double factor) {
        // Goes through the whole subtree. With factor 2 a box [10, 20, 30, 40] becomes [20, 40,
        // 60, 80] and a text of size 12 gets 24. A text must give its size as a number, or the
        // conversion throws.
        node["finest"] = node.value("finest", 1.0) * factor;
        if (node.contains("box"))
            for (Json& side : node["box"]) side = side.get<double>() * factor;
        if (node.contains("text")) node["text"]["size"] = node["text"]["size"].get<double>() * factor;
        if (node.contains("children"))
            for (Json& child : node["children"]) Resize(child, factor);
    }

    static inline std::string commonFile;
    static inline Json common = Json::object();

    // The nearest wins: the document's own templates, then the common ones, then a file. The first
    // two come back unexpanded, and the loop in Expand goes on with their "from". A file gets an
    // expansion of its own, because it has its own inner templates and its own name for errors.
    Json FindTemplate(const std::string& path, const Json& user) const {
        if (own && own->contains(path)) return Complete((*own)[path], user);
        if (common.contains(path)) return Complete(common[path], user);
        if (!Templates::Exists(path)) throw DataError(Place(user) + ": from: there is no template \"" + path + "\"");
        const Json file = Complete(FilesOfOneBuild::Get("templates/" + path), user);
        return Expansion(file, "data/templates/" + path + ".json", state, layout).Expand(file);
    }

    std::string Place(const Json& node) const { return source + ": " + node.value("name", node.value("place", "")); }

    // The layout is held by reference, so the default has to be an object that lasts.
    static inline const Json NoLayout;

    std::string source, state;
    const Json& layout;
    const Json* own = nullptr;
};

// Then the objects. References are followed once all of them exist.
class Builder {
public:
    explicit Builder(const std::string& source) : reading(source) {
        // Called for references while fields are read. It captures this, so the builder must stay
        // where it is.
        reading.resolve = [this](std::string text, std::function<bool(Tracked*)> set, const ValueType& type) {
            pending.push_back({std::move(text), std::move(set), &type, current, reading.place});
        };
    }

    // Builds from the top down, and the order matters: the object's components exist before
    // "values" looks for their fields, and a parent's components exist before a child's "field" or
    // "values" looks for them above.
    SceneObject& Build(const Json& node, SceneObject* parent) {
        SceneObject& object = World::NewObject(node.value("name", ""), parent, World::Shelf());
        if (!parent) roots.push_back(&object);
        const Reading::Step step(reading, object.Name());
        // References read from here on start at this object. The outer one is put back at the end,
        // as its own reading may go on.
        SceneObject* const outer = std::exchange(current, &object);
        ReadPlace(object, node);
        if (const auto components = node.find("components"); components != node.end()) ReadComponents(object, *components);
        ReadMembers(object, node);
        if (const auto field = node.find("field"); field != node.end()) {
            const Reading::Step inner(reading, "field");
            SetField(object, field->get<std::string>());
        }
        if (const auto values = node.find("values"); values != node.end()) ReadValues(object, *values);
        // Inner templates with a "field" become children that are switched off, so that a
        // component can refer to them. The others have done their work in the JSON stage.
        if (const auto templates = node.find("templates"); templates != node.end())
            for (const auto& [name, child] : templates->items())
                if (child.contains("field")) Build(child, &object).SetActive(false);
        if (const auto children = node.find("children"); children != node.end())
            for (const Json& child : *children) Build(child, &object);
        current = outer;
        return object;
    }

    // To be called once, after the last Build: a reference may lead to any object under any root.
    void Finish() {
        for (const Pending& reference : pending) Follow(reference);
        for (const SceneObject* root : roots) RectTransform::PlaceAll(*root);
    }

    std::vector<SceneObject*> roots;

private:
    // A reference that was read but not yet followed. Its path starts at "from"; "place" is kept
    // for errors, as the reading has moved on by then.
    struct Pending {
        std::string text;
        std::function<bool(Tracked*)> set;
        const ValueType* type;
        SceneObject* from;
        std::string place;
    };

    void ReadPlace(SceneObject& object, const Json& node) {
        if (!node.value("active", true) || node.value("hidden", false)) object.SetActive(false);
        if (const auto layer = node.find("layer"); layer != node.end()) object.SetLayer(layer->get<int>());
        if (const auto rotation = node.find("rotation"); rotation != node.end()) object.SetLocalRotation(rotation->get<float>());
        Vec2 position;
        if (const auto found = node.find("position"); found != node.end()) {
            ValueTypeOf<Vec2>().Read(&position, *found, reading);
            object.SetLocalPosition(position);
        }
        // Given in pixels of the picture and set in the world, whatever the parent's place: [1060,
        // 440] becomes 1, 1. It comes after "position" and so wins over it.
        if (const auto found = node.find("at"); found != node.end()) {
            ValueTypeOf<Vec2>().Read(&position, *found, reading);
            object.SetPosition(PlaceInPicture(position));
        }
        if (const auto size = node.find("size"); size != node.end()) {
            Vec2 scale;
            // A single number scales both directions alike.
            if (size->is_number()) scale = {size->get<float>(), size->get<float>()};
            else ValueTypeOf<Vec2>().Read(&scale, *size, reading);
            object.SetLocalScale(scale);
        }
    }

    void ReadComponents(SceneObject& object, const Json& components) {
        const Reading::Step step(reading, "components");
        // All exist before the first is filled: they may refer to each other.
        std::vector<Component*> made;
        for (const auto& [name, fields] : components.items()) {
            const Reading::Step inner(reading, name);
            // "ObjectPool 2" is a second one of its kind.
            const Type* type = Type::Find(name.substr(0, name.find(' ')));
            if (!type || !type->Is(TypeOf<Component>())) reading.Fail("there is no such component");
            made.push_back(&object.AddComponent(*type));
        }
        // Both loops go through the same JSON object in the same order, so the n-th component made
        // belongs to the n-th name.
        auto component = made.begin();
        for (const auto& [name, fields] : components.items()) {
            const Reading::Step inner(reading, name);
            ReadFields((*component)->GetType(), (*component)->GetType().self(*component), fields, reading);
            ++component;
        }
    }

    void ReadMembers(SceneObject& object, const Json& node) {
        // Read elsewhere in this class or used up in the JSON stage. Other names need a reader
        // from AddMember, so a misspelt member fails instead of being passed over.
        static const std::set<std::string, std::less<>> known{"name", "active", "hidden", "position", "at", "rotation", "size", "layer", "components", "field",
                                                              "values", "children", "templates", "states"};
        for (const auto& [name, value] : node.items()) {
            if (known.contains(name)) continue;
            const Reading::Step step(reading, name);
            const auto member = Members().find(name);
            if (member == Members().end()) reading.Fail("a node has no member of this name");
            member->second(object, value, node, reading);
        }
    }

    // The nearest component above the object, or on it, that has the field.
    FieldPlace FindField(SceneObject* from, const std::string& path) {
        // Nearest object first, and on each its components in order. That lets a component at the
        // top hold fields for nodes far below it.
        for (SceneObject* object = from; object; object = object->Parent())
            for (Component* component : object->Components())
                if (const FieldPlace place = FindFieldPlace(component->GetType(), component->GetType().self(component), path); place.value) return place;
        return {};
    }

    void SetField(SceneObject& object, const std::string& path) {
        // Starts at the parent, so the node is not put into a field of its own components.
        const FieldPlace place = FindField(object.Parent(), path);
        if (!place.value) {
            // A layout may be looked at before its window's class exists.
            if (HasOwnClass(object)) reading.Fail("no component above has a field " + path);
            return;
        }
        if (place.type->kind != ValueType::Kind::Reference) reading.Fail(path + " is a " + place.type->name + " and can't refer to a node");
        if (!Fit(object, *place.type, [&](Tracked* target) { return place.type->SetObject(place.value, target); }))
            reading.Fail(path + " wants a " + (place.type->record ? place.type->record->name : "thing") + ", which this node isn't");
    }

    static bool HasOwnClass(SceneObject& object) {
        // Looks for a component above that isn't the engine's and has more fields than Component
        // itself. Where there is one, a field that can't be found is an error; otherwise it is
        // passed over.
        for (SceneObject* above = object.Parent(); above; above = above->Parent())
            for (Component* component : above->Components())
                if (!component->GetType().partOfEngine && component->GetType().fields.size() > TypeOf<Component>().fields.size()) return true;
        return false;
    }

    // The object itself, one of its components, or one that it gets for this.
    static bool Fit(SceneObject& object, const ValueType& type, const std::function<bool(Tracked*)>& set) {
        // The setter decides what fits by returning false for the wrong type. Only if neither the
        // object nor its components are taken is a component added, and only for a type that is a
        // Component and can be created.
        if (set(&object)) return true;
        for (Component* component : object.Components())
            if (set(component)) return true;
        return type.record && type.record->create && type.record->Is(TypeOf<Component>()) && set(&object.AddComponent(*type.record));
    }

    void ReadValues(SceneObject& object, const Json& values) {
        for (const auto& [name, value] : values.items()) {
            const Reading::Step step(reading, name);
            // Starts at the object itself, unlike SetField.
            const FieldPlace place = FindField(&object, name);
            if (place.value) place.type->Read(place.value, value, reading);
            else if (HasOwnClass(object)) reading.Fail("no component here or above has this field");
        }
    }

    void Follow(const Pending& reference) {
        const auto fail = [&](const std::string& what) { throw DataError(reading.source + ": " + reference.place + ": " + what); };
        const Type* record = reference.type->record;
        // The wanted type decides how the text is read: for an asset it is the asset's path,
        // otherwise a path to an object or a template.
        if (record && record->Is(TypeOf<Asset>())) {
            Asset* asset = Assets::Load(reference.text, *record);
            if (!asset || !reference.set(asset)) fail("there is no " + record->name + " \"" + reference.text + "\"");
            return;
        }
        SceneObject* target = FindObject(*reference.from, reference.text);
        // An object in reach wins over a template of the same path. The reference then leads to
        // the shared original, not to a copy.
        if (!target && Templates::Exists(reference.text)) target = &Templates::Original(reference.text);
        if (!target) fail("\"" + reference.text + "\" leads to nothing");
        if (!Fit(*target, *reference.type, reference.set))
            fail("\"" + reference.text + "\" has no " + (record ? record->name : "component that fits"));
    }

    SceneObject* FindObject(SceneObject& from, std::string_view path) {
        // A leading slash starts at the top. With a single root its name may be left out: under
        // "Menu", both "/Menu/panel" and "/panel" find the panel. With several roots the first
        // step has to name one.
        if (path.starts_with('/')) {
            path.remove_prefix(1);
            const std::string_view first = path.substr(0, path.find('/'));
            for (SceneObject* root : roots) {
                if (roots.size() == 1)
                    if (SceneObject* found = root->Find(path)) return found;
                if (root->Name() == first) return first.size() == path.size() ? root : root->Find(path.substr(first.size() + 1));
            }
            return nullptr;
        }
        return from.Find(path);
    }

    Reading reading;
    SceneObject* current = nullptr;
    std::vector<Pending> pending;
};

std::map<std::string, Ref<SceneObject>>& Originals() {
    static std::map<std::string, Ref<SceneObject>> originals;
    return originals;
}

// A scene's top objects with all that its templates say. May be read on any thread.
struct SceneNodes {
    std::string path, source;
    std::vector<Json> nodes;

    static SceneNodes Read(const std::string& path) {
        // Held open for the whole scene, so that its nodes share the template files they read.
        const FilesOfOneBuild files;
        SceneNodes scene{path, Resources::Find(path, ".json").value_or("data/" + path + ".json"), {}};
        Json document = ReadFile(path);
        if (document.contains("like")) {
            // The other scene becomes the base and this one's members go over it whole, so its
            // "objects" would replace the other's list. This is one step: a "like" in the other
            // scene is not followed.
            const Json own = std::exchange(document, ReadFile("scenes/" + document["like"].get<std::string>()));
            document.update(own);
        }
        if (!document.contains("objects")) throw DataError(scene.source + ": a scene has \"objects\"");
        const Json layout = document.contains("layout") ? ReadLayout(document["layout"]) : Json::object();
        const Expansion expansion(document, scene.source, "", layout);
        if (document.contains("from")) {
            const std::string original = "templates/" + document["from"].get<std::string>();
            // The empty place offers the whole layout as values. As the user given here has
            // "place" and "with", Complete throws if the template has no "with" of its own.
            const Json common = expansion.Complete(ReadFile(original), {{"place", ""}, {"with", document.value("with", Json::object())}});
            // The shared objects come before the scene's own. Inner templates that they name are
            // looked up in this scene's document.
            for (const Json& node : common["objects"]) scene.nodes.push_back(expansion.Expand(node));
        }
        for (const Json& node : document["objects"]) scene.nodes.push_back(expansion.Expand(node));
        return scene;
    }
};

// The one that was asked for last, until it is built.
std::string preparing;  // its path while it is being read
std::optional<SceneNodes>& Prepared() {
    static std::optional<SceneNodes> scene;
    return scene;
}

SceneObject& BuildFile(const std::string& path, const std::string& state) {
    const FilesOfOneBuild files;
    Expansion::ReadCommon();
    const std::string source = Resources::Find("templates/" + path, ".json").value_or("data/templates/" + path + ".json");
    // Nobody fills the gaps here, so the usual values in "with" have to be enough. The second
    // expansion starts from the completed document so that its inner templates are filled as well.
    const Json original = ReadFile("templates/" + path), document = Expansion(original, source, state).Complete(original, Json::object());
    Json node = Expansion(document, source, state).Expand(document);
    // The file's name without folder and ending: "ui/button" is named "button".
    if (!node.contains("name")) node["name"] = std::filesystem::path(source).stem().string();
    Builder builder(source);
    SceneObject& object = builder.Build(node, nullptr);
    builder.Finish();
    return object;
}

// Copies an object with its described fields, and notes which id became which.
SceneObject& Copy(const SceneObject& original, SceneObject* parent, Scene& scene, std::unordered_map<ObjectId, ObjectId>& copies, std::vector<Component*>& components) {
    SceneObject& copy = World::NewObject(original.Name(), parent, scene);
    copies.emplace(original.Id(), copy.Id());
    copy.SetLayer(original.Layer());
    copy.SetLocalPosition(original.LocalPosition());
    copy.SetLocalRotation(original.LocalRotation());
    copy.SetLocalScale(original.LocalScale());
    for (Component* component : original.Components()) {
        const Type& type = component->GetType();
        // Made through World and not through AddComponent, so that it isn't enabled while its
        // fields are still empty.
        Component& newOne = World::NewComponent(copy, type);
        void* from = type.self(component);
        void* to = type.self(&newOne);
        // References are copied as they are and still lead into the original. Instantiate
        // redirects them when the whole tree has been copied and all new ids are known.
        for (const Field& field : type.fields) field.type().Assign(field.Address(to), field.Address(from));
        copies.emplace(component->Id(), newOne.Id());
        components.push_back(&newOne);
    }
    for (const SceneObject* child : original.Children()) Copy(*child, &copy, scene, copies, components);
    return copy;
}

}  // namespace

bool Templates::Exists(const std::string& path) { return Resources::Find("templates/" + path, ".json").has_value(); }

// The first reader of a name stays; a second one is refused with false.
bool Templates::AddMember(const char* name, ReadMember read) { return Members().emplace(name, read).second; }

SceneObject& Templates::Original(const std::string& path) {
    Ref<SceneObject>& original = Originals()[ToLower(path)];
    // Building may come back here for other templates. The entries of a std::map don't move, so
    // the reference to this one stays valid.
    if (!original) original = &BuildFile(path, "");
    return *original;
}

SceneObject& Templates::Build(const std::string& path, const std::string& state, SceneObject* parent) {
    // Built anew at each call and not put among the originals, which are kept without a state.
    SceneObject& original = BuildFile(path, state);
    SceneObject& copy = Instantiate(original, parent);
    World::DeleteNow(original);
    return copy;
}

void Templates::PrepareScene(const std::string& path) {
    // Done before the job starts, as the job reads the common templates without a lock.
    Expansion::ReadCommon();
    preparing = path;
    // Shared by the job and by what follows it, as both outlive this call.
    const auto nodes = std::make_shared<std::optional<SceneNodes>>();
    const auto read = [path, nodes] {
        try {
            *nodes = SceneNodes::Read(path);
        } catch (const std::exception&) {
        }  // whoever builds the scene reads it again, and hears of it
    };
    Jobs::Run(read, Bind(nullptr, [=] {
        // Forget clears the path too, so a result that arrives after it is dropped.
        if (preparing != path) return;  // another one was asked for meanwhile
        preparing.clear();
        Prepared() = std::move(*nodes);
    }));
}

bool Templates::IsPreparing() { return !preparing.empty(); }

std::vector<SceneObject*> Templates::BuildScene(const std::string& path) {
    Expansion::ReadCommon();
    // Taken out in any case: a prepared scene is used once, and one prepared for another path is
    // thrown away.
    std::optional<SceneNodes> scene = std::exchange(Prepared(), std::nullopt);
    if (!scene || scene->path != path) scene = SceneNodes::Read(path);
    Builder builder(scene->source);
    for (const Json& node : scene->nodes) builder.Build(node, nullptr);
    // Checked before Finish follows any path. Objects without a name may occur more than once, as
    // no path can name them.
    std::set<std::string_view> names;
    for (const SceneObject* root : builder.roots)
        if (!root->Name().empty() && !names.insert(root->Name()).second)
            throw DataError(scene->source + ": two objects have the name \"" + root->Name() + "\", and a path to one could lead to the other");
    builder.Finish();
    return builder.roots;
}

void Templates::Forget() {
    Prepared().reset();
    // Makes a read that is still under way drop its result.
    preparing.clear();
    for (const auto& [path, original] : Originals())
        if (original) World::DeleteNow(*original);
    Originals().clear();
}

// They refer to assets, which are forgotten as well.
[[maybe_unused]] static const bool resets = Frame::OnReset(Templates::Forget);

SceneObject& Instantiate(const std::string& path, SceneObject* parent, std::optional<Vec2> worldPosition) {
    return Instantiate(Templates::Original(path), parent, worldPosition);
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent, std::optional<Vec2> worldPosition) {
    std::unordered_map<ObjectId, ObjectId> copies;
    std::vector<Component*> components;
    SceneObject& copy = Copy(original, parent, parent ? *parent->GetScene() : Scenes::Active(), copies, components);
    copy.SetName(original.Name() + "(Clone)");
    // Only ids within the copied tree change. If object 6 was copied as 21, a field that held 6
    // now holds 21, while one that held the id of something outside the tree keeps it.
    const std::function<void(ObjectId&)> redirect = [&](ObjectId& id) {
        if (const auto found = copies.find(id); found != copies.end()) id = found->second;
    };
    for (Component* component : components)
        for (const Field& field : component->GetType().fields) field.type().VisitReferences(field.Address(component->GetType().self(component)), redirect);
    RectTransform::PlaceAll(copy);
    if (worldPosition) copy.SetPosition(*worldPosition);
    // Comes last, when fields, references and place are set, so that components switched on by it
    // find the copy complete.
    World::SwitchOn(copy, original);
    return copy;
}
