/*
 * Tests how special offers start, run, end and are sold. An offer's reasons are the numbered
 * operands of its formula; when the formula holds, the mediator starts the offer's timer, which
 * ends by time, by a hide condition, by a purchase or because the player already has what is sold.
 * The fixture registers the config managers; a test then adds its offers, starts the mediator with
 * Init and changes the profile or fires events. The order matters, since the offers have to be in
 * the config before Init. The last test checks the kinds of reasons directly, without the
 * mediator.
 */
#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/hotel_upgrade.h"
#include "meta/offers/offer_base.h"
#include "meta/offers/offer_formula.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/products.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/immortality_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/lives_node.h"
#include "profile/pets_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_node.h"
#include "profile/upgrades_node.h"

// There is no precedence between "and" and "or": "{0} or {1} and {2}" is read as ({0} or {1}) and
// {2}, so operand 0 alone isn't enough. "not" takes just the operand or bracket after it, and two
// operands side by side count as joined by "and".
TEST(OfferFormulaTest, GoesFromLeftToRight) {
    const struct {
        const char* text;
        const char* holdsFor;  // the operands that are true, in each case in which the whole is
    } rows[] = {
        {"{0} {1}", "01 012"},
        {"{0} or {1} and {2}", "02 12 012"},
        {"not {0} and {1}", "1 12"},
        {"{0} and not ({1} or {2})", "0"},
        {"({0} or {1})and({1}or{2})", "1 02 01 12 012"},
        {"({0}) and not (not {1})", "01 012"},
    };
    for (const auto& row : rows) {
        const OfferFormula formula(row.text, 3);
        std::set<std::string> expected, found;
        // The row's cases are split at blanks. Each digit in a case is an operand that is true, so
        // "02" means that operands 0 and 2 hold and 1 doesn't.
        std::istringstream cases(row.holdsFor);
        for (std::string one; cases >> one;) expected.insert(one);
        for (const std::string one : {"", "0", "1", "2", "01", "02", "12", "012"})
            if (formula.IsTrue([&](int operand) { return one.find(std::to_string(operand)) != std::string::npos; })) found.insert(one);
        // Whole sets are compared, so a formula that holds too often fails just like one that
        // holds too seldom.
        EXPECT_EQ(found, expected) << row.text;
    }
    EXPECT_TRUE(OfferFormula("{0}", 1).IsPlain());
    // Mistakes are found when the formula is made, not when it is first asked. With three operands
    // the numbers go from 0 to 2, so {3} is already out of range; the others have no number, an
    // open brace, an open bracket or nothing between brackets.
    for (const char* wrong : {"{3}", "{x}", "{0", "{0}and({1}", "{0}and()"}) EXPECT_THROW(OfferFormula(wrong, 3), DataError) << wrong;
}

class OffersTest : public ProfileTest {
protected:
    OffersTest() {
        Assets::Add(std::make_unique<SpecialOfferConfigManager>(), "Configs/SpecialOfferConfigManager");
        Assets::Add(std::make_unique<EventSpecialOffersConfigManager>(), "Configs/EventSpecialOffersConfigManager");
    }

    // Call this before Init. The offer gets a single price variant, which sells it as offer_1. The
    // result refers to the item in the config's list, so finish with it before adding the next
    // one, which may move the items.
    static SpecialOfferConfig& Add(const std::string& id, std::vector<OfferShowReasonsInfo> reasons, int seconds) {
        SpecialOfferConfig& offer = SpecialOfferConfigManager::Instance()->Items().emplace_back();
        offer.Id = id;
        offer.OfferInfo.OfferShowFormuleParams = std::move(reasons);
        offer.OfferInfo.OfferTime = seconds;
        offer.OfferInfo.RFMPriceVariants = {{RGroup::R_0_LastPurchaseMore72Hrs, MGroup::M_0_NotPayed, "offer_1", 0.4f}};
        return offer;
    }
    // Joins the ids with blanks in the order in which the mediator gives them, so a comparison
    // checks the order too.
    static std::string Running() {
        std::string ids;
        for (const OfferTimer& offer : SpecialOffersMediator::GetActiveOffers()) ids += (ids.empty() ? "" : " ") + offer.Id;
        return ids;
    }
};

TEST_F(OffersTest, AnOfferRunsFromItsConditionToItsEnd) {
    Add("gold", {{OfferShowReasons::ResourceDropTo, "Gold", "100", ""}}, 60).OfferInfo.isShowOnce = true;
    Add("gems", {{OfferShowReasons::ResourceCount, "Gems", "<=", "5"}}, 30).OfferInfo.offerImportance = 1;
    // "=>" is no comparison the reasons know. This offer costs one error at Init and never runs,
    // while the other two work as usual.
    Add("wrong", {{OfferShowReasons::ResourceCount, "Gems", "=>", "5"}}, 30);
    BalanceNode::AddResource(150, ResourceType::Gold);
    SpecialOffersMediator::Init();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Running(), "");
    BalanceNode::RemoveResource(30, ResourceType::Gold);
    EXPECT_EQ(Running(), "gold");
    BalanceNode::RemoveResource(BalanceNode::GetResourceCount(ResourceType::Gems), ResourceType::Gems);
    // The gems offer began later but stands first.
    EXPECT_EQ(Running(), "gems gold");
    EXPECT_EQ(SpecialOffersMediator::GetNewTimeOfferToShow()->Id, "gems");
    EXPECT_EQ(PurchasesNode::Data().ActiveOffersInfo.at("gold").CurrentReasonToShow, OfferShowReasons::ResourceDropTo);
    // After 45 seconds the 30 of the gems offer are over, while gold still has 15 of its 60 left.
    // The next 45 end gold as well.
    Pass(TimeSpan::FromSeconds(45));
    EXPECT_EQ(Running(), "gold");
    Pass(TimeSpan::FromSeconds(45));
    BalanceNode::AddResource(50, ResourceType::Gold);
    // The same drop that started the offer before; now isShowOnce holds it back.
    BalanceNode::RemoveResource(30, ResourceType::Gold);
    EXPECT_EQ(Running(), "");  // once only
}

TEST_F(OffersTest, WhoComesBackTooLateHasALastChance) {
    // The offer lasts 60 seconds and the player is away for 100, so it ends without him. At the
    // first return it is given once more for LastChanceTime; at the second, again after 100
    // seconds, that chance is used up.
    Add("gems", {{OfferShowReasons::LiveDropTo, "", "", ""}}, 60).OfferInfo.LastChanceTime = 30;
    SpecialOffersMediator::Init();
    LivesNode::DropLive();
    for (const char* running : {"gems", ""}) {  // once
        Restart(TimeSpan::FromSeconds(100));
        EXPECT_EQ(Running(), running);
    }
}

// What has just changed still counts when the condition is asked for.
TEST_F(OffersTest, OneReasonIsEnoughToEndAnOffer) {
    const OfferShowReasonsInfo spent{OfferShowReasons::ResourceDropTo, "Gold", "100", ""}, lostLife{OfferShowReasons::LiveDropTo, "", "", ""};
    // The lost life starts the offer and spent gold hides it, so the two conditions can be met
    // apart from each other.
    Add("gold", {lostLife}, 60).OfferInfo.OfferHideFormuleParams = {spent};
    SpecialOffersMediator::Init();
    LivesNode::DropLive();
    EXPECT_EQ(Running(), "gold");
    BalanceNode::AddResource(150, ResourceType::Gold);
    // Getting gold is no reason to hide; the offer ends at the drop that follows, long before its
    // 60 seconds are over.
    EXPECT_EQ(Running(), "gold");
    BalanceNode::RemoveResource(30, ResourceType::Gold);
    EXPECT_EQ(Running(), "");
}

TEST_F(OffersTest, NobodyIsSoldWhatHeHas) {
    for (const char* id : {"panda", "more pandas"})
        Add(id, {{OfferShowReasons::LiveDropTo, "", "", ""}}, 60).OfferInfo.UniqueRewards = {UniqueRewards::PandaPet};
    Add("suit", {{OfferShowReasons::LiveDropTo, "", "", ""}}, 60).OfferInfo.UniqueRewards = {UniqueRewards::PellarinSkinBlackCostume};
    // The pet is known to the profile but not unlocked yet, so both panda offers can still start.
    PetsNode::Data().PetsData = {{PetType::RedPanda}};
    SpecialOffersMediator::Init();
    LivesNode::DropLive();
    EXPECT_EQ(Running(), "panda more pandas suit");
    // The offer ends as soon as its reward is owned, without waiting for its timer; the pandas are
    // untouched.
    SkinsNode::UnlockSkin("Veruvo", "Black");  // from the chest of a live event
    EXPECT_EQ(Running(), "panda more pandas");
    EXPECT_TRUE(SpecialOffersMediator::HasNewTimerOfferToShow());
    // One pet ends both offers that sell it, and nothing new is left to show.
    PetsNode::UnlockPet(PetType::RedPanda);  // won in the lift game
    EXPECT_EQ(Running(), "");
    EXPECT_FALSE(SpecialOffersMediator::HasNewTimerOfferToShow());
    // The 60 seconds of the first timers are over by now, so the next lost life would be a fresh
    // start for all three. No timer may appear, as their rewards are owned.
    Pass(TimeSpan::FromSeconds(61));
    LivesNode::DropLive();
    EXPECT_TRUE(PurchasesNode::Data().ActiveOfferTimers.empty());
}

// Nothing else brings them.
TEST_F(OffersTest, TheWingedShoesAreSoldAlsoToWhoHasTheSuit) {
    // With two unique rewards the offer stays as long as one of them is missing. The costume
    // alone, unlocked before the offer starts, doesn't stop it; when the shoes are there too, it
    // ends.
    Add("hermes", {{OfferShowReasons::LiveDropTo, "", "", ""}}, 60).OfferInfo.UniqueRewards = {UniqueRewards::PellarinSkinGodCostume,
                                                                                             UniqueRewards::PellarinSkinGodShoes};
    SpecialOffersMediator::Init();
    SkinsNode::UnlockSkin("Veruvo", "Hermes");
    LivesNode::DropLive();
    EXPECT_EQ(Running(), "hermes");
    PurchasesNode::PurchaseSkinGod();  // on another device, where the offer came earlier
    EXPECT_EQ(Running(), "");
}

TEST_F(OffersTest, ReasonsHoldAsTheirKindSays) {
    Add("upgrades", {{OfferShowReasons::CloseUpgradesWithoutBuy, "", "", ""}}, 10);
    Add("after", {{OfferShowReasons::OfferTimerEnd, "upgrades", "", ""}}, 1000);
    // Both reasons are needed here: a life is lost, and this same offer was last shown at least
    // 3600 seconds ago. An offer that was never shown passes the second one.
    Add("again", {{OfferShowReasons::LiveDropTo, "", "", ""}, {OfferShowReasons::OfferShowTimeFrequency, "again", ">=", "3600"}}, 10)
        .OfferInfo.OfferShowFormule = "{0} and {1}";
    SpecialOffersMediator::Init();
    // True means that something was bought in the window, so the reason, which asks for closing
    // without buying, doesn't hold.
    EventsController::Fire(UpgradesWindowClosedPurchaseState{true});
    EXPECT_EQ(Running(), "");
    EventsController::Fire(UpgradesWindowClosedPurchaseState{false});
    EXPECT_EQ(Running(), "upgrades");
    // The 10 seconds of the first offer are over, and its end is the reason that starts the next
    // one, which has 1000 seconds and so stays until the end of the test.
    Pass(TimeSpan::FromSeconds(11));
    EXPECT_EQ(Running(), "after");
    LivesNode::DropLive();
    EXPECT_EQ(Running(), "again after");
    Pass(TimeSpan::FromSeconds(11));
    // A life is given back first, so that there is one to lose again. The drop itself counts, but
    // only some 11 of the 3600 seconds have passed.
    LivesNode::AddLive();
    LivesNode::DropLive();
    EXPECT_EQ(Running(), "after");  // not twice within an hour
}

TEST_F(OffersTest, WhatWasBoughtComesWholeAndEndsItsOffer) {
    SpecialOfferConfig& offer = Add("bag", {{OfferShowReasons::WinAnyLevel, "", "", ""}}, 600);
    offer.OfferInfo.Resources = {{ResourceType::Gems, 10}, {ResourceType::Tokens, 2}};
    offer.OfferInfo.ImmortalTime = 3600;
    SpecialOffersMediator::Init();
    ASSERT_EQ(Running(), "bag");
    // The profile doesn't start empty, so the balances are kept and the gains measured against
    // them.
    const int gems = BalanceNode::GetResourceCount(ResourceType::Gems), tokens = BalanceNode::GetResourceCount(ResourceType::Tokens);
    UniversalInapp product("offer_1");
    // The target, which is the offer and the place it was bought from, is saved as data, and
    // WithTarget makes a product from it that can be delivered later. It gives nothing back when
    // the config has no such offer, as with the second name.
    product.SetOfferInapp("bag", "InMainMenu");
    const auto bought = product.WithTarget(product.SaveTarget());  // as after a restart
    ASSERT_TRUE(bought);
    product.SetOfferInapp("another one", "InMainMenu");
    EXPECT_FALSE(product.WithTarget(product.SaveTarget())) << "it waits for a table that says what it gives";
    bought->OnPurchaseCompleted({}, true);
    // The 10 gems arrive as 20, while the 2 tokens stay 2: the doubling is for gems.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), gems + 20);  // the first ones come double
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), tokens + 2);
    EXPECT_TRUE(ImmortalityNode::IsImmortal());
    EXPECT_EQ(Running(), "");
    EXPECT_TRUE(PurchasesNode::IsOfferPurchased("bag"));
}

// The store may answer at the next start, when the player is in another hotel and somebody else's advice would be taken.
TEST_F(OffersTest, AnOfferKnowsWhereItsUpgradesBelong) {
    HotelServiceUpgrade machine;
    machine.upgradeType = HotelUpgradeType::LocationSpecial;
    // Levels 0 and 1, so the machine can be raised once.
    machine.upgradeLevels.resize(2);
    auto upgrades = std::make_unique<HotelUpgradesAsset>();
    upgrades->hotelName = HotelName::WestRoad;
    upgrades->setOfUpgradesForHotel = {&machine};
    Assets::Add(std::move(upgrades), "upgrades/WestRoad");
    Add("machine", {}, 0).OfferInfo.UniqueRewards = {UniqueRewards::BubbleGumMachine};
    UniversalInapp product("offer_1");
    product.SetOfferInapp("machine", "InGame");
    const auto bought = product.WithTarget(product.SaveTarget());
    // The player moves after the target was saved and before the delivery. The upgrade still has
    // to reach WestRoad, whose asset holds the machine.
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    // The same purchase may be delivered twice; the level is 1 after the first delivery and must
    // still be 1 after the second.
    for (int delivered = 0; delivered < 2; delivered++) {
        bought->OnPurchaseCompleted({}, true);
        EXPECT_EQ(UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::LocationSpecial, 0)->level, 1);
    }
}

TEST_F(OffersTest, EachKindOfReasonTurnsTrueWhenItShould) {
    using enum OfferShowReasons;
    // The profile is changed before the event is fired, because the reasons look at it when they
    // hear the event. The other helpers keep this order too.
    const auto win = [](int levels) {
        ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress->LevelInChapter = levels;
        ProgressNode::Data().TotalLevelsPassed = levels;
        ProgressNode::Data().LevelsPassedOfDifficulty[LevelDifficulty::Starting] = levels;
        EventsController::Fire(LevelCompletedEvent{});
    };
    const auto lose = [] {
        AnalyticsNode::Data().CurrentLevelLostTimes = 1;
        EventsController::Fire(GameGiveup{});
    };
    const auto buy = [] {
        PurchasesNode::SaveBuyedOffer("bag");
        AnalyticsNode::Data().PurchasedBoosters = 9;
        EventsController::Fire(OfferPurchasedEvent{"bag"});
    };
    const auto pay = [] {
        AnalyticsNode::UpdateRFMAnalytics(60);
        EventsController::Fire(InAppPurchaseEvent{});
    };
    // The rows share one profile and build on each other, so their order matters: win(3) leaves
    // three levels behind, which is not yet more than 3, and win(4) then tips the count. Names of
    // hotels and difficulties are written in different cases on purpose, as both spellings have to
    // be found.
    const struct {
        OfferShowReasonsInfo info;
        std::function<void()> action;
    } rows[] = {
        {{WinLevel, "westroad", "Starting", "3"}, [&] { win(3); }},
        {{LoseLevel, "WestRoad", "starting", "4"}, lose},
        {{LoseAnyLevel, "", "", ""}, lose},
        {{LevelCompletedCount, ">", "3", "starting"}, [&] { win(4); }},
        {{ResourceGainTo, "Gems", "1000", ""}, [] { BalanceNode::AddGems(5); }},
        {{BoosterDropTo, "Candies", "1", ""}, [] { BoostersNode::AddBooster(BoosterType::Candies, -1, 0); }},
        {{BoosterGainTo, "Candies", "9", ""}, [] { BoostersNode::AddBooster(BoosterType::Candies, 1, 0); }},
        {{BoosterCount, "Candies", ">=", "5"}, [] { BoostersNode::AddBooster(BoosterType::Candies, 5, 0); }},
        {{LiveDropTo, "1", "", ""}, [] { LivesNode::DropLive(); }},
        {{LiveUpTo, "5", "", ""}, [] { LivesNode::AddLive(); }},
        {{OfferPurchased, "bag", "", ""}, buy},
        {{PurchasedBoosters, ">", "8", ""}, buy},
        {{RFMGroup, "1", "", "2"}, pay},
        {{InspectorPurchased, "Island", "", ""}, [] { PurchasesNode::PurchaseOffInspector(HotelName::Island); }},
        {{MiniGamePlayed, ">=", "2", ""}, [] {
             LiftMiniGameNode::Data().totalGamesPlayed = 2;
             EventsController::Fire(MiniGameFinishedEvent{});
         }},
        {{OfferActive, "bag", "", ""}, [] { EventsController::Fire(OfferEndedEvent{"bag"}); }},
    };
    AnalyticsNode::Data().CurrentLevelLostTimes = 0;
    for (const auto& row : rows) {
        // Earlier rows leave their counters behind. After the first lost level the count is 1, and
        // after the first purchase there are 9 boosters, more than the 8 asked for, so these
        // reasons would be true before their action.
        if (row.info.Type == LoseLevel) AnalyticsNode::Data().CurrentLevelLostTimes = 0;
        if (row.info.Type == LoseAnyLevel) AnalyticsNode::Data().CurrentLevelLostTimes = 0;
        if (row.info.Type == PurchasedBoosters) AnalyticsNode::Data().PurchasedBoosters = 0;
        // No row has this type, so a reason that calls nobody is noticed.
        OfferShowReasons told = Forced;
        const auto reason = OfferShowReasonBase::Make(row.info, Bind(nullptr, [&](OfferShowReasons type) { told = type; }));
        // Each reason has to be false first, or the action would prove nothing. Afterwards it must
        // both hold and have reported its own type through the callback.
        EXPECT_FALSE(reason->Value()) << EnumName(row.info.Type);
        row.action();
        EXPECT_TRUE(reason->Value()) << EnumName(row.info.Type);
        EXPECT_EQ(told, row.info.Type) << EnumName(row.info.Type);
    }
}
