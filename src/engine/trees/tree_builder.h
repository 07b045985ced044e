#pragma once

#include <memory>

#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "engine/trees/tree_body.h"
#include "engine/trees/tree_plan.h"

// Makes the tasks and variables of a tree.
class TreeBuilder {
public:
    TreeBuilder(const TreeAsset& asset, BehaviorTree& tree);
    std::unique_ptr<TreeBody> Build();

    // Adds a line to `errors` for each name that leads nowhere: variables, assets, events, methods, fields.
    static void Check(const TreeAsset& asset, std::vector<std::string>& errors);

    // {"RequestCount": 0, "Room": null, "HomePoint": {"SceneObject": "../home"}}
    static void ReadVariables(const Json& json, TreeVariables& variables, Reading& reading);

private:
    TreeBuilder(const TreeAsset& asset, TreeVariables& variables, BehaviorTree* tree);

    std::unique_ptr<TreeTask> MakeTask(const TreePlan::Node& node);
    bool Resolve(const std::string& text, const std::function<bool(Tracked*)>& set, const ValueType& type) const;
    SceneObject* FindObject(const std::string& path) const;

    const TreeAsset& asset;
    TreeVariables& variables;
    BehaviorTree* tree;  // none while checking: then nothing in a scene can be looked up
    Reading reading;
};
