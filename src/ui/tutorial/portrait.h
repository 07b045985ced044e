/*
 * Names the speakers and moods for tutorials; each enum is listed again in its DESCRIBE line, so a
 * new value must go into both places.
 */
#pragma once

#include "engine/core/open_enum.h"

// Who speaks in a tutorial, and in what mood.
enum class Portrait { None, Wendy, Ruzide, MrRich, Grandma, Stephanie, Hostess_WithCat, Christian, Michael, MrRadcliffe, Veruvo };
DESCRIBE_OPEN_ENUM(Portrait, None, Wendy, Ruzide, MrRich, Grandma, Stephanie, Hostess_WithCat, Christian, Michael, MrRadcliffe, Veruvo)

enum class CharacterEmotion { Normal, Angry, Happy, Sad, Shocked, Special1, Special2 };
DESCRIBE_ENUM(CharacterEmotion, Normal, Angry, Happy, Sad, Shocked, Special1, Special2)
