/*
 * Registers the catalogue's records, picks the skin that a gift gives, and counts levels over
 * chapters.
 */
#include "framework/levels/level_config.h"

#include <algorithm>

#include "engine/core/register.h"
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

const std::string& SkinGiftSettings::GetRewardSkinName() const {
    // Ownership is asked anew at each call, so the answer can change once the skin is unlocked.
    const bool ownsIt = SkinsNode::GetSkinCondition(CharacterName, SkinName) == SkinConditionType::Unlocked;
    return HaveAlternativeReward && ownsIt ? AlternativeSkinName : SkinName;
}

int LevelCount(std::span<const ChapterSettings> chapters) {
    int count = 0;
    for (const ChapterSettings& chapter : chapters) count += static_cast<int>(chapter.Levels.size());
    return count;
}

int LevelCount(std::span<const ChapterSettings> chapters, int first) {
    // For chapters of 3, 4 and 5 levels, first = 2 gives 7, 9 gives all 12 and -1 gives 0. Without
    // the clamp, a span longer than the list would be undefined.
    return LevelCount(chapters.first(static_cast<std::size_t>(std::clamp(first, 0, static_cast<int>(chapters.size())))));
}
