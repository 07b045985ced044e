/*
 * Turns the text of a level into its guests' settings and its director's tree. Read does the work
 * for both sources: it deciphers and parses the text, then looks up in the container what the JSON
 * can only name. ReadBuilt lets a DataError out to its caller, while ReadDownloaded logs it and
 * returns null, so its callers must check the pointer.
 */
#include "session/level_file.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/type.h"
#include "engine/trees/tree_asset.h"
#include "framework/util/helper.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/request_config.h"
#include "session/scriptable_object_container.h"

namespace {

// Returns a reference into the parsed file, which must outlive it. The check comes first because
// operator[] on a const Json has no defined result for a missing key.
const Json& Member(const Json& file, const char* name, const std::string& source) {
    if (!file.contains(name)) throw DataError(source + ": it has no \"" + name + "\"");
    return file[name];
}

// JSON can't hold references: the names stand in a list of their own, in a fixed order.
std::shared_ptr<SessionSettings> ReadSettings(const Json& file, const std::string& source, const ScriptableObjectContainer& configs, bool allowUnknown) {
    const Json& setup = Member(file, "sessionSetup", source);
    // Null or "" means no settings, and the references are then not read. The key itself must
    // still be there, or Member throws.
    if (setup.is_null() || setup == "") return nullptr;

    auto settings = std::make_shared<SessionSettings>(FromJson<SessionSettings>(setup, source + ": sessionSetup", allowUnknown));
    const auto names = FromJson<MappingContainer>(Member(file, "sessionSetupReferences", source), source + ": sessionSetupReferences").Mapping;
    std::size_t used = 0;
    // Names go to the empty places in the order of the visit, and a request already set uses none.
    // With three places and the second one set, two names fill the first and the third; one name
    // throws, and three only log a warning.
    settings->VisitRequestKinds([&](Ref<RequestConfig>& request) {
        if (request) return;
        if (used == names.size()) throw DataError(source + ": sessionSetupReferences: it names too few requests");
        const std::string& name = names[used++].UniqGUID;
        // The cast gives null both for an unknown name and for an asset that is no request.
        request = dynamic_cast<RequestConfig*>(configs.GetConfig(name));
        if (!request) throw DataError(source + ": there is no request \"" + name + "\"");
    });
    if (used < names.size()) LogWarning(source + ": sessionSetupReferences: it names " + std::to_string(names.size()) + " requests and needs " + std::to_string(used));
    return settings;
}

// A name that only a later version knows does no harm, unless the tree needs it: that is checked with the tree.
std::shared_ptr<TreeAsset> ReadTree(const Json& file, const std::string& source, const ScriptableObjectContainer& configs) {
    std::vector<Ref<Asset>> objects;
    for (const Json& entry : Member(file, "objects", source)) {
        // An entry that is no string is looked up by its JSON text: 12 becomes "12".
        const std::string name = entry.is_string() ? entry.get<std::string>() : entry.dump();
        if (Asset* object = configs.GetConfig(name)) objects.push_back(object);
        else LogError("ScriptableObjectContainer : Can't find config " + name);
    }
    return TreeAsset::FromText(Member(file, "level", source).dump(), source + ": level", std::move(objects));
}

}  // namespace

LevelFile LevelFile::Read(std::string text, const std::string& source, const ScriptableObjectContainer& configs, bool allowUnknown) {
    const Json file = ParseJson(Helper::TryDecryptFile(std::move(text)), source);
    if (!file.is_object()) throw DataError(source + ": it is no level");
    // The braces fix the order: the settings are read first, so their error is the one reported if
    // the tree is wrong too.
    return {ReadSettings(file, source, configs, allowUnknown), ReadTree(file, source, configs)};
}

LevelFile LevelFile::ReadBuilt(const std::string& path, const ScriptableObjectContainer& configs) {
    std::optional<std::string> text = Helper::LoadBuiltFile(path);
    if (!text) throw DataError(path + ": there is no such level");
    return Read(std::move(*text), path, configs);
}

std::shared_ptr<LevelFile> LevelFile::ReadDownloaded(std::string text, const std::string& path, const ScriptableObjectContainer& configs) {
    try {
        return std::make_shared<LevelFile>(Read(std::move(text), path, configs, true));
    } catch (const DataError& error) {
        LogWarning("the downloaded level is refused: " + std::string(error.what()));
        return nullptr;
    }
}
