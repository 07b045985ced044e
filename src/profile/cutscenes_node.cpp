/*
 * Puts the last skipped name into the profile and saves.
 */
#include "profile/cutscenes_node.h"

#include "engine/core/register.h"

REGISTER(CutscenesDataContainer);

void CutscenesNode::SetLastSkipped(const std::string& name) {
    Data().LastSkipped = name;
    Save();
}
