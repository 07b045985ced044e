/*
 * Sets the closing gift of the first event chapter according to the player's group and reports
 * progress through the event. The gift is rewritten in the loaded event configuration whenever the
 * tests are applied, while the event callbacks send their milestones straight through Report.
 */
#include "framework/config/game_events_config.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"

void GameEventsBehavior::CheckForEnable() {
    Enabled = true;
    GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(GameEventName::FirstEvent);
    if (!event || event->EventChapters.empty() || event->EventChapters.front().Gifts.empty()) return;

    GiftSettings& gift = event->EventChapters.front().Gifts.back();
    // The configured gift is emptied first, so that nothing of it is mixed with the group's
    // reward: the skin group gets two skins and no gems or boosters, the others the reverse.
    gift.Coins = gift.Gems = gift.Immortality = gift.EventImmortality = 0;
    gift.Boosters.clear();
    gift.Skins.clear();
    if (GetCurrentGroupType() == GroupType::C_reward_skin) {
        gift.Skins = {{"Veruvo", "Underwater", false, ""}, {"Hostess", "Underwater", false, ""}};
    } else {
        gift.Gems = 50;
        gift.Immortality = 1800;
        gift.Boosters = {{BoosterType::Candies, 3}, {BoosterType::Wand, 3}, {BoosterType::ZavivUdivez, 3}};
    }
}

void GameEventsBehavior::OnEventLevelStarted(int level) {
    if (level == 0) Report({{"Conversion_Metrics", "lvl_event_s1"}});
}

// The first level, and every tenth one up to the sixtieth.
void GameEventsBehavior::OnEventLevelWon(int level) {
    const int number = level + 1;
    // Levels count from 0 here, so level 9 is reported as lvl_event_10, while level 69 gives 70
    // and is past the limit.
    if (number == 1 || (number % 10 == 0 && number <= 60)) Report({{"Conversion_Metrics", "lvl_event_" + std::to_string(number)}});
}

std::string GameEventsBehavior::GetAdditiveMetrics() const {
    if (ProgressNode::CurrentSelectedLocation() != HotelName::WestRoad) return {};
    switch (ProgressNode::GameProgressStats().LocationTotalLevel) {
        case 9: return "lvl_10";
        case 19: return "lvl_20";
        case 339: return "hotel_6";
        default: return {};  // the others are those of every test
    }
}
