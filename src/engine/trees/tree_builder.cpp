/*
 * Makes tasks and variables from the plan of a tree asset. Build reads the variables first, then
 * makes one task per node and hangs it on its parent. While fields are read, `reading` calls back
 * into Resolve, which turns names into variables, assets, trees or scene objects. Check takes the
 * same way without a tree: it makes the tasks just to see whether their fields can be read, and
 * collects the errors instead of stopping at the first. The global variables are read here too, on
 * first use.
 */
#include "engine/trees/tree_builder.h"

#include <algorithm>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/trees/register.h"

namespace {

// A list takes the type of its first entry.
Value ReadList(const Json& json, Reading& reading) {
    // Without an entry there is no type to take, so the variable stays without a value.
    if (json.empty()) return {};
    // [1, 2.5] counts as a list of integers because of the 1, [1.0, 2.5] as one of floats. What is
    // neither boolean nor number is read as texts.
    const ValueType& type = json[0].is_boolean() ? ValueTypeOf<std::vector<bool>>() : json[0].is_number_integer() ? ValueTypeOf<std::vector<int>>()
                            : json[0].is_number() ? ValueTypeOf<std::vector<float>>() : ValueTypeOf<std::vector<std::string>>();
    Value list(type);
    type.Read(list.Data(), json, reading);
    return list;
}

// {"RequestConfig": "requests/towels"} refers to an asset or an object, or to a list of them.
Value ReadReferences(const Json& json, Reading& reading) {
    // Needs at least one member; ReadVariables sends empty objects elsewhere.
    const std::string& name = json.begin().key();
    const Reading::Step step(reading, name);
    const Type* type = Type::Find(name);
    const ValueType* wanted = nullptr;
    // An array asks for the list type, which a class may lack; then `wanted` stays null and the
    // line below reports it.
    if (type && type->self) wanted = !json.front().is_array() ? &type->reference : type->references ? &type->references() : nullptr;
    if (json.size() != 1 || !wanted) reading.Fail("expected the class of what the variable refers to, such as {\"SceneObject\": \"../home\"}");
    Value value(*wanted);
    wanted->Read(value.Data(), json.front(), reading);
    return value;
}

Json ReadFile(const char* path) {
    const std::optional<std::string> file = Resources::Find(path, ".json");
    // A missing file counts as an empty one: no events, or no global variables.
    return file ? ParseJson(*Files::Read(*file), *file) : Json::object();
}

// The method, if any class that data can name has it and takes so many arguments.
bool HasMethod(const Type& type, const std::string& name, std::size_t arguments) {
    const Method* method = type.FindMethod(name);
    // The number of arguments must match exactly; their types aren't compared.
    return method && method->parameters.size() == arguments;
}
bool IsCallable(const std::string& component, const std::string& method, std::size_t arguments) {
    if (!component.empty()) {
        const Type* type = Type::Find(component);
        return type && type->Is(TypeOf<Component>()) && HasMethod(*type, method, arguments);
    }
    // Without a component nothing says which class will be called, so it is enough that
    // SceneObject or some component has the method.
    const std::vector<const Type*> all = Type::All();
    return std::any_of(all.begin(), all.end(), [&](const Type* type) {
        return (type->Is(TypeOf<Component>()) || type == &TypeOf<SceneObject>()) && HasMethod(*type, method, arguments);
    });
}

// What fields alone can't say: does anybody send this event, is there such a method?
void CheckNames(const TreePlan::Node& node, const Json& events, const Reading& reading) {
    if (const auto event = node.fields.find("eventName"); event != node.fields.end() && event->is_string()) {
        const std::string& name = event->get_ref<const std::string&>();
        // A name that starts with $ comes from a variable, whose value isn't known yet.
        if (!name.starts_with('$') && !events.contains(name)) reading.Fail("there is no event \"" + name + "\" in data/trees/events.json");
    }
    if (node.type->name == "Call") {
        const std::string method = node.fields.value("method", "");
        // A single value has size 1 and null has 0, so "arguments": 5 counts as one argument. The
        // key is tested first because [] on a const Json must not be given a missing one.
        const std::size_t arguments = node.fields.contains("arguments") ? node.fields["arguments"].size() : 0;
        if (!IsCallable(node.fields.value("component", ""), method, arguments))
            reading.Fail("there is no method " + method + " that data may call with " + std::to_string(arguments) + " arguments");
    }
}

}  // namespace

TreeBuilder::TreeBuilder(const TreeAsset& asset, BehaviorTree& tree) : TreeBuilder(asset, tree.variables, &tree) {}

TreeBuilder::TreeBuilder(const TreeAsset& asset, TreeVariables& variables, BehaviorTree* tree)
    : asset(asset), variables(variables), tree(tree), reading(asset.source) {
    // The callback holds `this`, so a copied or moved builder would still resolve names through
    // the old one.
    reading.resolve = [this](const std::string& text, const std::function<bool(Tracked*)>& set, const ValueType& type) {
        if (!Resolve(text, set, type)) reading.Fail("\"" + text + "\" leads to nothing" + (type.record ? " that is a " + type.record->name : ""));
    };
}

std::unique_ptr<TreeBody> TreeBuilder::Build() {
    // The tree's own values go first: ReadVariables keeps a name that is already there, so they
    // win over those in the asset. Both come before the tasks, whose fields may name them.
    if (tree->values) ReadVariables(*tree->values, variables, reading);
    ReadVariables(asset.plan->variables, variables, reading);
    auto body = std::make_unique<TreeBody>();
    for (const TreePlan::Node& node : asset.plan->nodes) {
        TreeTask& task = *body->tasks.emplace_back(MakeTask(node));
        // The position in `tasks`, by which TreeBody keeps its waiting list in tree order.
        task.index = static_cast<int>(body->tasks.size()) - 1;
        if (task.branch) task.branch->body = body.get();
        if (node.parent < 0) {
            // A root that is switched off leaves body->root null. TreeBody::Start dereferences it,
            // so the caller has to look first.
            if (task.enabled) body->root = &task;
            continue;
        }
        // The plan lists parents before their children and gives children to branches alone, so
        // both the task and its `branch` are there.
        task.parent = body->tasks[node.parent]->branch;
        // A list passes over what is switched off; a task that needs its child takes it for done.
        if (task.enabled || task.parent->childCount > 0) task.parent->children.push_back(&task);
    }
    return body;
}

std::unique_ptr<TreeTask> TreeBuilder::MakeTask(const TreePlan::Node& node) {
    const Reading::Step step(reading, node.place);
    // The cast holds because the plan takes no type that isn't a TreeTask with a `create`.
    std::unique_ptr<TreeTask> task(static_cast<TreeTask*>(node.type->create().release()));
    task->type = node.type;
    ReadFields(*node.type, node.type->self(task.get()), node.fields, reading);
    // OnLoad comes after the fields and DirectTo, so it can use the fields, the tree and the
    // object. Index, parent and children aren't set by then. While checking there is no tree, and
    // OnLoad isn't called.
    if (tree) {
        task->DirectTo(*tree);
        task->OnLoad();
    }
    return task;
}

bool TreeBuilder::Resolve(const std::string& text, const std::function<bool(Tracked*)>& set, const ValueType& type) const {
    if (&type == &ValueTypeOf<Ref<TreeVariable>>()) {
        if (!text.starts_with('$')) return false;
        // A variable of the tree hides a global one of the same name.
        TreeVariable* variable = variables.Find(text.substr(1));
        if (!variable) variable = TreeVariables::Global().Find(text.substr(1));
        return variable && set(variable);
    }
    if (type.record && type.record->Is(TypeOf<Asset>())) {
        // Assets that came with the level go before those loaded by name. If `set` refuses one,
        // the search goes on.
        for (const Ref<Asset>& asset : asset.objects)
            if (asset && asset->Name() == text && set(asset)) return true;
        Asset* asset = Assets::Load(text, *type.record);
        return asset && set(asset);
    }
    // While checking there is no scene to search, so names of trees and objects pass unchecked.
    if (!tree) return true;
    // If the object has no tree of that name, the text is tried as a path to an object below.
    if (type.record == &TypeOf<BehaviorTree>())
        if (BehaviorTree* named = BehaviorTree::Find(tree->Object(), text)) return set(named);
    SceneObject* const object = FindObject(text);
    if (!object) return false;
    // The object itself is offered first, then its components in order, until `set` accepts one.
    return set(object) || std::any_of(object->Components().begin(), object->Components().end(), set);
}

// From the tree's own object, from the top of the scene ("/Hotel/Reception"), or a template.
SceneObject* TreeBuilder::FindObject(const std::string& path) const {
    if (path.starts_with('/')) {
        // For "/Hotel/Reception" the second slash is at 6, so `top` is the 5 characters "Hotel"
        // and the rest starts at 7. For "/Hotel" no slash is found, and `top` is all that follows
        // the first.
        const std::string top = path.substr(1, path.find('/', 1) - 1);
        for (SceneObject* root : Scenes::Active().roots)
            if (root->Name() == top) return top.size() + 1 == path.size() ? root : root->Find(path.substr(top.size() + 2));
        return nullptr;
    }
    // The scene goes before the templates, so an object found here hides a template of the same
    // name.
    if (SceneObject* found = tree->Object().Find(path)) return found;
    return Templates::Exists(path) ? &Templates::Original(path) : nullptr;
}

void TreeBuilder::ReadVariables(const Json& json, TreeVariables& variables, Reading& reading) {
    const Reading::Step step(reading, "variables");
    for (const auto& [name, member] : value_types::RequireObject(json, reading).items()) {
        const Reading::Step inner(reading, name);
        Value value;
        // Null leaves the value empty but still declares the name, so $name can be resolved.
        if (member.is_array()) value = ReadList(member, reading);
        else if (member.is_object() && !member.empty()) value = ReadReferences(member, reading);
        else if (!member.is_null()) value = value_types::ReadPlainValue(member, reading);
        // The first value of a name stays. A later one has been read all the same, so mistakes in
        // it are reported.
        if (!variables.Has(name)) variables.Set(name, std::move(value));
    }
}

void TreeBuilder::Check(const TreeAsset& asset, std::vector<std::string>& errors) {
    const auto note = [&](const auto& call) {
        try {
            call();
        } catch (const DataError& error) {
            errors.push_back(error.what());
        }
    };
    TreeVariables variables;
    TreeBuilder builder(asset, variables, nullptr);
    // Comes before the tasks, which look up their $names in these variables.
    note([&] { ReadVariables(asset.plan->variables, variables, builder.reading); });
    const Json events = ReadFile("trees/events");
    for (const TreePlan::Node& node : asset.plan->nodes) {
        // Noted apart from CheckNames, so one node can report both a bad field and an unknown
        // event. MakeTask opens its own step, so the one for CheckNames starts after it.
        note([&] { builder.MakeTask(node); });
        const Reading::Step step(builder.reading, node.place);
        note([&] { CheckNames(node, events, builder.reading); });
    }
}

TreeVariables& TreeVariables::Global() {
    static TreeVariables global;
    // Registered once, on the first call. A reset empties the map, and the next call reads the
    // file again.
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { global.all.clear(); });
    if (global.all.empty()) {
        Reading reading("data/trees/globals.json");
        TreeBuilder::ReadVariables(ReadFile("trees/globals"), global, reading);
    }
    return global;
}
