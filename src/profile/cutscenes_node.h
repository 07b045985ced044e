/*
 * Keeps one name in the profile, which the setter replaces and saves.
 */
#pragma once

#include <string>

#include "profile/profile_node.h"

struct CutscenesDataContainer {
    std::string LastSkipped;

    DESCRIBE(CutscenesDataContainer, (), (LastSkipped))
};

class CutscenesNode : public ProfileNode<CutscenesDataContainer, CutscenesNode> {
public:
    static CutscenesDataContainer GetDefaultData() { return {}; }
    /* Nothing is taken over: our name stays, even if it is empty. */
    static void Join(CutscenesDataContainer&, const CutscenesDataContainer&) {}

    static const std::string& LastSkipped() { return Data().LastSkipped; }
    static void SetLastSkipped(const std::string& name);
};
