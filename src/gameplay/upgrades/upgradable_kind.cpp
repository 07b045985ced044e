/*
 * Keeps the list of upgradable kinds and finds the one that speaks for a given station.
 */
#include "gameplay/upgrades/upgradable_kind.h"

#include <vector>

#include "engine/core/type.h"

namespace {
// Kinds add themselves while static variables of other .cpp files are initialized, in no fixed
// order; a static inside the function exists from the first call on.
std::vector<UpgradableKind>& Kinds() {
    static std::vector<UpgradableKind> kinds;
    return kinds;
}
}  // namespace

void UpgradableKind::Add(const UpgradableKind& kind) {
    Kinds().push_back(kind);
}

const UpgradableKind* UpgradableKind::Of(const Component& station) {
    // Climbs from the station's own type along the first base of each, so the nearest ancestor
    // with a kind wins over a more distant one.
    for (const Type* type = &station.GetType(); type; type = type->bases.empty() ? nullptr : type->bases.front())
        for (const UpgradableKind& kind : Kinds())
            if (&kind.type() == type) return &kind;
    return nullptr;
}
