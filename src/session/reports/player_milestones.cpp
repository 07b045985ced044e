/*
 * Compares a player's totals with fixed steps and returns the names of the events that are due;
 * sending them is left to the caller. Spending is remembered in StoredSettings, while the video
 * counts keep no memory and must hit a step exactly.
 */
#include "session/reports/player_milestones.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/core/text.h"
#include "profile/analytics_node.h"

namespace {

constexpr double FirstDaySpendings[] = {1.8, 4.5, 9, 18, 27, 45, 70};  // dollars
constexpr int Videos[] = {5, 10, 20, 40, 60};
constexpr int FirstDayVideos[] = {1, 5, 10, 20, 30, 50, 100};

// A count of 10 gives one name and 11 gives none; asking twice with 10 gives the name twice.
std::vector<std::string> Event(const auto& counted, int count, const std::string& before, const std::string& after) {
    if (std::ranges::find(counted, count) == std::end(counted)) return {};
    return {before + std::to_string(count) + after};
}

}  // namespace

std::vector<std::string> player_milestones::NewFirstDaySpendings() {
    const AnalyticsDataContainer& player = AnalyticsNode::Data();
    if (player.DaysPassedFromFirst > 0) return {};
    std::vector<std::string> events;
    for (const double dollars : FirstDaySpendings) {
        const std::string text = NumberText(dollars);
        // One purchase can pass several steps: a total of 5 gives both 1.8 and 4.5, and a later
        // total of 10 adds only 9.
        if (dollars > player.AllPurchasesValue || StoredSettings::Has(text)) continue;
        // Marked before anything is sent, so a caller that drops the returned names loses them.
        StoredSettings::SetInt(text, 1);
        events.push_back("IAP_" + text + "_D0");
    }
    return events;
}

std::vector<std::string> player_milestones::VideosWatched(int count) { return Event(Videos, count, "Rewarded_", ""); }
std::vector<std::string> player_milestones::VideosWatchedOnFirstDay(int count) { return Event(FirstDayVideos, count, "RV_", "_D0"); }
