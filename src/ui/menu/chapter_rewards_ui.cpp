/*
 * Registers ChapterRewardsUI with the engine; its behaviour is in the header.
 */
#include "ui/menu/chapter_rewards_ui.h"

#include "engine/core/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

REGISTER(ChapterRewardsUI);
