// Smaller things that dress up a hotel or show a live event.

#include <set>

#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/special_offers_config.h"
#include "meta/events/event_level_element.h"
#include "meta/menu/menu_world.h"
#include "meta/rewards/box_unlock_window.h"
#include "profile/game_events_node.h"
#include "profile/money_box_node.h"
#include "profile/purchases_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/game_ui_controller.h"

namespace {

class EventPiecesTest : public MenuWorldTest {
protected:
    EventPiecesTest() : MenuWorldTest(20) {}
};

}  // namespace

TEST_F(EventPiecesTest, TheWinterDressingGoesUpBeforeTheEyesOfWhoBuysIt) {
    SceneObject& winter = Instantiate("hotel/winter");
    // A reference into the config's own list: filling UniqueRewards through it further down
    // changes what the next OfferPurchasedEvent finds under this id.
    SpecialOfferConfig& offer = SpecialOfferConfigManager::Instance()->Items().emplace_back();
    offer.Id = "winter";
    EventsController::Fire(OfferPurchasedEvent{"winter"});
    Run(5);
    EXPECT_FALSE(winter.Child("dressing")->IsActive());  // it sold something else
    offer.OfferInfo.UniqueRewards = {UniqueRewards::ChristmasGraphics};
    EventsController::Fire(OfferPurchasedEvent{"winter"});
    // Half a second in, the dressing isn't up yet and the menu takes no taps. Five seconds later
    // both have changed, so the scene has to give the menu back by itself.
    Run(0.5);
    EXPECT_FALSE(winter.Child("dressing")->IsActive() || MenuUIController::Instance()->IsReadyForTaps());
    Run(5);
    EXPECT_TRUE(winter.Child("dressing")->IsActive() && MenuUIController::Instance()->IsReadyForTaps());
    EXPECT_FALSE(GameUIController::Instance()->IsInteractable());  // it would lie over the menu

    UIManager::Show<BoxUnlockWindow>([](BoxUnlockWindow& chest) { chest.Show({}, {}); });
    EventsController::Fire(OfferPurchasedEvent{"winter"});
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow)) << "its gift is to be taken first";
    UIManager::ForceHideAll();

    // The same purchase during a level must leave the player there: after the full wait the game
    // still takes input and the menu doesn't.
    GameUIController::Instance()->LevelAnimFromMenuToGame(false);
    Run(2);
    EventsController::Fire(OfferPurchasedEvent{"winter"});
    Run(5);
    EXPECT_TRUE(GameUIController::Instance()->IsInteractable() && !MenuUIController::Instance()->IsInteractable());

    // With the purchase on record, a newly created piece is dressed from the start, with no event
    // and no frame run.
    PurchasesNode::PurchaseChristmasDecor();
    EXPECT_TRUE(Instantiate("hotel/winter").Child("dressing")->IsActive());
}

TEST_F(EventPiecesTest, EachLiveEventHasItsCrestOnTheChest) {
    // Pictures are compared by address, so two events sharing a crest would leave the set smaller
    // than the list of events.
    std::set<const Picture*> crests;
    const std::vector<GameEventsConfig::EventConfig>& events = GameEventsConfigManager::Main().EventsConfig;
    for (const GameEventsConfig::EventConfig& event : events) {
        GameEventsNode::Data().lastActiveEventName = event.EventName;
        UIManager::Show<BoxUnlockWindow>([](BoxUnlockWindow& chest) { chest.Show({}, {}); });
        crests.insert(&*Scenes::FindObject("box_unlock(Clone)")->Child("crest")->GetComponent<Image>()->sprite);
        // Each chest goes by the same object name, so the last one is put away, with a second to
        // go, before the next is looked up.
        UIManager::ForceHideAll();
        Run(1);
    }
    EXPECT_EQ(crests.size(), events.size());
}

TEST_F(EventPiecesTest, TheHotelsPigIsAwayWhileTheMenuHasOne) {
    const auto isThere = [] { return Scenes::FindObject("money box")->Child("pig")->IsActive(); };
    auto& test = *BehaviorsManager::GetBehavior<BankWheelBehavior>();
    test.isTesting = test.Enabled = true;
    test.CurrentVariant = static_cast<int>(BankWheelGroup::D_all);
    // Being in the test group isn't enough to send the pig away. That takes gems in the box and
    // the ButtonShouldAnimate event, after which it is gone without a frame being run.
    EXPECT_TRUE(isThere());
    MoneyBoxNode::AddGemsToBox(5);
    EventsController::Fire(ButtonShouldAnimate{});
    EXPECT_FALSE(isThere());
}

TEST_F(EventPiecesTest, ALevelOfAnEventIsADoor) {
    EventLevelElement& level = *Instantiate("ui/event_level").GetComponent<EventLevelElement>();
    level.SetIsCompleted(true);
    level.SetLevelNumber(7);
    level.SetRewardActive(true);
    EXPECT_TRUE(level.Object().Child("done")->IsActive() && level.GetRewardImageObj()->IsActive());
    EXPECT_FALSE(level.Object().Child("door")->IsActive());
    // Nothing is expected of the effects but that they can be started, run for a moment and
    // stopped.
    level.PlayShine();
    level.StartParticles();
    Run(0.3);
    level.StopParticles();
}
