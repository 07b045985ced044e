/*
 * Tests the window that shows running offers: which panel it opens, what follows when an offer
 * ends, how the back key leaves it, and which product and place a purchase carries. The fixture
 * opens the menu, and Start puts an offer straight into the profile with a timer, so no condition
 * has to be met. Tests then press the buttons, let the window move for a while and look at the
 * panels in the scene.
 */
#include "meta/special_offer_window.h"

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/window_events.h"
#include "meta/menu/menu_world.h"
#include "meta/offers/graphics_offer_panel.h"
#include "meta/offers/offer_base.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/old_price.h"
#include "meta/store/products.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/purchases_node.h"
#include "services/analytics_recorder.h"
#include "services/inapp_recommendations_manager.h"

class SpecialOfferWindowTest : public MenuWorldTest {
protected:
    SpecialOfferWindowTest() : MenuWorldTest(4) {}

    // The offer is first marked as activated, with a reason that needs no event, and then gets its
    // time.
    static void Start(const std::string& offer, int seconds) {
        PurchasesNode::SetOfferActivated(offer, OfferShowReasons::Forced);
        PurchasesNode::EnableOfferForTime(offer, seconds);
    }
    // Each id is followed by a blank, so the expected texts end with one as well.
    static std::string Shown() {
        std::string ids;
        for (const GraphicsOfferPanel* panel : Scenes::FindAll<GraphicsOfferPanel>()) ids += panel->OfferId() + " ";
        return ids;
    }
};

TEST_F(SpecialOfferWindowTest, AnOfferThatEndsMakesRoomForItsNeighbour) {
    MenuUIController::Instance()->OnOffersButtonClicked("holiday_bag");
    Run(0.5);
    EXPECT_EQ(Shown(), "");  // nothing runs, so nothing opens
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());

    Start("shopping_day", 7200);
    Start("holiday_bag", 600);
    Start("lift_tokens", 60);
    MenuUIController::Instance()->OnOffersButtonClicked("holiday_bag");
    Run(0.5);
    EXPECT_EQ(Shown(), "holiday_bag ");
    // Both the shown offer and the next one end before a frame has run, so the window must not go
    // on to a neighbour that is already gone. The one left is shopping_day.
    PurchasesNode::DisableOffer("holiday_bag");
    PurchasesNode::DisableOffer("lift_tokens");  // the one that is about to come
    Run(3);
    EXPECT_EQ(Shown(), "shopping_day ");
    PurchasesNode::DisableOffer("shopping_day");
    Run(1);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(SpecialOfferWindowTest, WhatOpensAtOnceOnlyWaitsWhileSomethingElseIsOpen) {
    SpecialOfferConfig& offer = SpecialOfferConfigManager::Instance()->Items().at(1);
    offer.OfferInfo.IsInstantOpen = true;
    OfferBase trigger(offer, SessionType::Main, GameEventName::None);
    Start("shopping_day", 7200);
    Run(2);
    trigger.StartOffer();
    // No frame has run since the start: the window is there at once.
    EXPECT_EQ(Shown(), offer.Id + " ");
    UIManager::ForceHideAll();
    Run(2);

    // With another window open the same trigger shows no panel.
    UIManager::Show<UpgradesWindow>();
    trigger.StartOffer();
    EXPECT_EQ(Shown(), "");
}

TEST_F(SpecialOfferWindowTest, TheBackKeyAsksOnceAndThenLeadsOut) {
    // The offer is set before the window is shown, as the window needs to know what it is to show.
    UIManager::Show<SpecialOfferWindowOneTime>([](SpecialOfferWindowOneTime& window) {
        window.SetOffer("bubble_gum_machine", SpecialOfferWindow::OfferShowPlacment::AfterLevel);
        window.Show();
    });
    Run(0.5);
    // The first press opens the question instead of closing the window; the second answers it by
    // leaving.
    EventsController::Fire(EscapeButtonClicked{});
    Run(0.5);
    EXPECT_TRUE(Scenes::FindFirst<SpecialOfferWindowOneTime>()->Object().Child("confirm")->IsActive());
    EventsController::Fire(EscapeButtonClicked{});
    Run(0.5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(SpecialOfferWindowTest, ARecommendedProductSellsTheOfferIfTheStoreHasIt) {
    for (const char* product : {"offer_1", "offer_2", "offer_3"}) PurchasesManager::Add(std::make_shared<UniversalInapp>(product));
    // The first advice names a product that was added above, so it is sold. The second names one
    // that wasn't, and the offer falls back to its usual price.
    RecommendationsNode::Data().Items = {{"holiday_bag", "", "", "offer_3"}, {"shopping_day", "", "", "offer_0.5"}};
    SceneObject::Create("Advice").AddComponent<InappRecommendationsManager>();
    Start("holiday_bag", 600);
    Start("shopping_day", 7200);
    Run(0.5);
    const auto productOf = [](const char* offer) {
        MenuUIController::Instance()->OnOffersButtonClicked(offer);
        // The panel needs time to come, and the hidden one time to go, before the next offer is
        // opened; otherwise the search could find the panel of the offer before.
        Run(2);
        const std::string product = Scenes::FindFirst<GraphicsOfferPanel>()->ProductId();
        UIManager::ForceHideAll();
        Run(2);
        return product;
    };
    EXPECT_EQ(productOf("holiday_bag"), "offer_3");
    EXPECT_EQ(productOf("shopping_day"), SpecialOffersMediator::GetPrice(*SpecialOffersMediator::GetOfferById("shopping_day"))->InappId);

    const IProduct& product = *PurchasesManager::Get("offer_3");  // 5.99, as the store says nothing
    // A quarter off means that 5.99 is three quarters of the old price: 5.99 / 0.75 = 7.987, which
    // comes out as 7.99. With everything off there is nothing to divide by, and the price stays as
    // it is.
    EXPECT_FLOAT_EQ(OldPrice(product, 0.25f), 7.99f);
    EXPECT_FLOAT_EQ(OldPrice(product, 1), 5.99f);
}

TEST_F(SpecialOfferWindowTest, AReportSaysWhereAnOfferWasBought) {
    SceneObject::Create("Store").AddComponent<PurchasesManager>();
    // The recorder has to listen before the purchase is made.
    AnalyticsRecorder::Connect();
    Start("holiday_bag", 600);
    Run(0.5);
    MenuUIController::Instance()->OnOffersButtonClicked("holiday_bag");
    Run(2);
    // The store's question appears through the first press, so its button is looked up only in the
    // second round.
    for (const char* button : {"buy", "store_confirm"}) Scenes::FindObject(button)->GetComponent<Button>()->Invoke();
    Run(0.5);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::Contains("holiday_bag bought InMainMenu"));
}
