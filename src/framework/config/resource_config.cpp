/*
 * Looks up resource rows by type and remembers which currency is the main one.
 * ReloadMainCoinResource picks it from the event state and the difficulty. CurrentMainCoin only
 * reads that choice, so it has to be reloaded when either of them changes.
 */
#include "framework/config/resource_config.h"

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/rows.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

REGISTER(ResourceConfig::Resource);
REGISTER(ResourceConfig);
REGISTER(ResourceConfigManager);

namespace {
ResourceType currentMainCoin = ResourceType::Unknown;
// The initialiser registers the reset at start-up; the bool itself is not read.
[[maybe_unused]] const bool resets = Frame::OnReset([] { currentMainCoin = ResourceType::Unknown; });
}  // namespace

const ResourceConfig::Resource* ResourceConfigManager::CurrentMainCoin() { return Get(currentMainCoin); }

void ResourceConfigManager::ReloadMainCoinResource() {
    // The event is asked first, so inside one the difficulty has no say.
    if (GameEventsNode::IsInsideEvent()) currentMainCoin = ResourceType::EventGold;
    else if (ProgressNode::CurrentDifficultyOnLocation() == LevelDifficulty::Starting) currentMainCoin = ResourceType::Gold;
    else currentMainCoin = ResourceType::Silver;
}

const ResourceConfig::Resource* ResourceConfigManager::Get(ResourceType type) { return FindRow(Main().Resources, &ResourceConfig::Resource::Key, type); }

std::string ResourceConfigManager::GetTMPKey(ResourceType type) {
    // Get gives null for a type without a row, which here becomes an empty text.
    const ResourceConfig::Resource* resource = Get(type);
    return resource ? resource->TMPAtlasKey : std::string();
}

Picture* ResourceConfigManager::GetSprite(ResourceType type) {
    const ResourceConfig::Resource* resource = Get(type);
    return resource ? resource->BaseIcon.Get() : nullptr;
}

Picture* ResourceConfigManager::GetBubbleSprite(ResourceType type) {
    const ResourceConfig::Resource* resource = Get(type);
    return resource ? resource->BubbleIcon.Get() : nullptr;
}
