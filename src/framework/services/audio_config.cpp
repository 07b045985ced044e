/*
 * Turns the table of clips into a lookup by sound type on the first request, then hands out shared
 * infos from it. Each type remembers its last choice, so that the next one can differ.
 */
#include "framework/services/audio_config.h"

#include <algorithm>
#include <random>

#include "engine/base/log.h"
#include "engine/core/register.h"

REGISTER(AudioConfig::Item);
REGISTER(AudioConfig);
REGISTER(AudioConfigManager);

SoundInfo::SoundInfo(std::string assetPath, bool restsInPause) : AssetPath(std::move(assetPath)), RestsInPause(restsInPause) {
    constexpr std::string_view Prefix = "Assets/Resources/";
    // The prefix has 17 characters. In "Assets/Resources/Sounds/tap.ogg" the last dot is at 27, so
    // 10 characters are taken: "Sounds/tap". A path no longer than the prefix, such as an empty
    // one, leaves this empty.
    if (AssetPath.size() > Prefix.size()) ResourcesPath = AssetPath.substr(Prefix.size(), AssetPath.rfind('.') - Prefix.size());
    AssetName = AssetPath.substr(AssetPath.rfind('/') + 1);
}

std::shared_ptr<const SoundInfo> AudioConfigManager::GetInfo(SoundType sound, int variant) {
    static std::minstd_rand dice;  // its own: what is heard doesn't change what happens
    if (_dic.empty())
        for (const AudioConfig::Item& item : _localInstance->AudioClips) {
            // AudioClip becomes number 0 and Variants follow from 1. Items that repeat a type add
            // to the same list.
            auto& variants = _dic[item.soundType].variants;
            variants.push_back(std::make_shared<SoundInfo>(item.AudioClip, item.RestsInPause));
            for (const std::string& clip : item.Variants) variants.push_back(std::make_shared<SoundInfo>(clip, item.RestsInPause));
        }
    const auto found = _dic.find(sound);
    if (found == _dic.end()) {
        LogInfo("AudioConfig not found clips from " + EnumName(sound));
        return std::make_shared<SoundInfo>("");
    }
    auto& [variants, last] = found->second;
    if (variant != AnyVariant) last = std::min<std::size_t>(variant, variants.size() - 1);
    else if (variants.size() > 1) last = (last + 1 + dice() % (variants.size() - 1)) % variants.size();
    return variants[last];
}
