#include "framework/levels/level_config.h"

#include <algorithm>

#include "engine/core/register.h"
#include "framework/config/global_config.h"
#include "profile/skins_node.h"

REGISTER(BoosterGiftSettings);
REGISTER(SkinGiftSettings);
REGISTER(GiftSettings);
REGISTER(StorylineBehaviorInfo);
REGISTER(StorylineInfo);
REGISTER(LevelSettings);
REGISTER(ChapterSettings);
REGISTER(DifficultyChapters);
REGISTER(InstantCleaningSettings);
REGISTER(LocationSettings);
REGISTER(LevelConfig);

namespace {
bool IsOwned(const std::string& character, const std::string& skin) {
    return SkinsNode::GetSkinCondition(character, skin) == SkinConditionType::Unlocked;
}
}  // namespace

const std::string& SkinGiftSettings::GetRewardSkinName() const {
    return HaveAlternativeReward && IsOwned(CharacterName, SkinName) ? AlternativeSkinName : SkinName;
}

GiftSettings GiftSettings::WithoutOwnedSkins() const {
    GiftSettings gift = *this;
    const auto owned = std::erase_if(gift.Skins, [](const SkinGiftSettings& skin) { return IsOwned(skin.CharacterName, skin.GetRewardSkinName()); });
    gift.Gems += static_cast<int>(owned) * GlobalConfigManager::Main().OwnedSkinGems;
    return gift;
}

int LevelCount(std::span<const ChapterSettings> chapters) {
    int count = 0;
    for (const ChapterSettings& chapter : chapters) count += static_cast<int>(chapter.Levels.size());
    return count;
}

int LevelCount(std::span<const ChapterSettings> chapters, int first) {
    return LevelCount(chapters.first(static_cast<std::size_t>(std::clamp(first, 0, static_cast<int>(chapters.size())))));
}
