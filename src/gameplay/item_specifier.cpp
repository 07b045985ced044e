/*
 * Registers ItemSpecifier with the fields that its header describes.
 */
#include "gameplay/item_specifier.h"

#include "engine/core/register.h"

REGISTER(ItemSpecifier);
