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
        std::string AudioClip;             // "Assets/Resources/Sounds/tap.ogg"
        std::vector<std::string> Variants;  // more clips of a sound that is heard often
        bool RestsInPause = false;          // work, which isn't done while the game is paused

        DESCRIBE(Item, (), (soundType, AudioClip, Variants, RestsInPause))
    };
    std::vector<Item> AudioClips;

    DESCRIBE(AudioConfig, (Config), (AudioClips))
};

// Where a clip is found. There is one for each clip of a type; they are compared by identity.
struct SoundInfo {
    std::string AssetPath;      // as the table has it
    std::string ResourcesPath;  // by which it is loaded: "Sounds/tap"
    std::string AssetName;      // "tap.ogg"
    bool RestsInPause;

    explicit SoundInfo(std::string assetPath, bool restsInPause = false);
};

class AudioConfigManager : public SheetSingleton<AudioConfig, AudioConfigManager> {
public:
    static constexpr int AnyVariant = -1;

    // Of a sound with variants, the one of that number, the last standing for all after it; or any but the one before.
    // A sound that the table lacks gets an info without a path.
    std::shared_ptr<const SoundInfo> GetInfo(SoundType sound, int variant = AnyVariant);

private:
    struct Sound {
        std::vector<std::shared_ptr<const SoundInfo>> variants;
        std::size_t last = 0;  // that was given out
    };
    std::unordered_map<SoundType, Sound> _dic;

    DESCRIBE(AudioConfigManager, (SheetParserContainer), (_localInstance))
};
