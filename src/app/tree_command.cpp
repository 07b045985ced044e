/*
 * Adds the command "tree", which goes through the behavior trees in the scene and prints path and
 * state of those whose object has the given name.
 */
#include <iostream>

#include "app/script_player.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/trees/behavior_tree.h"

namespace {

// tree NAME: what the trees of all objects of that name are doing.
void PrintTrees(ScriptPlayer& player, const Arguments& words) {
    const std::string name = Join(words, " ");
    bool found = false;
    for (const BehaviorTree* tree : Scenes::FindAllInScene<BehaviorTree>()) {
        // "tree Guest" finds objects called "Guest" and "Guest(Clone)" alike.
        if (tree->Name() != name && tree->Name() != name + "(Clone)") continue;
        player.Output() << tree->Object().Path() << ": " << tree->Describe();
        found = true;
    }
    if (!found) throw ScriptError("there is no object \"" + name + "\" with a tree");
}

[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("tree", PrintTrees);

}  // namespace
