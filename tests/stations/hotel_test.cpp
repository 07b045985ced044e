// The first hotel, played as the player gets it.

#include "framework/levels/goals_config.h"
#include "gameplay/staff/employee_tasks.h"
#include "stations/hotel_player.h"

class HotelTest : public WorldTest {
protected:
    static void Play(double seconds) {
        for (double time = 0; time < seconds && GameSessionController::Instance()->IsPlaying(); time += 0.5) {
            HotelPlayer::Look();
            Run(0.5);
        }
    }
};

TEST_F(HotelTest, SixGuestsAreServedByStaffThatWalk) {
    HotelPlayer::Open(4);
    HotelPlayer::StartLevel();
    Run(1.5);
    Play(300);
    EXPECT_EQ(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 6);
}
