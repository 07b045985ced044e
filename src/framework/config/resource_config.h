#pragma once

#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/level_goal_type.h"
#include "shared/param_image.h"
#include "shared/resource_type.h"

class Picture;

// How each resource looks, and which goal it counts towards.
struct ResourceConfig : Config {
    struct Resource {
        ResourceType Key = ResourceType::Gold;
        Ref<Picture> BaseIcon, BubbleIcon;
        std::string TMPAtlasKey;  // names its icon in texts
        bool MayBeMainCoin = false;
        LevelGoalType LinkedGoalToResource = LevelGoalType::GetGold;
        // How upgrade screens show what is paid in it.
        ParamImage CoinCheckOutParamType{}, CoinCheckInParamType{}, CoinMainParamType{}, CoinBonusParamType{};

        DESCRIBE(Resource, (), (Key, BaseIcon, BubbleIcon, TMPAtlasKey, MayBeMainCoin, LinkedGoalToResource, CoinCheckOutParamType, CoinCheckInParamType,
                                CoinMainParamType, CoinBonusParamType))
    };
    std::vector<Resource> Resources;

    DESCRIBE(ResourceConfig, (Config), (Resources))
};

class ResourceConfigManager : public SheetSingleton<ResourceConfig, ResourceConfigManager> {
public:
    // The currency that the current level pays: none before the first level scene.
    static const ResourceConfig::Resource* CurrentMainCoin();
    // Event gold inside a live event, gold at the first difficulty, silver afterwards.
    static void ReloadMainCoinResource();

    static const ResourceConfig::Resource* Get(ResourceType type);
    static std::string GetTMPKey(ResourceType type);
    static Picture* GetSprite(ResourceType type);
    static Picture* GetBubbleSprite(ResourceType type);

private:
    DESCRIBE(ResourceConfigManager, (SheetParserContainer), (_localInstance))
};
