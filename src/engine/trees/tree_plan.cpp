/*
 * Flattens a tree document into a list of nodes, each behind its parent. The constructor of
 * PlanReader does all the reading: ReadNode tells the forms of a node apart, ReadText turns a text
 * into a subtree, a sentence or a plain task, and AddTask appends a node before it reads the
 * children. A subtree is read anew wherever it is named, so the finished list has no trace of it.
 * A DataError inside a node is noted and its siblings are still read; an error outside the nodes,
 * or too many of them, leaves an empty plan.
 */
#include "engine/trees/tree_plan.h"

#include <map>
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/core/register.h"
#include "engine/trees/tree_body.h"

namespace {

// A subtree's name and its content each take a level. Level 100 is still read, 101 ends the
// reading.
constexpr int MaxDepth = 100;
// Tested before a node is read, so a 5001st task still gets in and the next node ends the reading.
constexpr std::size_t MaxTasks = 5000;

class PlanReader {
public:
    PlanReader(const Json& document, const std::string& source, std::vector<std::string>& errors) : reading(source), errors(errors) {
        value_types::RequireObject(document, reading);
        for (const auto& [name, member] : document.items()) {
            // Copied unread; TreeBuilder reads the variables later and reports what is wrong in
            // them.
            if (name == "variables") plan.variables = member;
            else if (name == "subtrees") subtrees = &member;
            else if (name != "root") Note([&] { reading.Fail("a tree has \"variables\", \"subtrees\" and a \"root\", not \"" + name + "\""); });
        }
        // [] gives null for a missing key and contains() is false on null, so a missing file and
        // one without "subtrees" both mean that nothing is shared.
        if (const std::optional<std::string> file = Resources::Find("trees/common", ".json")) common = ParseJson(*Files::Read(*file), *file)["subtrees"];
        if (!document.contains("root")) reading.Fail("a tree needs a \"root\"");
        ReadPart(document["root"], -1, "root");
    }

    TreePlan plan;

private:
    // The place of the node is part of each error; the others are read all the same.
    template <class Call>
    void Note(Call call) {
        // Catches DataError alone: the std::length_error from ReadNode has to get through to Read.
        try {
            call();
        } catch (const DataError& error) {
            errors.push_back(error.what());
        }
    }

    void ReadPart(const Json& node, int parent, std::string_view name) {
        const Reading::Step here(reading, name);
        ReadNode(node, parent);
    }

    void ReadNode(const Json& node, int parent) {
        // A level that was downloaded may be anything: this ends the reading altogether.
        if (++depth > MaxDepth || plan.nodes.size() > MaxTasks) throw std::length_error(reading.source + ": too many tasks: does a subtree hold itself?");
        Note([&] {
            if (node.is_array()) AddTask("Sequence", node, Json(), parent);
            else if (node.is_string()) ReadText(node.get<std::string>(), parent);
            else if (node.is_object() && !node.empty()) ReadObject(node, parent);
            else reading.Fail("expected a task, not " + node.dump().substr(0, 60));
        });
        // Also reached after an error in the node, since Note has swallowed it; siblings start at
        // the right depth.
        depth--;
    }

    // {"Task": what it needs, "do": what it runs}
    void ReadObject(const Json& node, int parent) {
        const auto task = node.begin();
        // Stays null without a "do", which is how AddTask and ReadBranch tell the two forms apart.
        Json inner;
        for (const auto& [name, member] : node.items()) {
            if (name == "do" && name != task.key()) inner = member;
            else if (name != task.key()) reading.Fail("\"" + name + "\" stands beside " + task.key() + ", but only \"do\" can; fields of a task stand inside it");
        }
        AddTask(task.key(), task.value(), inner, parent);
    }

    // A task without fields, a subtree, or a sentence.
    void ReadText(const std::string& text, int parent) {
        // Subtrees go first, so one may have the name of a task or look like a sentence and still
        // be found.
        const Json* subtree = FindSubtree(text);
        const Json statement = subtree ? Json() : ReadStatement(text);
        // A sentence has become an object such as {"Compare": ...} and goes the way of one written
        // out in full.
        if (statement.is_object()) return ReadObject(statement, parent);
        if (!subtree) return AddTask(text, Json::object(), Json(), parent);
        ReadPart(*subtree, parent, text);
    }

    const Json* FindSubtree(const std::string& name) {
        // The document's own subtrees hide the common ones, and both go before files.
        if (subtrees && subtrees->contains(name)) return &subtrees->at(name);
        if (common.contains(name)) return &common.at(name);
        if (!name.starts_with("trees/")) return nullptr;
        const std::optional<std::string> file = Resources::Find(name, ".json");
        if (!file) reading.Fail("there is no data/" + name + ".json");
        // A map leaves its entries where they are when others are added. That matters because an
        // outer subtree is still being read through such a pointer while inner ones load more
        // files.
        return &others.emplace(name, ParseJson(*Files::Read(*file), *file).at("root")).first->second;
    }

    void AddTask(const std::string& name, const Json& value, const Json& inner, int parent) {
        const Reading::Step here(reading, name);
        const Type& type = FindTask(name);
        // An index and not a reference, because reading the children makes the vector grow and may
        // move its nodes.
        const int index = static_cast<int>(plan.nodes.size());
        plan.nodes.push_back({&type, Json::object(), parent, reading.place});
        if (type.Is(TypeOf<TreeBranch>())) {
            ReadBranch(type, index, value, inner);
        } else {
            if (!inner.is_null()) reading.Fail("this task runs no others");
            plan.nodes[index].fields = Fields(type, value);
        }
    }

    const Type& FindTask(const std::string& name) const {
        const Type* type = Type::Find(name);
        // A type without `create` can't be made from data and counts as unknown.
        if (type && type->Is(TypeOf<TreeTask>()) && type->create) return *type;
        std::vector<std::string> names;
        for (const Type* one : Type::All())
            if (one->Is(TypeOf<TreeTask>()) && one->create) names.push_back(one->name);
        // The message offers this document's subtrees too, since a text may name either.
        if (subtrees)
            for (const auto& [subtree, node] : subtrees->items()) names.push_back(subtree);
        value_types::FailEnumeration(name, names, reading);
    }

    // The children stand right behind the task, or behind "do". {"Repeat": 3, "do": ...} has a field as well.
    void ReadBranch(const Type& type, int index, const Json& value, const Json& inner) {
        // The count is set by the constructor of the class, so a task is made just to ask it and
        // is gone after this line.
        const std::size_t wanted = static_cast<TreeBranch&>(*type.create()).childCount;
        if (wanted == 0) {
            for (std::size_t i = 0; i < value_types::RequireList(value, reading).size(); i++) ReadPart(value[i], index, "[" + std::to_string(i) + "]");
            return;
        }
        if (wanted == 2 && inner.is_null()) reading.Fail("expected a condition, and a task to \"do\"");
        // With one child and a "do", the value holds the fields and "do" the child: {"Repeat": 3,
        // "do": ...}. In the other cases the value is itself the first child, and for a task with
        // two children that is the condition.
        if (wanted == 1 && !inner.is_null()) plan.nodes[index].fields = Fields(type, value);
        else ReadNode(value, index);
        if (!inner.is_null()) ReadPart(inner, index, "do");
    }

    // An object has fields by name. A list fills them in the order in which the class names them, and anything else the first.
    Json Fields(const Type& type, const Json& value) const {
        if (value.is_object()) return value;
        // The fields of TreeTask stand first in each task's list; the short forms pass over them,
        // and an object must be used to set them.
        const std::size_t first = TypeOf<TreeTask>().fields.size();
        const std::size_t count = type.fields.size() - first;
        Json fields = Json::object();
        // For fields a and b, [1, 2] gives a = 1 and b = 2, [1] leaves b out, and a plain 3 gives
        // a = 3. If the first field is itself a list, the whole array goes into it.
        if (value.is_array() && count > 0 && type.fields[first].type().kind != ValueType::Kind::List) {
            if (value.size() > count) reading.Fail(type.name + " has only " + std::to_string(count) + " fields");
            for (std::size_t i = 0; i < value.size(); i++) fields[type.fields[first + i].name] = value[i];
        } else {
            if (count == 0) reading.Fail(type.name + " has no fields");
            fields[type.fields[first].name] = value;
        }
        return fields;
    }

    mutable Reading reading;
    std::vector<std::string>& errors;
    // Points into the document, which has to outlive the reading.
    const Json* subtrees = nullptr;
    Json common;
    std::map<std::string, Json> others;  // the roots of other files
    int depth = 0;
};

}  // namespace

TreePlan TreePlan::Read(const Json& document, const std::string& source, std::vector<std::string>& errors) {
    try {
        return std::move(PlanReader(document, source, errors).plan);
    } catch (const std::exception& error) {
        // What was noted before stays in `errors`, so a caller must look there and not at the
        // empty plan.
        errors.push_back(error.what());
        return {};
    }
}
