#pragma once

#include <string_view>

#include "profile/profile_node.h"

struct VersionDataContainer {
    bool UseDevBalance = false;  // sheets come from their development addresses; only an edited save says so
    int PlayerVersion = 0;

    DESCRIBE(VersionDataContainer, (), (UseDevBalance, PlayerVersion))
};

// Versions as numbers: "1.1.14" is 1001014.
class VersionNode : public ProfileNode<VersionDataContainer, VersionNode> {
public:
    static VersionDataContainer GetDefaultData() { return {}; }
    static void Join(VersionDataContainer&, const VersionDataContainer&) {}

    static int ConvertVersion(std::string_view version);
    // Below 0, 0 or above, as the first is older, the same or newer.
    static int Compare(int a, int b) { return (a > b) - (a < b); }
    static int Compare(int a, std::string_view b) { return Compare(a, ConvertVersion(b)); }
    static int Compare(std::string_view a, std::string_view b) { return Compare(ConvertVersion(a), ConvertVersion(b)); }
    static int Compare(std::string_view a, int b) { return Compare(ConvertVersion(a), b); }

    // Players from before 1.1.14 start again at the first level.
    static void CheckMigrate();
};
