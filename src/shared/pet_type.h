/*
 * Names the pets, with None as the zero value.
 */
#pragma once

#include "engine/core/describe.h"

enum class PetType { None, Cat, RedPanda };
DESCRIBE_ENUM(PetType, None, Cat, RedPanda);
