#pragma once

#include <memory>
#include <string>

class ScriptableObjectContainer;
class TreeAsset;
struct SessionSettings;

// A level as its file has it: plain or ciphered JSON with the guests' settings ("sessionSetup"), the names of the
// requests in them ("sessionSetupReferences"), the tree of the level's director ("level"), and the assets that this tree
// refers to ("objects"). The hotel's container has whatever is named. How to write one: data/levels/README.md.
struct LevelFile {
    std::shared_ptr<SessionSettings> settings;  // none: those that are there stay
    std::shared_ptr<TreeAsset> tree;

    // Reads and checks all of it. Throws DataError where anything is wrong or refers to nothing.
    static LevelFile Read(std::string text, const std::string& source, const ScriptableObjectContainer& configs, bool allowUnknown = false);

    // The game's own copy: "Levels/Hotel_01/Starting/Level_01".
    static LevelFile ReadBuilt(const std::string& path, const ScriptableObjectContainer& configs);

    // A downloaded level; none if it isn't sound, and the log says why. Settings that this version doesn't know are passed over.
    static std::shared_ptr<LevelFile> ReadDownloaded(std::string text, const std::string& path, const ScriptableObjectContainer& configs);
};
