/*
 * Registers the container and the row type it holds.
 */
#include "profile/recommendations_node.h"

#include "engine/core/register.h"

REGISTER(InappSplitTestData);
REGISTER(RecommendationsDataContainer);
