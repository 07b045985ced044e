/*
 * Checks that TreeAsset::CheckAll() finds no mistakes and that the global OrderGuestCooldown is
 * positive.
 */
#include "engine/trees/tree_asset.h"
#include "engine/trees/tree_variable.h"
#include "world.h"

using TreesTest = WorldTest;

TEST_F(TreesTest, EveryTreeNamesOnlyWhatExists) {
    EXPECT_THAT(TreeAsset::CheckAll(), testing::IsEmpty());
    EXPECT_GT(TreeVariables::Global().Get<float>("OrderGuestCooldown"), 0);
}
