#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "framework/services/sound_type.h"

// The file of each sound.
struct AudioConfig : Config {
    struct Item {
        SoundType soundType = SoundType::Unknown;
        std::string AudioClip;  // "Assets/Resources/Sounds/tap.ogg"

        DESCRIBE(Item, (), (soundType, AudioClip))
    };
    std::vector<Item> AudioClips;

    DESCRIBE(AudioConfig, (Config), (AudioClips))
};

// Where a sound is found. There is one for each type; they are compared by identity.
struct SoundInfo {
    std::string AssetPath;      // as the table has it
    std::string ResourcesPath;  // by which it is loaded: "Sounds/tap"
    std::string AssetName;      // "tap.ogg"

    explicit SoundInfo(std::string assetPath);
};

class AudioConfigManager : public SheetSingleton<AudioConfig, AudioConfigManager> {
public:
    // A sound that the table lacks gets an info without a path.
    std::shared_ptr<const SoundInfo> GetInfo(SoundType sound);

private:
    std::unordered_map<SoundType, std::shared_ptr<const SoundInfo>> _dic;

    DESCRIBE(AudioConfigManager, (SheetParserContainer), (_localInstance))
};
