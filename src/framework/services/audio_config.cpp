#include "framework/services/audio_config.h"

#include "engine/base/log.h"
#include "engine/core/register.h"

REGISTER(AudioConfig::Item);
REGISTER(AudioConfig);
REGISTER(AudioConfigManager);

SoundInfo::SoundInfo(std::string assetPath) : AssetPath(std::move(assetPath)) {
    constexpr std::string_view Prefix = "Assets/Resources/";
    if (AssetPath.size() > Prefix.size()) ResourcesPath = AssetPath.substr(Prefix.size(), AssetPath.rfind('.') - Prefix.size());
    AssetName = AssetPath.substr(AssetPath.rfind('/') + 1);
}

std::shared_ptr<const SoundInfo> AudioConfigManager::GetInfo(SoundType sound) {
    if (_dic.empty())
        for (const AudioConfig::Item& item : _localInstance->AudioClips) _dic.emplace(item.soundType, std::make_shared<SoundInfo>(item.AudioClip));
    if (const auto found = _dic.find(sound); found != _dic.end()) return found->second;
    LogInfo("AudioConfig not found clips from " + EnumName(sound));
    return std::make_shared<SoundInfo>("");
}
