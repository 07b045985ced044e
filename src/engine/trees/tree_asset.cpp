/*
 * Turns JSON into a tree asset that holds a finished plan but no tasks. Files come in through the
 * loader registered here and texts through FromText; both end in the constructor, which throws the
 * plan's errors together as one DataError. Loading a file checks no more than that, while FromText
 * and CheckAll also let TreeBuilder::Check look up the names.
 */
#include "engine/trees/tree_asset.h"

#include "engine/base/files.h"
#include "engine/core/text.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_builder.h"

REGISTER(TreeAsset);

const bool TreeAsset::registered = Assets::AddLoader(TypeOf<TreeAsset>, ReadFile);

TreeAsset::TreeAsset(const Json& document, std::string source, std::vector<Ref<Asset>> objects) : source(std::move(source)), objects(std::move(objects)) {
    std::vector<std::string> errors;
    // Reads the member, since the parameter of the same name has been moved from by now.
    plan = std::make_unique<TreePlan>(TreePlan::Read(document, this->source, errors));
    if (!errors.empty()) throw DataError(Join(errors, "\n"));
}

TreeAsset::~TreeAsset() = default;

std::unique_ptr<Asset> TreeAsset::ReadFile(const std::string& file) {
    return std::unique_ptr<Asset>(new TreeAsset(ParseJson(*Files::Read(file), file), file, {}));
}

std::unique_ptr<TreeAsset> TreeAsset::FromText(const std::string& text, const std::string& source, std::vector<Ref<Asset>> objects) {
    std::unique_ptr<TreeAsset> asset(new TreeAsset(ParseJson(text, source), source, std::move(objects)));
    std::vector<std::string> errors;
    TreeBuilder::Check(*asset, errors);
    if (!errors.empty()) throw DataError(Join(errors, "\n"));
    return asset;
}

std::vector<std::string> TreeAsset::CheckAll() {
    std::vector<std::string> errors;
    for (const std::string& path : Resources::List("trees", ".json")) {
        // These hold variables, event names and shared subtrees, not a tree with a root.
        if (path == "trees/globals.json" || path == "trees/events.json" || path == "trees/common.json") continue;
        try {
            if (const auto* asset = Assets::Load<TreeAsset>(path)) TreeBuilder::Check(*asset, errors);
        } catch (const DataError& error) {
            // The constructor joins several errors into one exception, so split them again to keep
            // one per entry.
            for (std::string& line : Split(error.what(), '\n')) errors.push_back(std::move(line));
        }
    }
    return errors;
}

bool TreeAsset::Declares(std::string_view variable) const { return plan->variables.contains(variable); }
