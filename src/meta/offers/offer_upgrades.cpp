/*
 * Works out which hotel upgrades an offer would hand over at this moment, judged against the
 * player's saved state. Event rewards and unique rewards take different routes to a grant, but
 * both pass through UnlessOwned, so an upgrade already reached or under delivery drops out. An
 * answer holds only until the progress or the event changes, so ask again rather than keep it.
 */
#include "meta/offers/offer_upgrades.h"

#include "framework/config/hotel_upgrade.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

namespace {

// Without a saved state there is no grant either. With a saved level of 2, a grant of level 3
// passes and one of level 2 does not.
std::optional<UpgradeGrant> UnlessOwned(const UpgradeGrant& grant, const UpgradeSaveToken* state) {
    return state && !state->isDelivering && state->level < grant.level ? std::optional(grant) : std::nullopt;
}

std::optional<UpgradeGrant> NextLevelHere(HotelUpgradeType type, int number) {
    const UpgradeGrant next = UpgradesNode::NextLevel(ProgressNode::CurrentSelectedLocation(), type, number);
    return UnlessOwned(next, UpgradesNode::GetDataForUpgrade(next.hotel, type, number));
}

}  // namespace

std::optional<UpgradeGrant> RecommendedUpgrade() {
    const Recommendation* advice = UpgradesNode::CheckForRecommendation();
    return advice ? NextLevelHere(advice->upgradeType, advice->upgradeNumber) : std::nullopt;
}

std::optional<UpgradeGrant> EventUpgrade(const UpgradeRewardInfo& reward) {
    // The last event's data counts only while the player is inside an event; its name and counter
    // then tie the grant to that run.
    const GameEventSaveToken* run = GameEventsNode::IsInsideEvent() ? GameEventsNode::LastGameEventData() : nullptr;
    if (!run) return {};
    const UpgradeGrant grant{reward.LocationName, reward.UpgradeType, reward.UpgradeNumber, reward.UpgradeLevel, run->eventName, run->eventCounter};
    return UnlessOwned(grant, UpgradesNode::GetDataForUpgrade(reward.LocationName, reward.UpgradeType, reward.UpgradeNumber));
}

std::vector<UpgradeGrant> UpgradesOf(const SpecialOfferConfig::Definition& offer) {
    std::vector<UpgradeGrant> upgrades;
    const auto add = [&](const std::optional<UpgradeGrant>& upgrade) {
        if (upgrade) upgrades.push_back(*upgrade);
    };
    for (const UpgradeRewardInfo& reward : offer.UpgradeRewards) add(EventUpgrade(reward));
    for (const UniqueRewards reward : offer.UniqueRewards) {
        if (reward == UniqueRewards::RecomendedUpgrade) add(RecommendedUpgrade());
        if (reward == UniqueRewards::BubbleGumMachine) add(NextLevelHere(HotelUpgradeType::LocationSpecial, 0));
    }
    return upgrades;
}
