// Palm Island: coloured rooms and taxis.

#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/core/scenes.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"
#include "stations/hotel_world.h"
#include "stations/services/taxi_call_station.h"
#include "stations/transport/car.h"
#include "ui/tutorial/tutorial_window.h"

// The level is already running when a test body begins, so a test that needs another one has to
// call Quit() and StartLevel() itself.
class IslandTest : public HotelWorldTest {
protected:
    // Everybody leaves by taxi.
    IslandTest() : HotelWorldTest(30, HotelName::Island) { HotelPlayer::StartLevel(); }

    // The bus is a Car as well, so this is meant for tests that don't call it.
    static std::vector<Car*> Taxis() { return Scenes::FindAllInScene<Car>(false); }
    // A guest counts as seated once its object hangs below a car's object in the scene tree,
    // whatever its request says.
    static bool IsSomebodyInATaxi() {
        return std::ranges::any_of(Taxis(), [](const Car* taxi) { return taxi->Object().GetComponentInChildren<Guest>() != nullptr; });
    }

    TaxiCallStation& terminal = At<TaxiCallStation>("taxi_terminal");
};

TEST_F(IslandTest, AFullTaxiLineHoldsTheReceptionAndLetsGoAgain) {
    // The condition is also the setup: at each check it closes the terminal again and freezes the
    // requests of those in line, newcomers included, until the message about the full taxi line
    // appears.
    PlayUntil([&] {
        terminal.isInteractable = false;
        for (int i = 0; i < terminal.queue->GetQueueOccupiedAmount(); i++) terminal.queue->GetGuestFromHidden(i)->request->Freeze(true);
        return std::ranges::any_of(lines, [](const std::string& line) { return line.find("Очередь у такси заполнена!") != std::string::npos; });
    });
    Run(3);
    // Three guests fill the taxi line, so somebody is kept at the reception, where even the
    // hostess can't start work.
    EXPECT_GE(CheckOut().GetGuestsInQueue(), 1);
    EXPECT_EQ(terminal.queue->GetGuestsAmountInQueue(), 3);
    EXPECT_FALSE(CheckOut().OnStart(*Employee::Find(HotelPosition::Hostess)));

    terminal.isInteractable = true;
    EXPECT_EQ(GuestsServedInTheEnd(), 10);
    EXPECT_EQ(terminal.queue->GetQueueOccupiedAmount() + CheckOut().GetGuestsInQueue(), 0);
}

TEST_F(IslandTest, ATaxiDoesntWaitForEverForASecondGuest) {
    PlayUntil(IsSomebodyInATaxi);
    // Closed only after the first passenger sits down. The wait below then ends only if the taxis
    // leave although nobody new can call from here.
    terminal.isInteractable = false;
    Until([] { return Taxis().empty(); });  // somebody may have been at the terminal, and called another one
}

TEST_F(IslandTest, ALevelMayEndInTheMiddleOfARide) {
    // Two rides in a row are cut off, so that anything left over from the first would disturb the
    // second; the run after the loop must still serve its full ten guests.
    for (int level = 0; level < 2; level++) {
        PlayUntil(IsSomebodyInATaxi);
        Quit();
        EXPECT_TRUE(Taxis().empty());
        HotelPlayer::StartLevel();
    }
    EXPECT_EQ(GuestsServedInTheEnd(), 10);
}

TEST_F(IslandTest, BusesTakeHomeAllButTheRich) {
    GameplayBooster& booster = *GameplayBooster::Find(BoosterType::CallBus);
    const Car& bus = At<Car>("bus");
    // Closing the terminal at each check lets guests pile up there, until exactly two stand in
    // line.
    const auto waitForTwo = [&] {
        PlayUntil([&] {
            terminal.isInteractable = false;
            return terminal.queue->GetGuestsAmountInQueue() == 2;
        });
    };
    waitForTwo();
    booster.StartBooster();
    Quit();  // the next level owes these two nothing
    HotelPlayer::StartLevel();

    waitForTwo();
    // With two VIPs in line the booster has nobody to take. Once one of them is ordinary it can
    // start, and after that it is unusable again, because only the rich guest is left.
    Guest &rich = *terminal.queue->GetGuestFromHidden(0), &other = *terminal.queue->GetGuestFromHidden(1);
    rich.isVip = other.isVip = true;
    EXPECT_FALSE(booster.IsBoosterCanBeUsed());
    other.isVip = false;
    booster.StartBooster();
    EXPECT_FALSE(booster.IsBoosterCanBeUsed());
    // The rich guest must still get home, but in another car than the bus.
    Until([&] { return rich.Object().GetComponentInParents<Car>(); });
    EXPECT_NE(rich.Object().GetComponentInParents<Car>(), &bus);
    waitForTwo();
    booster.StartBooster();
    EXPECT_EQ(GuestsServedInTheEnd(), 10);
    Until([&] { return !bus.Object().IsActive(); });
}

TEST_F(IslandTest, InTheNextLevelTheBusComesAsOftenAsItIsCalled) {
    const Car& bus = At<Car>("bus");
    const auto rideHome = [&] {
        PlayUntil([&] {
            terminal.isInteractable = false;
            return terminal.queue->GetGuestsAmountInQueue() > 0;
        });
        GameplayBooster::Find(BoosterType::CallBus)->StartBooster();
        // Both waits are needed: without the first, the second would succeed at once, before the
        // bus has even come.
        Until([&] { return bus.Object().IsActive(); });
        Until([&] { return !bus.Object().IsActive(); });
    };
    rideHome();
    Quit();
    HotelPlayer::StartLevel();
    rideHome();
    terminal.isInteractable = true;
    EXPECT_EQ(GuestsServedInTheEnd(), 10);
}

struct FirstLesson {
    int level;
    const char* tutorial;
    const char* item = "";  // that nobody knows yet
};

// What the first levels with something new explain.
class IslandLessonTest : public HotelWorldTest, public testing::WithParamInterface<FirstLesson> {
protected:
    IslandLessonTest() : HotelWorldTest(GetParam().level, HotelName::Island) {
        // The events are cleared before the level is loaded again, so that the level is set up for
        // a player who has not been taught anything yet.
        ProgressNode::Data().TutorialEvents.clear();
        GameSessionController::Instance()->LoadCurrentLevel();
        Run(0.5);
        HotelPlayer::StartLevel();
    }
};

TEST_P(IslandLessonTest, IsTaughtAtItsMoment) {
    // A move is made only while no lesson is showing, and the window is looked for again after the
    // pause. A lesson that opens during those 1.2 seconds therefore ends the wait before another
    // move is made.
    Until([] {
        if (!TutorialWindow::IsActive()) HotelPlayer::Look(GetParam().item);
        Run(1.2);  // somebody who hesitates
        return TutorialWindow::IsActive();
    });
    std::ostringstream output;
    ScriptPlayer player(output);
    while (TutorialWindow::IsActive()) TutorialPupil::Follow(player);
    Run(0.5);
    EXPECT_TRUE(ProgressNode::IsTutorialEventCompleted(GetParam().tutorial));
}

INSTANTIATE_TEST_SUITE_P(Island, IslandLessonTest,
                         testing::Values(FirstLesson{3, "Tutor_Island_CheckInColor"}, FirstLesson{5, "Tutor_Island_Bathrobe", "Bathrobe"},
                                         FirstLesson{12, "Tutor_Island_TaxiStation"}));
