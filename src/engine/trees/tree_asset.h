#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/json.h"

struct TreePlan;

// A tree as data: data/trees/NAME.json, or part of a level file. data/trees/README.md says how to write one.
class TreeAsset : public Asset {
public:
    // A tree that came with a level file. Its tasks name the assets among `objects` by their names. Checked completely:
    // throws DataError where it names a task, field, method, event or variable that doesn't exist.
    static std::unique_ptr<TreeAsset> FromText(const std::string& text, const std::string& source, std::vector<Ref<Asset>> objects = {});

    // What is wrong in the tree files under data/trees, one line each, with file and place.
    static std::vector<std::string> CheckAll();

    bool Declares(std::string_view variable) const;

    ~TreeAsset() override;

private:
    friend class TreeBuilder;

    TreeAsset(const Json& document, std::string source, std::vector<Ref<Asset>> objects);
    static std::unique_ptr<Asset> ReadFile(const std::string& file);
    static const bool registered;

    std::string source;
    std::unique_ptr<const TreePlan> plan;
    std::vector<Ref<Asset>> objects;

    DESCRIBE(TreeAsset, (Asset), ())
};
