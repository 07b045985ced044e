/*
 * Loads assets by path and keeps them in a map under the lower-case path, until a reset of the
 * frame loop empties it. Load asks the map first, then looks for the file, and then either calls a
 * loader registered for the class or reads one JSON object into the class's described fields.
 * References inside that object go through Load again, so one asset can bring in others.
 */
#include "engine/core/asset.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"

REGISTER(Asset);

namespace {
std::map<std::string, std::unique_ptr<Asset>>& Loaded() {
    static std::map<std::string, std::unique_ptr<Asset>> loaded;
    return loaded;
}
// While the program starts, a class can be named but not yet asked.
std::vector<std::pair<const Type& (*)(), Assets::Loader>>& Loaders() {
    static std::vector<std::pair<const Type& (*)(), Assets::Loader>> loaders;
    return loaders;
}

// The loader of the class or of one of its bases.
Assets::Loader FindLoader(const Type& type) {
    // A loader for the class itself comes before those of its bases, which are searched depth
    // first in their listed order.
    for (const auto& [itsType, loader] : Loaders())
        if (&itsType() == &type) return loader;
    for (const Type* base : type.bases)
        if (const Assets::Loader loader = FindLoader(*base)) return loader;
    return nullptr;
}

// The class that the file is of: the one that is asked for, or a descendant that it names with "class".
const Type& TakeClass(Json& document, const Type& type, Reading& reading) {
    if (!document.is_object() || !document.contains("class")) return type;
    const Json name = document["class"];
    // Taken out because it chooses the class and is no field for ReadFields.
    document.erase("class");
    const Type* own = name.is_string() ? Type::Find(name.get<std::string>()) : nullptr;
    if (!own || !own->Is(type)) reading.Fail("class: there is no " + type.name + " called " + name.dump());
    return *own;
}

[[maybe_unused]] const bool resets = Frame::OnReset([] { Loaded().clear(); });
}  // namespace

// The map owns the result. None is returned if no file is found or the loader makes nothing, and
// as that isn't remembered, the next call looks again.
Asset* Assets::Load(const std::string& path, const Type& type) {
    const std::string key = ToLower(path);
    if (const auto found = Loaded().find(key); found != Loaded().end()) return found->second.get();
    const std::optional<std::string> file = Resources::Find(path);
    if (!file) return nullptr;

    std::unique_ptr<Asset> asset;
    if (const Loader loader = FindLoader(type)) {
        asset = loader(*file);
    } else {
        Json document = ParseJson(*Files::Read(*file), *file);
        Reading reading(*file);
        const Type& own = TakeClass(document, type, reading);
        if (!own.create) reading.Fail("a " + own.name + " can't be read from a file");
        asset.reset(dynamic_cast<Asset*>(own.create().release()));
        // Tries the text as an asset if the wanted class is one, then as a template if a
        // SceneObject is wanted. A target that set refuses counts as not found.
        reading.resolve = [&](const std::string& text, const std::function<bool(Tracked*)>& set, const ValueType& wanted) {
            if (wanted.record && wanted.record->Is(TypeOf<Asset>()))
                if (Asset* found = Load(text, *wanted.record); found && set(found)) return;
            // Objects that assets name are templates, to be copied.
            if (wanted.record == &TypeOf<SceneObject>() && Templates::Exists(text) && set(&Templates::Original(text))) return;
            reading.Fail("there is no " + (wanted.record ? wanted.record->name : "asset") + " \"" + text + "\"");
        };
        ReadFields(own, own.self(asset.get()), document, reading);
    }
    if (!asset) return nullptr;
    // Named after the file that was found, not the path asked for: "pools/Guests.json" gives
    // "Guests.json", then "Guests".
    asset->name = file->substr(file->rfind('/') + 1);
    asset->name.resize(asset->name.rfind('.'));
    return (Loaded()[key] = std::move(asset)).get();
}

bool Assets::AddLoader(const Type& (*type)(), Loader loader) {
    Loaders().emplace_back(type, loader);
    return true;
}

// The path comes without an extension, as none is cut off here. An asset already under that path
// is replaced and destroyed, so pointers to it end there.
void Assets::Add(std::unique_ptr<Asset> asset, const std::string& path) {
    asset->name = path.substr(path.rfind('/') + 1);
    Loaded()[ToLower(path)] = std::move(asset);
}
