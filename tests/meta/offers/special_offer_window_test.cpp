#include "meta/special_offer_window.h"

#include "meta/menu/menu_world.h"
#include "meta/offers/graphics_offer_panel.h"
#include "profile/purchases_node.h"

class SpecialOfferWindowTest : public MenuWorldTest {
protected:
    SpecialOfferWindowTest() : MenuWorldTest(4) {}

    static void Start(const std::string& offer, int seconds) {
        PurchasesNode::SetOfferActivated(offer, OfferShowReasons::Forced);
        PurchasesNode::EnableOfferForTime(offer, seconds);
    }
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
    PurchasesNode::DisableOffer("holiday_bag");
    PurchasesNode::DisableOffer("lift_tokens");  // the one that is about to come
    Run(3);
    EXPECT_EQ(Shown(), "shopping_day ");
    PurchasesNode::DisableOffer("shopping_day");
    Run(1);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}
