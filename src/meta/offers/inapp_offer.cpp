/*
 * Hands over what a paid offer holds and records the purchase. OnPurchaseCompleted finds the
 * offer's table entry by _offerId, lets the helpers above it give out the contents kind by kind,
 * then sets the purchase marks, sends the report and retires the offer. The order matters:
 * upgrades are granted before the unique rewards that build on them, and listeners hear of the
 * purchase last.
 */
#include "engine/core/enums.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/reward_configs.h"
#include "framework/config/special_offers_config.h"
#include "framework/core/log.h"
#include "framework/session/level_run.h"
#include "meta/offers/offer_reports.h"
#include "meta/offers/offer_upgrades.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/products.h"
#include "meta/store/purchase_marks.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/immortality_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_manager.h"
#include "profile/upgrades_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

namespace {

using Definition = SpecialOfferConfig::Definition;

// Gems go through purchase_marks as paid ones, other resources straight to the balance. Both are
// counted in the statistics.
void GrantResources(const Definition& offer) {
    for (const ResourceRewardInfo& resource : offer.Resources) {
        if (resource.Type == ResourceType::Gems)
            purchase_marks::AddPaidGems(resource.Value);
        else
            BalanceNode::AddResource(resource.Value, resource.Type);
        AnalyticsNode::AddPurcasedResourseStat(resource.Value, resource.Type);
    }
}

void GrantBoosters(const Definition& offer) {
    for (const BoosterGiftSettings& booster : offer.Boosters) {
        BoostersNode::AddBooster(booster.Type, booster.Amount, booster.Time);
        AnalyticsNode::AddPurcasedBoostersStat(booster.Amount);
    }
}

// It is among the upgrades. A running level shows it at once.
void ShowGumMachine() {
    if (LevelRun::IsPlaying()) EventsController::Fire(TargetedEntityUpdate{HotelUpgradeType::LocationSpecial});
    // Sent whether or not a level is running.
    AnalyticsManager::SendEventBubbleGumPurchase();
}

void GrantPanda() {
    // The behavior may be absent; the pet is unlocked all the same.
    if (auto* test = BehaviorsManager::GetBehavior<PetGumBehavior>()) test->SetConversionState("purch");
    PetsNode::UnlockPet(PetType::RedPanda);
}

void GrantClock() {
    // As with the panda, the test only gets a report, and the passive doesn't depend on it.
    if (auto* test = BehaviorsManager::GetBehavior<ClockBehavior>()) test->ReportConversion();
    PassivesNode::UnlockPassive(PassivesType::Clock);
}

void Grant(UniqueRewards reward) {
    // There is no default, so a compiler that checks switches over enums can point out a new
    // reward without a case. Such a reward would grant nothing.
    switch (reward) {
        case UniqueRewards::PellarinSkinBlackCostume:
            return PurchasesNode::PurchaseSkin();
        case UniqueRewards::ClockPassive:
            return GrantClock();
        case UniqueRewards::PandaPet:
            return GrantPanda();
        case UniqueRewards::BubbleGumMachine:
            return ShowGumMachine();
        case UniqueRewards::PellarinSkinGodCostume:
            return PurchasesNode::PurchaseSkinGod();
        case UniqueRewards::ChristmasGraphics:
            return PurchasesNode::PurchaseChristmasDecor();
        case UniqueRewards::OffInspectorWestRoad:
            return PurchasesNode::PurchaseOffInspector(HotelName::WestRoad);
        case UniqueRewards::OffInspectorIsland:
            return PurchasesNode::PurchaseOffInspector(HotelName::Island);
        case UniqueRewards::RecomendedUpgrade:
            return;  // one of the upgrades
        case UniqueRewards::PellarinSkinGodShoes:
        case UniqueRewards::GirlSkinBlackCostume:
            return;  // the wardrobe opens them
    }
}

}  // namespace

void InappOffer::OnPurchaseCompleted(const StoreProduct&, bool) {
    const SpecialOfferConfig* config = SpecialOffersMediator::FindOffer(_offerId);
    // Leaves before anything is granted, marked or reported, and the offer isn't disabled.
    if (!config) return Log::Error<InappOffer>("somebody has paid for " + _offerId + ", of which no table says what it gives");
    const Definition& offer = config->OfferInfo;
    GrantResources(offer);
    GrantBoosters(offer);
    // A list already kept in _upgrades wins; UpgradesOf is asked only when there is none.
    const std::vector<UpgradeGrant> upgrades = _upgrades ? *_upgrades : UpgradesOf(offer);
    for (const UpgradeGrant& upgrade : upgrades) UpgradesNode::Grant(upgrade);
    // After the upgrades, because ShowGumMachine tells a running level to update an entity whose
    // upgrade must be there by then.
    for (const UniqueRewards reward : offer.UniqueRewards) Grant(reward);
    if (offer.ImmortalTime > 0) ImmortalityNode::BecomeImmortal(offer.ImmortalTime);
    purchase_marks::MarkForCascade();
    purchase_marks::MarkFirstPurchase();
    SkinsManager::OnOfferBought(_offerId);

    // Taken and sent before DisableOffer, so that it describes the offer as it stood when it was
    // bought.
    const OfferReport report = ReportOf(_offerId);
    AnalyticsManager::SendEventOfferPurchase(_offerId, ProductId(), _placement, report.payerGroup, report.trigger, report.timeToBuy);
    PurchasesNode::DisableOffer(_offerId);
    PurchasesNode::SaveBuyedOffer(_offerId);
    // Last, so that listeners find the goods in the profile and the offer already marked as
    // bought.
    EventsController::Fire(OfferPurchasedEvent{_offerId});
}
