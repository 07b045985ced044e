#pragma once

#include "engine/core/describe.h"

// The kinds of things that an upgrade improves.
enum class UpgradeEntity { Item, Generator, Service };
DESCRIBE_ENUM(UpgradeEntity, Item, Generator, Service);
