#include "framework/levels/level_config.h"

#include "engine/core/register.h"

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
