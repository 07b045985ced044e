#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/time/timers_manager.h"
#include "framework/windows/ui_manager.h"
#include "meta/purchases_manager.h"
#include "meta/store/shop_tile.h"
#include "meta/store/shop_window.h"
#include "platform/stand_in.h"
#include "profile/balance_node.h"
#include "ui/pending_window.h"
#include "ui/some_error_window.h"
#include "world.h"

namespace {

class ShopTest : public WorldTest {
protected:
    ShopTest() {
        SceneObject& managers = SceneObject::Create("Managers");
        managers.AddComponent<TimersManager>();
        managers.AddComponent<UIManager>();
        managers.AddComponent<PurchasesManager>();
        // Gives the store time to answer, so that prices are known when a test opens the shop.
        Run(0.1);
    }

    static ShopWindow& OpenShop() {
        ShopWindow* shop = UIManager::Show<ShopWindow>();
        Run(1);
        return *shop;
    }
    static void Press(const char* name) { Scenes::FindObject(name)->GetComponent<Button>()->Invoke(); }
    // Each tile has a child named "buy", so the button is looked up inside the tile and not in the
    // whole scene.
    static void BuyGems() { Scenes::FindObject("gems_prod_1")->Find("buy")->GetComponent<Button>()->Invoke(); }
    static Vec2 PlaceOf(const char* name) { return Scenes::FindObject(name)->Rect()->AnchoredPosition(); }
    static std::string TextIn(const char* tile, const char* path) { return Scenes::FindObject(tile)->Find(path)->GetComponent<Text>()->GetText(); }
};

}  // namespace

TEST_F(ShopTest, TilesStandInColumnsOfTwoAroundTheButtonThatScrolls) {
    OpenShop();
    // Columns are 540 apart (1620, 2160, 2700) with rows at -425 and -1000. The scroll button
    // takes the lower cell of the second column, which moves gems_prod_4 on to the third. The two
    // bundles stand before them, each in a column of its own.
    const std::pair<const char*, Vec2> cells[] = {
        {"starter_bundle", {460, -714}},  {"big_bundle", {1020, -714}},    {"gems_prod_1", {1620, -425}}, {"gems_prod_2", {1620, -1000}},
        {"gems_prod_3", {2160, -425}},    {"right(Clone)", {2160, -1000}}, {"gems_prod_4", {2700, -425}}, {"gold_prod_1", {2700, -1000}},
    };
    for (const auto& [name, place] : cells) EXPECT_EQ(PlaceOf(name), place) << name;
    EXPECT_FALSE(Scenes::FindObject("tokens_prod_1")) << "only for those who know the game with the lift";
    EXPECT_FALSE(Scenes::FindObject("offer_1"));
}

TEST_F(ShopTest, PricesAreThoseOfTheStoreOnceItAnswers) {
    // The store has already answered the fixture's managers, so the world is begun anew and the
    // delay of 3 s is set before the new PurchasesManager asks.
    Frame::Reset();
    StandIn::Set("store", StandIn::Mood::Ok, 3);
    SceneObject& managers = SceneObject::Create("Managers");
    managers.AddComponent<UIManager>();
    managers.AddComponent<PurchasesManager>();
    RunFrame();
    OpenShop();
    Button& buy = *Scenes::FindObject("gems_prod_1")->Find("buy")->GetComponent<Button>();
    // About one second has passed of the three, so the tile has no price yet and can't be bought.
    // After three more the answer is there.
    EXPECT_EQ(TextIn("gems_prod_1", "buy/row/price"), "Buy");
    EXPECT_FALSE(buy.interactable);
    Run(3);
    EXPECT_EQ(TextIn("gems_prod_1", "buy/row/price"), "1.99<nbsp>USD");
    EXPECT_TRUE(buy.interactable);
}

TEST_F(ShopTest, TheFirstGemsAreShownAndGivenDoubled) {
    BalanceNode::Data().Gems = 0;
    OpenShop();
    // The pack holds 20 gems, as the tile says again after the purchase below; 40 is twice that.
    EXPECT_EQ(TextIn("gems_prod_1", "reward/amount"), "40");
    EXPECT_TRUE(Scenes::FindObject("banner")->IsActive());
    // A purchase of another kind comes first, to show that the bonus belongs to gems alone.
    Scenes::FindObject("gold_prod_1")->Find("buy")->GetComponent<Button>()->Invoke();
    Press("store_confirm");
    Run(0.1);
    EXPECT_EQ(TextIn("gems_prod_1", "reward/amount"), "40") << "gold doesn't use the bonus up";
    EXPECT_TRUE(Scenes::FindObject("banner")->IsActive());
    BuyGems();
    Press("store_confirm");
    Run(0.1);
    EXPECT_EQ(BalanceNode::Data().Gems, 40);
    EXPECT_EQ(TextIn("gems_prod_1", "reward/amount"), "20");
    EXPECT_FALSE(Scenes::FindObject("banner")->IsActive());
}

TEST_F(ShopTest, NobodyWaitsForAPurchaseThatIsOver) {
    OpenShop();
    BuyGems();
    Run(0.5);
    Press("store_cancel");
    RunFrame();
    // The second purchase starts one frame after the first was cancelled, and the back key comes
    // before another frame has run. However these overlap, no pending window may be left a second
    // later.
    BuyGems();
    Input::PressBack();
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<PendingWindow>());
}

TEST_F(ShopTest, GoldIsBoughtWithTheGemsThatThereAre) {
    BalanceNode::Data().Gems = 15;
    const int gold = BalanceNode::Data().Coins;
    OpenShop();
    const std::vector<ShopItem*> tiles = Scenes::FindAll<ShopItem>();
    // A tile without a product id is paid for with gems and doesn't go through the store, so no
    // confirmation follows the press.
    const auto pack = std::ranges::find_if(tiles, [](const ShopItem* tile) { return tile->ProductId().empty(); });
    Button& buy = *(*pack)->Object().Find("buy")->GetComponent<Button>();
    buy.Invoke();
    // The first press takes 10 of the 15 gems for 500 gold. The second finds 5, which is too
    // little, and must change nothing.
    buy.Invoke();
    EXPECT_EQ(BalanceNode::Data().Gems, 5);
    EXPECT_EQ(BalanceNode::Data().Coins, gold + 500);
}

TEST_F(ShopTest, ItShowsWhatThePlayerCameFor) {
    ShopWindow* shop = UIManager::Show<ShopWindow>();
    // The wish is made before any frame has run for the new window; a second later the list must
    // stand beyond its middle.
    shop->SetScroll(ResourceType::Gold);
    Run(1);
    EXPECT_GT(Scenes::FindFirst<ScrollView>()->HorizontalPosition(), 0.5f);
    EXPECT_FALSE(Scenes::FindObject("right(Clone)")->GetComponentInChildren<Button>()->interactable) << "there is nothing further to the right";
}

TEST_F(ShopTest, ItsOwnCountersShowWhatCanBeSpentHere) {
    OpenShop();
    BalanceNode::AddGems(7);
    Run(2);  // until they have landed
    EXPECT_EQ(TextIn("counters", "gems/amount"), std::to_string(BalanceNode::Data().Gems));
    EXPECT_TRUE(Scenes::FindObject("counters")->Find("gold")->IsActive());
    for (const char* elsewhere : {"silver", "event_gold"}) EXPECT_FALSE(Scenes::FindObject("counters")->Find(elsewhere)->IsActive()) << elsewhere;
}

TEST_F(ShopTest, AShopThatClosesIsNotTakenForAnOpenOne) {
    ShopWindow& first = OpenShop();
    first.closeButton->Invoke();
    // Short enough that the first shop may still be on its way out when the next one is asked for.
    Run(0.1);
    ShopWindow* second = UIManager::Show<ShopWindow>();
    EXPECT_NE(second, &first);
    Run(2);
    // The old window must have gone by now without taking the new one with it.
    EXPECT_THAT(Scenes::FindAll<ShopWindow>(), testing::ElementsAre(second));
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
}

TEST_F(ShopTest, AFailedPurchaseLeadsBackToTheShop) {
    ShopWindow& shop = OpenShop();
    // Set after the shop has opened, so the prices have come and it is the purchase that fails.
    StandIn::Set("store", StandIn::Mood::Fail);
    BuyGems();
    Press("store_confirm");
    Run(1);
    const auto* error = UIManager::GetWindow<SomeErrorWindow>(WindowsEnum::SomeErrorWindow);
    ASSERT_TRUE(error);
    EXPECT_EQ(error->description->GetText(), Localization::Get("SomeErrorWindowTab/Description")) << "the internet is there";
    EventsController::Fire(EscapeButtonClicked{});
    Run(1);
    EXPECT_FALSE(UIManager::IsWindowsOpened(WindowsEnum::SomeErrorWindow));
    EXPECT_FALSE(shop.IsLeaving()) << "the back key closes what is in front";
    // The shop has to be fully visible again, not left faded behind the error.
    EXPECT_FLOAT_EQ(shop.GetComponent<CanvasGroup>()->alpha, 1);
}
