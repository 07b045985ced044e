#pragma once

#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

// The test of the pet or of the clock, if the player is among those who try it out on a hard level; or none.
template <class Test>
Test* HardLevelTest() {
    using Group = typename Test::GroupType;
    Test* test = BehaviorsManager::RunningTest<Test>();
    return test && (test->GetCurrentGroupType() == Group::B_pwall || test->GetCurrentGroupType() == Group::C_norm) ? test : nullptr;
}
