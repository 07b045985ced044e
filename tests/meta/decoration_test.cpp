/*
 * Plays through a hotel's decoration view as a player would: the bubble over a thing opens the row
 * of its looks, a tap on a look tries it out, and it is then bought, applied or cancelled. The
 * fixture enters the view from the menu, and its helpers reach the scene's objects by name.
 * Results are read from two sides, the pictures in the scene and the records in DecorationsNode.
 * The last test leaves the player aside and holds the decoration tables against the scenes of
 * their hotels.
 */
#include <set>

#include "engine/base/application.h"
#include "engine/core/enums.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/window_events.h"
#include "framework/config/hotel_decorations.h"
#include "framework/config/inapp_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/presentation/decoration_view.h"
#include "meta/decoration/decoration_offers.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/decoration/decoration_widgets.h"
#include "meta/menu/menu_world.h"
#include "meta/purchases_manager.h"
#include "platform/stand_in.h"
#include "profile/decorations_node.h"
#include "profile/profile_manager.h"
#include "profile/upgrades_node.h"

namespace {

constexpr HotelName Here = HotelName::WestRoad;
// The order counts: a value is the place of the thing's bubble under "spots" and also the id by
// which DecorationsNode is asked for it.
enum Thing { Lamp, Bed, Painting, Plant, Rug, Curtain };

// The first hotel, its player so far that each way to a look is open.
class DecorationTest : public MenuWorldTest {
protected:
    DecorationTest() : MenuWorldTest(36) {
        // The gold is just enough for look 2 of the lamp, and the gems pay for a look of 4 or one
        // of 5, but not for both.
        SetWallet(70, 7);
        DecorationUIController::Instance()->LevelAnimFromMenuToDecoration();
        Run(1);
    }

    // Sends a touch to the object's centre on the screen, while Press() and Buy() invoke the
    // button directly. Down and up each get a frame of their own, so that the game can see both.
    static void Tap(const SceneObject& object) {
        Input::TouchBegins(0, View::Interface().WorldToScreen(object.GetComponent<RectTransform>()->WorldCenter()));
        RunFrame();
        Input::TouchEnds(0);
        RunFrame();
    }
    static void Press(const char* button) { Scenes::FindObject(button)->GetComponent<Button>()->Invoke(); }
    static const SceneObject& Bubble(Thing thing) { return Scenes::FindObject("spots")->GetComponentsInChildren<DecorationBubble>().at(thing)->Object(); }

    // From its bubble to the row of its looks: from 1, as the first one isn't offered.
    static void OpenLooksOf(Thing thing) { Tap(Bubble(thing)); }
    // Look 1 is the first panel of the row. Look 0 has no panel, and for it the unsigned
    // subtraction would wrap round to a huge index.
    static const SceneObject& Look(int look) {
        return Scenes::FindObject("styles")->GetComponentsInChildren<StylePanel>().at(static_cast<std::size_t>(look) - 1)->Object();
    }
    static void Buy(int look) { Look(look).Find("buy")->GetComponent<Button>()->Invoke(); }

    static bool IsOwned(Thing thing, int look) { return DecorationsNode::GetDataForSkin(Here, thing, look)->isOwned; }
    static int Chosen(Thing thing) { return DecorationsNode::GetDataForDecoration(Here, thing)->choosedSkin; }
    static std::string Shown(const char* object) {
        const Picture* picture = Scenes::FindObject(object)->GetComponent<SpriteRenderer>()->sprite;
        return picture ? picture->Name() : "";
    }
};

}  // namespace

TEST_F(DecorationTest, ALookIsTriedOutBoughtAndApplied) {
    OpenLooksOf(Lamp);
    Tap(Look(2));
    EXPECT_EQ(Shown("floor_lamp"), "lamp_2");
    EXPECT_FALSE(Scenes::FindObject("apply")->IsActive()) << "it isn't the player's";
    Press("cancel");
    EXPECT_EQ(Shown("floor_lamp"), "floor_lamp");

    OpenLooksOf(Lamp);
    Buy(2);
    Buy(2);
    EXPECT_EQ(Gold(), 0) << "two taps pay once";
    // A bought look isn't put up by itself: cancelling brings the old picture back, and the look
    // has to be picked again and applied.
    Press("cancel");
    EXPECT_EQ(Shown("floor_lamp"), "floor_lamp");
    OpenLooksOf(Lamp);
    Tap(Look(2));
    Press("apply");
    EXPECT_EQ(Shown("floor_lamp"), "lamp_2");
    EXPECT_TRUE(Scenes::FindObject("spots")->IsActive());

    // The profile is written out, parsed and put in place of the one in memory before the scene is
    // loaded anew, so the lamp can only get its look from what was saved.
    ProfileManager::Save(false);
    ProfileManager::SetData(ProfileData::Parse(ProfileManager::GetJson(), "save"));
    Scenes::Load("Hotel_01");
    Run(0.5);
    EXPECT_EQ(Shown("floor_lamp"), "lamp_2");
}

TEST_F(DecorationTest, TheLastGemsPayForOneOfTwoLooksTappedAtOnce) {
    OpenLooksOf(Lamp);
    Buy(4);  // 4 gems
    Press("cancel");
    OpenLooksOf(Painting);
    Buy(4);  // 5 gems
    // 7 - 4 leaves 3 gems, short of the 5 for the painting. The second purchase then takes
    // nothing, gives nothing and opens the shop.
    EXPECT_EQ(Gems(), 3);
    EXPECT_TRUE(IsOwned(Lamp, 4));
    EXPECT_FALSE(IsOwned(Painting, 4));
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
}

TEST_F(DecorationTest, AGiftIsTakenByATap) {
    OpenLooksOf(Lamp);
    Tap(Look(1));
    EXPECT_TRUE(IsOwned(Lamp, 1));
    EXPECT_EQ(Gold(), 70);
    // Look 2 is tried in between, so that look 1 has to be picked again, now as an owned one,
    // before it is applied.
    Tap(Look(2));
    Tap(Look(1));
    Press("apply");
    EXPECT_EQ(Chosen(Lamp), 1);
}

TEST_F(DecorationTest, WhatIsPaidForArrivesOnceAfterTheGameWasKilled) {
    SceneObject::Create("Store").AddComponent<PurchasesManager>();
    Run(0.1);
    StandIn::Set("store", StandIn::Mood::Ok, 5);
    OpenLooksOf(Bed);
    Buy(5);
    Press("store_confirm");
    Run(1);
    EXPECT_FALSE(IsOwned(Bed, 5));

    // The kill comes while the confirmed purchase is still under way. Only the managers are
    // created again, so the look has to reach the profile without any decoration view, and the
    // counter shows that it was handed over a single time.
    Frame::Reset();
    SceneObject::Create("Managers").AddComponent<TimersManager>();
    SceneObject::Create("Store").AddComponent<PurchasesManager>();
    Run(0.1);
    EXPECT_TRUE(IsOwned(Bed, 5)) << "though no hotel is open";
    EXPECT_EQ(StoredSettings::GetInt("BoughtInappDecor"), 1);
}

// The first look that the player lacks decides what a thing's bubble says.
TEST_F(DecorationTest, ALockedThingSaysWhenItOpens) {
    Press("exit");
    Run(1);
    // Progress is lowered while the view is closed, then the view is entered again. At 4 the
    // player is short of level 6, so the tap leaves the row of looks shut.
    ProgressNode::GameProgressStats().LocationTotalLevel = 4;
    DecorationUIController::Instance()->LevelAnimFromMenuToDecoration();
    Run(1);
    OpenLooksOf(Plant);  // from level 6 on
    EXPECT_FALSE(Scenes::FindObject("styles")->IsActive());
    EXPECT_EQ(Bubble(Plant).Find("plate/price")->GetComponent<Text>()->GetText(), "Level 6");
}

TEST_F(DecorationTest, TheMenuCallsOnlyForWhatCanBeHad) {
    ProgressNode::GameProgressStats().LocationTotalLevel = 19;  // looks for gems and videos are open, but behind locked ones
    EXPECT_TRUE(CanGetAnyLook(Here));
    // Takes the first two offered looks of each thing. The looks still missing are locked or come
    // after a locked one, and neither kind may count.
    for (const Thing thing : {Lamp, Bed, Painting, Plant, Rug, Curtain})
        for (const int look : {1, 2}) DecorationsNode::BuySkin(Here, thing, look);
    EXPECT_FALSE(CanGetAnyLook(Here));
}

TEST_F(DecorationTest, AnotherLanguageIsReadAtOnce) {
    const auto bubbleSays = [] { return Bubble(Lamp).Find("plate/price")->GetComponent<Text>()->GetText(); };
    const std::string english = bubbleSays();
    Localization::SetLanguage("ru");
    // No frame is run between the event and the reading, so the new text has to be there when
    // Fire() returns.
    EventsController::Fire(ChangeLanguage{});
    EXPECT_NE(bubbleSays(), english);
    Localization::SetLanguage("en");
    EventsController::Fire(ChangeLanguage{});
    EXPECT_EQ(bubbleSays(), english);
}

TEST_F(DecorationTest, AParcelWaitsUntilThePlayerIsBack) {
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkItem, 0);
    // The hour is enough for the delivery to end, but its window must not open over the decoration
    // view. It comes only after the exit.
    Pass(TimeSpan(1, 0, 0));
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    Press("exit");
    EXPECT_FALSE(DecorationUIController::Instance()->IsInteractable()) << "a lesson may ask before the frame is over";
    Run(2);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::UpgradeDeliveryWindow));
}

// In each hotel that has decorations.
TEST_F(DecorationTest, EverythingInTheTablesIsDrawnAndCanBeBought) {
    for (const HotelName hotel : EnumValues<HotelName>()) {
        const std::vector<DecorationType>& things = HotelDecorations::DataOf(hotel);
        if (things.empty()) continue;
        ProgressNode::Data().CurrentLocation = hotel;
        Scenes::Load(LevelConfigManager::Instance()->GetLocationInfoByName(hotel)->LocationMainScene);
        RunFrame();
        // Holds a pair for each part in the scene: the thing's id and the place of the part's
        // sprite within a look.
        std::set<std::pair<int, int>> drawn;
        for (const auto* part : Scenes::FindAllInScene<DecorationPartController>()) drawn.emplace(part->PartId, part->PartSpriteIdInSet);
        // PartId serves as an index into the table here, which holds only as long as each Id
        // equals its place, as is checked below. The objects need one entry per look, look 0
        // included.
        for (const auto* objects : Scenes::FindAllInScene<DecorationSkinObjectActivate>())
            EXPECT_EQ(objects->GOPerSkin.size(), things.at(static_cast<std::size_t>(objects->PartId)).DecorationSets.size())
                << objects->Name() << " knows too few looks";
        for (int i = 0; const DecorationType& thing : things) {
            SCOPED_TRACE(EnumName(hotel) + ", thing " + std::to_string(i));
            EXPECT_EQ(thing.Id, i);
            EXPECT_TRUE(thing.BubbleIcon);
            EXPECT_EQ(thing.DecorationSets.at(0).Price, 0);
            for (const DecorationSet& look : thing.DecorationSets) {
                // The lookup stands before the null test on purpose: part++ must run for empty
                // slots too. With sprites {a, null, b}, b is looked up as slot 2; the other way
                // round, || would skip the count at the null and look for b in slot 1.
                for (int part = 0; const Picture* picture : look.PartSprites) EXPECT_TRUE(drawn.contains({i, part++}) || !picture);
                const RealMoneyInapp* product = InappConfigManager::GetRealMoneyInappById(look.InappId);
                // Only a look sold for real money needs a product, which must exist and be
                // Universal.
                EXPECT_TRUE(look.Resource != ResourceType::DirectedInapp || (product && product->InappType == InappType::Universal)) << look.InappId;
                // Look 0 is known by its address, which works because the loop takes the looks by
                // reference. It isn't offered in the row and so needs neither icon nor sprites.
                EXPECT_TRUE(&look == &thing.DecorationSets[0] || look.Icon || !look.PartSprites.empty()) << "nothing to show in the row";
            }
            i++;
        }
    }
}
