/*
 * Finds an asset by trying the folders in their listed order, so the first folder that has the
 * name wins.
 */
#include "session/scriptable_object_container.h"

#include "engine/core/asset.h"
#include "engine/core/register.h"

REGISTER(ScriptableObjectContainer);

Asset* ScriptableObjectContainer::GetConfig(const std::string& name) const {
    for (const std::string& folder : _configsArray)
        if (Asset* asset = Assets::Load<Asset>(folder + "/" + name)) return asset;
    return nullptr;
}
