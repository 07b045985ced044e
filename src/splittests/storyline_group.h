#pragma once

#include "engine/core/describe.h"

// The groups of the storyline test: which story the tutorials tell.
enum class StorylineGroup { A_no_story, B_family, C_romantic };
DESCRIBE_ENUM(StorylineGroup, A_no_story, B_family, C_romantic);
