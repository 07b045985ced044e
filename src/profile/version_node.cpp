/*
 * Turns dotted version text into one comparable number, and sends saves older than 1.1.14 back to
 * the default level.
 */
#include "profile/version_node.h"

#include "engine/base/numbers.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "profile/progress_node.h"

REGISTER(VersionDataContainer);

int VersionNode::ConvertVersion(std::string_view version) {
    static constexpr int weights[] = {1'000'000, 1'000, 1};
    const std::vector<std::string> parts = Split(version, '.');
    int sum = 0;
    for (std::size_t i = 0; i < std::size(weights); i++) {
        // A missing, unreadable or out-of-range part is logged and adds nothing, so "1.2" gives
        // 1002000; staying below 1000 keeps a part from spilling into its neighbour's digits.
        const int number = i < parts.size() ? NumberFrom<int>(parts[i]).value_or(-1) : -1;
        if (number >= 0 && number < 1000) sum += weights[i] * number;
        else Log::Error<VersionNode>("\"" + std::string(version) + "\" has no number in place " + std::to_string(i + 1));
    }
    return sum;
}

void VersionNode::CheckMigrate() {
    if (Compare(Data().PlayerVersion, "1.1.14") < 0) ProgressNode::SetLevel({});
}
