// Two devices of a player, each with its own profile, meet.

#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/pets_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_node.h"
#include "profile/tests_node.h"
#include "profile/upgrades_node.h"

// Builds each device's profile in turn in the single live profile, copies it, and then joins the
// copies. The helpers write straight into the nodes' data, so a device can be given any state
// without playing up to it.
class JoinTest : public ProfileTest {
protected:
    // What is done on a new device.
    static ProfileData Device(const std::function<void()>& play) {
        // A device starts from an empty profile and leaves its own in place as the live one, so a
        // test sets the profile it wants before joining.
        ProfileManager::SetData(ProfileData());
        play();
        // What the nodes hold in memory is written out first, or the copy would lack it.
        NodeRecord::SaveAll();
        return ProfileManager::Data();
    }

    // The entry is added without a look for an older one, so a device calls this once for a hotel.
    static void Have(HotelName hotel, const std::vector<UpgradeSaveToken>& upgrades) { UpgradesNode::Data().UpgradesData.push_back({hotel, upgrades, 0}); }
    // The hotel's position is set but the total is added to, so a second call for the same hotel
    // would count its levels twice. The phone's 5 and 1 make a total of 6.
    static void Win(HotelName hotel, int levels) {
        GameProgressStats& position = *ProgressNode::GetLocationDataByName(hotel)->LocationProgress;
        position.LevelInChapter = position.LocationTotalLevel = levels;
        ProgressNode::Data().TotalLevelsPassed += levels;
    }
    static void Play(GameEventName event, DateTime end, int levels, int gold) {
        auto run = std::make_shared<GameEventSaveToken>();
        run->eventName = event;
        run->runEnd = end;
        run->isUserVisitedEventLocation = true;
        run->eventProgress = std::make_shared<GameProgressStats>(0, LevelDifficulty::Starting, 0, levels, levels);
        // The number of levels also serves as the level of an upgrade, which shows whether
        // progress and upgrades come from the same run.
        run->upgradesData = {{HotelUpgradeType::DrinkItem, 0, levels, nullptr, false}};
        // The run replaces the whole list and the gold is set, not added, so a device has exactly
        // this one event.
        GameEventsNode::Data().eventsData = {run};
        BalanceNode::Data().EventCoins = gold;
    }

    // All that the player should find, whichever device's profile went on.
    static std::vector<int> Possessions() {
        // The order of this list is fixed, and the expected numbers of the first test follow it.
        std::vector<int> all{ProgressNode::TotalLevelsPassed(),
                             ProgressNode::IsTutorialEventCompleted("desk"),
                             ProgressNode::IsTutorialEventCompleted("gum"),
                             PetsNode::IsPetUnlocked(PetType::Cat),
                             BalanceNode::Data().EventCoins,
                             GameEventsNode::Data().eventsData[0]->eventProgress->LocationTotalLevel,
                             GameEventsNode::Data().eventsData[0]->upgradesData[0].level,
                             TestsNode::GetTestDataByName("MiniGame")->Variant == "B_game"};
        for (const HotelName hotel : {HotelName::WestRoad, HotelName::Island}) {
            all.push_back(ProgressNode::GetLocationDataByName(hotel)->LocationProgress->LevelInChapter);
            // Upgrades are listed by type, so the order in which a device keeps them does not
            // matter.
            for (const HotelUpgradeType type : {HotelUpgradeType::GuestRoom, HotelUpgradeType::DrinkItem})
                for (const UpgradeSaveToken& upgrade : UpgradesNode::GetUpgradesDataForHotel(hotel)->UpgradesData)
                    if (upgrade.upgradeType == type) all.insert(all.end(), {upgrade.level, upgrade.isDelivering});
        }
        for (const char* skin : {"Black", "Hermes", "Winter"}) all.push_back(static_cast<int>(SkinsNode::GetSkinCondition("Veruvo", skin)));
        for (const DecorationsSkinData& look : DecorationsNode::GetPermanentHotelDecorationById(1, 2)->SkinsData) all.push_back(look.isOwned);
        return all;
    }
};

TEST_F(JoinTest, WhateverOneDeviceHasIsThereOnceInAnyOrder) {
    // The fixture's start plus five days is the end of a run still on; the week before it has a
    // run that is over.
    const DateTime sunday = Start + TimeSpan(5, 0, 0, 0), lastSunday = sunday.AddDays(-7);
    const auto addLooks = [](bool first, bool second) {
        // The first look belongs to both devices, the second and the third to one of them each, so
        // all three should be owned after the meeting.
        DecorationsNode::Data().PermanentHotelDecorationsData = {{.id = 1, .DecorationsData = {{.id = 2, .SkinsData = {{true}, {first}, {second}}}}}};
    };
    const ProfileData phone = Device([&] {
        Win(HotelName::WestRoad, 5);
        Win(HotelName::Island, 1);
        // For the guest room, level 3 wins over the tablet's level 2 that is being delivered. The
        // drinks are at level 1 on both, and there the delivery under way is kept.
        Have(HotelName::WestRoad, {{HotelUpgradeType::GuestRoom, 1, 3, nullptr, false}, {HotelUpgradeType::DrinkItem, 0, 1, nullptr, true}});
        Have(HotelName::Island, {{HotelUpgradeType::GuestRoom, 1, 0, nullptr, false}});
        SkinsNode::UnlockSkin("Veruvo", "Black");
        SkinsNode::SetSkinEnabledForBuy("Veruvo", "Winter");
        ProgressNode::CompleteTutorialEvent("desk");
        TestsNode::UpdateTestData({"MiniGame", "B_game", true, true, true, 1});
        // The later run wins as a whole: 4 levels and 133 gold stay, although the tablet's older
        // run has 9 levels and 700 gold.
        Play(GameEventName::FirstEvent, sunday, 4, 133);
        addLooks(true, false);
        BalanceNode::Data().Coins = 500;
    });
    const ProfileData tablet = Device([&] {
        Win(HotelName::WestRoad, 3);
        Win(HotelName::Island, 4);
        Have(HotelName::WestRoad, {{HotelUpgradeType::GuestRoom, 1, 2, nullptr, true}, {HotelUpgradeType::DrinkItem, 0, 1, nullptr, false}});
        Have(HotelName::Island, {{HotelUpgradeType::GuestRoom, 1, 2, nullptr, false}});
        SkinsNode::UnlockSkin("Veruvo", "Hermes");
        ProgressNode::CompleteTutorialEvent("gum");
        PetsNode::Data().PetsData = {{PetType::Cat, 1, true}};
        TestsNode::UpdateTestData({"MiniGame", "A_default", false, false, false, 0});
        Play(GameEventName::FirstEvent, lastSunday, 9, 700);
        addLooks(false, true);
        BalanceNode::Data().Coins = 300;
    });

    std::vector<int> found;
    // Both directions are tried, since the result must not depend on whose profile went on.
    for (const auto& [ours, theirs] : {std::pair(&phone, &tablet), std::pair(&tablet, &phone)}) {
        ProfileManager::SetData(*ours);
        const int gold = BalanceNode::Data().Coins;
        EXPECT_TRUE(ProfileManager::Join(*theirs));
        // Coins are not merged: the profile that goes on keeps its own, 500 or 300, and so they
        // are not among the possessions.
        EXPECT_EQ(BalanceNode::Data().Coins, gold);
        // The first direction sets the list that the second has to match.
        if (found.empty()) found = Possessions();
        EXPECT_EQ(Possessions(), found);
        // Joining tells whether anything changed. The same profile brings nothing a second time,
        // and neither does the one we started from.
        EXPECT_FALSE(ProfileManager::Join(*theirs));
        EXPECT_FALSE(ProfileManager::Join(*ours));
    }
    // The total of 9 is 5 levels of one hotel and 4 of the other, counted anew from the better
    // positions and not as the sum of both totals, 6 and 7.
    EXPECT_EQ(found, (std::vector<int>{9, 1, 1, 1, 133, 4, 4, 1, 5, 3, 0, 1, 1, 4, 2, 0, 2, 2, 1, 1, 1, 1}));
}

// The tablet awaits the next run of the event. Its player has seen the results of the last one there, or has even won all
// its levels while its days go on, or wasn't there at all.
TEST_F(JoinTest, NoResultsOfAnEventAreSeenTwice) {
    // One run ended two days ago, the other has five days to go.
    for (const DateTime end : {Start.AddDays(-2), Start.AddDays(5)}) {
        const ProfileData phone = Device([&] { Play(GameEventName::FirstEvent, end, 5, 700); });
        for (const bool hasSeen : {true, false}) {
            ProfileManager::SetData(Device([&] {
                Play(GameEventName::FirstEvent, DateTime(), 0, 0);
                // Play marks the event as visited, which has to be taken back for a device that is
                // waiting for the next run.
                GameEventsNode::Data().eventsData[0]->isUserVisitedEventLocation = false;
                // The end of the run is what tells the tablet that its results were seen.
                if (hasSeen) GameEventsNode::Data().eventsData[0]->lastRunEnd = end;
            }));
            ProfileManager::Join(phone);
            EXPECT_EQ(BalanceNode::Data().EventCoins, hasSeen ? 0 : 700);
            // A run that is over brings its gold but leaves the awaited run at 0 levels. One that
            // is still on and was not seen goes on with its 5 levels.
            EXPECT_EQ(GameEventsNode::Data().eventsData[0]->eventProgress->LocationTotalLevel, hasSeen || end < Start ? 0 : 5);
        }
    }
}

// The tablet is further in it. What only one of them has paid for is there once; the tablet's purchase is still to be given here.
TEST_F(JoinTest, GoldOfAnEventThatWasPaidForIsKeptOnce) {
    const auto device = [](int levels, int gold, bool buys) {
        return Device([&] {
            // The 600 gold of the purchase is part of the balance, and the purchase below tells
            // how much of it was paid for.
            Play(GameEventName::FirstEvent, Start + TimeSpan(5, 0, 0, 0), levels, gold + (buys ? 600 : 0));
            if (!buys) return;
            PurchasesNode::SetTransactionGranted("basket");
            PurchasesNode::AddPurchase({"basket", "offer_4", "", 2.99, "USD", 20, 600});
        });
    };
    for (const bool isPhones : {true, false}) {
        const ProfileData tablet = device(3, 150, !isPhones);
        ProfileManager::SetData(device(1, 0, isPhones));
        ProfileManager::Join(tablet);
        // The tablet's run goes on with its 150 gold. If the phone bought, its 600 are added,
        // which makes 750; if the tablet did, its 750 less the 600 not yet given here leave 150.
        EXPECT_EQ(BalanceNode::Data().EventCoins, isPhones ? 750 : 150);
    }
}

TEST_F(JoinTest, ARecordThatOneDeviceLacksIsTakenFromTheOther) {
    const ProfileData whole = Device([] { BalanceNode::Data().Coins = 481; });
    for (const bool isGone : {true, false}) {
        ProfileData poor = whole;
        if (isGone) poor.Dict.erase("BalanceDataContainer");
        else poor.Dict["BalanceDataContainer"] = R"({"Gems":7})";
        // The record is missing entirely in one case and lacks its coins in the other, and both
        // have to be filled from the whole profile.
        ProfileManager::SetData(poor);
        ProfileManager::Join(whole);
        EXPECT_EQ(BalanceNode::Data().Coins, 481);
    }
}
