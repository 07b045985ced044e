/*
 * Checks how upgrades become visible in the hotel: when each service is revealed, which art fits
 * the saved level, whose level an ingredient uses, and which parts appear. Bind and Upgraded both
 * create their object inactive, fill in the fields and only then activate it, so that the
 * component wakes up with its setup complete. SaveLevel writes to the profile, so a test that
 * checks what a binding shows on activation has to call it before Bind.
 */
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/draw/particles.h"
#include "engine/ui/collider.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/operation/hotel_service.h"
#include "gameplay/upgrades/game_entities_links.h"
#include "gameplay/upgrades/partly_upgrade_unlocker.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/upgrades_node.h"
#include "stations/hotel_world.h"

namespace {

class TimedService : public HotelServiceOverTime {
public:
    // Negative until the upgrade has been applied, which no real time can be.
    double appliedAt = -1;
    void ApplyUpgradesToService() override { appliedAt = Clock::Now(); }

    DESCRIBE(TimedService, (HotelServiceOverTime), ())
};
REGISTER(TimedService);

}  // namespace

class RevealTest : public HotelWorldTest {
protected:
    RevealTest() : HotelWorldTest(1) {}

    // A binding of this class, with three objects to show.
    template <class T>
    static T& Bind(HotelUpgradeType type) {
        SceneObject& object = SceneObject::Create("bound");
        object.SetActive(false);
        auto& binding = object.AddComponent<T>();
        binding.upgradeType = type;
        // Bindings without a list of art can use this helper too. The pieces become children in
        // order, so the index that ShownArt returns is also the index in the list.
        if constexpr (requires { binding.upgradeLevelArt; })
            for (int i = 0; i < 3; i++) binding.upgradeLevelArt.push_back(&SceneObject::Create("art", &object));
        object.SetActive(true);
        return binding;
    }
    static int ShownArt(const Component& binding) {
        const auto art = binding.Object().Children();
        // IsActiveSelf looks at the child's own switch, so the answer doesn't depend on whether
        // its parents are active.
        const auto shown = std::find_if(art.begin(), art.end(), [](const SceneObject* one) { return one->IsActiveSelf(); });
        return shown == art.end() ? -1 : static_cast<int>(shown - art.begin());
    }
    static void SaveLevel(HotelUpgradeType type, int level) { UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, type, 0)->level = level; }

    static TimedService& Upgraded(HotelUpgradeType type) {
        SceneObject& object = SceneObject::Create("service");
        object.SetActive(false);
        auto& binding = object.AddComponent<ServiceUpgradeController>();
        binding.upgradeType = type;
        auto& service = object.AddComponent<TimedService>();
        service.upgradeController = &binding;
        object.SetActive(true);
        binding.isJustUpgraded = true;
        return service;
    }
};

TEST_F(RevealTest, ARowOfTheSameServicesIsShownQuickly) {
    const TimedService* services[] = {&Upgraded(HotelUpgradeType::ReceptionDesk), &Upgraded(HotelUpgradeType::ReceptionDesk),
                                      &Upgraded(HotelUpgradeType::ReceptionDesk), &Upgraded(HotelUpgradeType::GuestRoom)};
    GameEntitiesLinks links;
    const double start = Clock::Now();
    // The reveal is a routine that takes time, so it is started here and frames are run until it
    // has finished.
    const RoutineHandle reveal = Routines::Start(nullptr, links.CheckForEntitiesUpgrades());
    Until([&] { return !reveal.IsRunning(); });
    // The first is applied after half a second and each further one 0.7 seconds later, also where
    // the desks give way to the room.
    const double expected[] = {0.5, 1.2, 1.9, 2.6};
    for (int i = 0; i < 4; i++) EXPECT_NEAR(services[i]->appliedAt - start, expected[i], 0.1);
    EXPECT_NEAR(Clock::Now() - start, 4.1, 0.2);  // one second belongs to the rooms
}

TEST_F(RevealTest, GeneratorsKeepTheirLastLook) {
    SaveLevel(HotelUpgradeType::DrinkGenerator, 3);
    SaveLevel(HotelUpgradeType::GuestRoom, 3);
    // At level 3 the generator shows its third piece, index 2, while a service at the same level
    // shows none of its three.
    EXPECT_EQ(ShownArt(Bind<GeneratorUpgradeController>(HotelUpgradeType::DrinkGenerator)), 2);
    EXPECT_EQ(ShownArt(Bind<ServiceUpgradeController>(HotelUpgradeType::GuestRoom)), -1);
}

TEST_F(RevealTest, AnIngredientIsWorthWhatItsDishIs) {
    auto& ingredient = Bind<ItemUpgradeController>(HotelUpgradeType::DrinkItem);
    ingredient.itemWhoseIngredientIAmRefData.itemUpgrade = HotelUpgradeType::FoodItem;
    SaveLevel(HotelUpgradeType::FoodItem, 2);
    SaveLevel(HotelUpgradeType::DrinkItem, 1);
    // The levels were saved after the binding had been activated, so the start of the game is
    // announced before they are read.
    EventsController::Fire(GameStartEvent{});
    EXPECT_EQ(ingredient.ItemInfo()->upgradeType, HotelUpgradeType::FoodItem);
    // The item's level comes from the dish, here 2, while the binding's own Level still follows
    // DrinkItem and is 1.
    EXPECT_EQ(ingredient.ItemLevel(), 2);
    EXPECT_EQ(ingredient.Level(), 1);
    EXPECT_FALSE(ingredient.isJustUpgraded);
}

TEST(PartlyUpgradeUnlockerTest, PartsAppearWithTheLevels) {
    using Visible = std::vector<bool>;
    const auto find = PartlyUpgradeUnlocker::FindVisible;
    // Without the last argument every part whose level has been reached is visible: 1 and 5 at
    // level 6, but not 9.
    EXPECT_EQ(find({1, 5, 9}, 6, false), (Visible{true, true, false}));
    // With it only the highest level reached stays, so 5 takes the place of 1.
    EXPECT_EQ(find({1, 5, 9}, 6, true), (Visible{false, true, false}));
    // A level counts as reached when it is equal.
    EXPECT_EQ(find({1, 5, 9}, 1, true), (Visible{true, false, false}));
    EXPECT_EQ(find({3, 5}, 1, true), (Visible{false, false}));
    // The levels needn't be sorted, and of two equal ones the later part wins.
    EXPECT_EQ(find({5, 2, 5}, 9, true), (Visible{false, false, true}));
}
