/*
 * Collects what is due to the player and spends his money, working straight on the game's profile
 * without its windows. GoShopping has ChooseUpgrade decide anew after each purchase, because a
 * purchase changes both the purse and what is on offer. IsForSale tells what is offered, and
 * CanBuy adds whether he can pay for it. Decorations come after the upgrades and leave the gold
 * for the dearest next one untouched.
 */
#include "balance/errands.h"

#include <algorithm>

#include "framework/config/booster_config.h"
#include "framework/config/global_config.h"
#include "framework/config/hotel_decorations.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/util/collection_utils.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/decoration/decoration_offers.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/daily_login_node.h"
#include "profile/decorations_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

namespace {

const std::vector<Ref<HotelUpgradeBase>>& Upgrades() { return LocationConfig::Instance()->HotelUpgrades()->setOfUpgradesForHotel; }

// Its next level is sold here, and not for real money.
bool IsForSale(const HotelUpgradeBase& upgrade) {
    const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(upgrade);
    if (!state || state->isDelivering || !UpgradesNode::IsOpen(upgrade)) return false;
    const int next = state->level + 1;
    // The bound is tested first, so GetLevel is asked only for a level below it. With a bound of
    // 3, level 1 can rise to 2, and at level 2 nothing more is sold.
    return next < upgrade.GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation()) && !upgrade.GetLevel(next).inAppUpgrade;
}

bool CanBuy(const HotelUpgradeBase& upgrade) {
    // IsForSale has to come first: it makes sure that there is saved data to dereference.
    return IsForSale(upgrade) && UpgradesNode::CanBuyUpgrade(upgrade, *UpgradesNode::GetDataForUpgrade(upgrade), GameEventsNode::IsInsideEvent());
}

const HotelUpgradeBase* FindAdvised() {
    const Recommendation* advice = UpgradesNode::CheckForRecommendation();
    const HotelUpgradeBase* upgrade = advice ? FindUpgrade(advice->upgradeType, advice->upgradeNumber) : nullptr;
    // Null stands for no advice, an unknown upgrade or one that isn't for sale; ChooseUpgrade then
    // chooses as if he followed none.
    return upgrade && IsForSale(*upgrade) ? upgrade : nullptr;
}

// What he wants most of all that he can pay, or none. Whoever follows advice saves for it. The gum machine comes last.
const HotelUpgradeBase* ChooseUpgrade(bool followsAdvice) {
    // If the advised upgrade is too dear, the null ends GoShopping's loop, even when something
    // cheaper could be paid.
    if (const HotelUpgradeBase* advised = followsAdvice ? FindAdvised() : nullptr) return CanBuy(*advised) ? advised : nullptr;
    std::vector<const HotelUpgradeBase*> choice;
    const HotelUpgradeBase* machine = nullptr;
    for (const Ref<HotelUpgradeBase>& upgrade : Upgrades()) {
        if (!CanBuy(*upgrade)) continue;
        if (upgrade->upgradeType == HotelUpgradeType::LocationSpecial) machine = upgrade;
        else choice.push_back(upgrade);
    }
    // If the machine can't be bought either, this is null and the shopping ends.
    return choice.empty() ? machine : CollectionUtils::GetRandomElement(choice);
}

// Takes the price without checking the purse, so CanBuy must have held just before.
void Buy(const HotelUpgradeBase& upgrade) {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    const bool isEvent = GameEventsNode::IsInsideEvent();
    const int level = UpgradesNode::GetDataForUpgrade(upgrade)->level + 1;
    for (const ResourceRewardInfo& price : upgrade.GetPrice(level, isEvent)) BalanceNode::RemoveResource(price.Value, price.Type);
    // In an event the upgrade rises at once. Elsewhere one with a delivery time is only sent for,
    // and a later TakeWhatIsThere receives it.
    if (isEvent) GameEventsNode::LevelUpEventUpgrade(GameEventsNode::Data().lastActiveEventName, upgrade.upgradeType, upgrade.upgradeNumberId);
    else if (upgrade.GetDeliveryTime(level) > 0) UpgradesNode::StartUpgradeDelivery(upgrade.upgradeType, upgrade.upgradeNumberId);
    else UpgradesNode::LevelUpUpgrade(hotel, upgrade.upgradeType, upgrade.upgradeNumberId);
}

// For the dearest upgrade that he might buy next.
int GoldToKeep() {
    // The highest single price and not the sum: next levels for 300 and 500 gold keep back 500. If
    // nothing is for sale, nothing is kept.
    int most = 0;
    for (const Ref<HotelUpgradeBase>& upgrade : Upgrades()) {
        if (!IsForSale(*upgrade)) continue;
        for (const ResourceRewardInfo& price : upgrade->GetPrice(UpgradesNode::GetDataForUpgrade(*upgrade)->level + 1, false))
            if (price.Type == ResourceType::Gold) most = std::max(most, price.Value);
    }
    return most;
}

void Decorate() {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    const std::vector<DecorationType>& things = HotelDecorations::DataOf(hotel);
    for (int thing = 0; thing < static_cast<int>(things.size()); thing++) {
        const std::vector<DecorationSet>& looks = things[static_cast<std::size_t>(thing)].DecorationSets;
        for (int i = 1; i < static_cast<int>(looks.size()); i++) {
            const DecorationSet& look = looks[static_cast<std::size_t>(i)];
            const DecorationsSkinData* saved = DecorationsNode::GetDataForSkin(hotel, thing, i);
            // The reserve comes on top of the price: with 500 to keep, a look for 200 needs 700 in
            // the purse. It is worked out last, only for looks that pass the other tests.
            if (!saved || saved->isOwned || look.Resource != ResourceType::Gold || !IsOpen(look) ||
                !BalanceNode::CanSpend(look.Price + GoldToKeep(), ResourceType::Gold))
                continue;
            BalanceNode::RemoveResource(look.Price, ResourceType::Gold);
            DecorationsNode::BuySkin(hotel, thing, i);
        }
    }
}

}  // namespace

void TakeWhatIsThere() {
    // Inside an event its reward is all he collects; the rest waits until he is back in a hotel.
    if (GameEventsNode::IsInsideEvent()) return GameEventsNode::GainReward();
    if (ChapterRewardsNode::IsRewardTime()) ChapterRewardsNode::GainReward();
    // Comes before the shopping, since IsForSale refuses an upgrade while it is being delivered.
    UpgradesNode::ReceiveDeliveredUpgrades(ProgressNode::CurrentSelectedLocation(), true);
    DailyLoginNode::TakeGift();
    while (FortuneWheelNode::FreeSpins() > 0 && GlobalConfigManager::Main().FortuneWheelUnlockLevel.IsOpenByProgress(false)) FortuneWheelNode::Turn(true);
    // Goes through all hotels, not just the one he is in.
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations) ProgressNode::TakeIncome(hotel.Name);
}

void GoShopping(bool followsAdvice) {
    while (const HotelUpgradeBase* upgrade = ChooseUpgrade(followsAdvice)) Buy(*upgrade);
    // Decorate reckons with ordinary gold and the prices outside events, so it is left out inside
    // one.
    if (!GameEventsNode::IsInsideEvent()) Decorate();
}

void BuyBoosters() {
    for (const BoosterType type : GameSessionMediator::GetSessionAvailableBoosters()) {
        const BoosterConfig::BoosterInfo& pack = *BoosterConfigManager::Get(type);
        // A pack is bought only when none of that type is left, so he doesn't pile them up.
        if (!BoostersNode::IsBoosterAvailable(type) || BoostersNode::GetBoosterCount(type) > 0 ||
            !BalanceNode::CanSpend(pack.Price, ResourceType::Gems))
            continue;
        BalanceNode::RemoveResource(pack.Price, ResourceType::Gems);
        BoostersNode::AddBooster(type, pack.PackAmount, 0);
    }
}

// An upgrade on its way counts as bought, because it is already paid: level 2 with a delivery
// under way adds 3. One without saved data adds nothing.
int CountBoughtUpgrades() {
    int count = 0;
    for (const Ref<HotelUpgradeBase>& upgrade : Upgrades())
        if (const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(*upgrade)) count += state->level + (state->isDelivering ? 1 : 0);
    return count;
}
