#pragma once

#include <memory>

#include "framework/config/reward_configs.h"
#include "profile/profile_node.h"
#include "shared/time_util.h"

class TimerTask;

struct FortuneWheelDataContainer {
    int AdSpins, FreeSpins;  // as many as there can be, unless the save says otherwise
    int UsedSpins = 0;       // since the jackpot was last taken
    std::shared_ptr<TimerTask> FreeSpinsTimer, AdSpinsTimer;

    FortuneWheelDataContainer();

    DESCRIBE(FortuneWheelDataContainer, (), (AdSpins, FreeSpins, UsedSpins, FreeSpinsTimer, AdSpinsTimer))
};

// What one turn of the wheel brought.
struct FortuneWheelPrize {
    int sector = 0;
    FortuneWheelConfig::RewardInfo reward;  // of the jackpot: its gems
};

// Spins of the fortune wheel: free ones that come back with time, and those for watching a video.
class FortuneWheelNode : public ProfileNode<FortuneWheelDataContainer, FortuneWheelNode> {
public:
    static FortuneWheelDataContainer GetDefaultData() { return {}; }
    static void Join(FortuneWheelDataContainer&, const FortuneWheelDataContainer&) {}  // a stock of spins
    static void Repair(FortuneWheelDataContainer& data);

    static int FreeSpins() { return Data().FreeSpins; }
    static int AdSpins() { return Data().AdSpins; }
    static int UsedSpins() { return Data().UsedSpins; }
    static int Jackpot();  // gems
    static int MaxFreeSpins();
    static int MaxAdSpins();
    static TimeSpan MaxFreeSpinsTimer();
    static bool IsMaxFreeSpins() { return FreeSpins() >= MaxFreeSpins(); }
    static TimeUtil SpinTimerLeftTime();

    // Takes a spin and gives what it brings, both at once: whatever is saved while the wheel still turns has both or neither.
    static FortuneWheelPrize Turn(bool isFree);
    static FortuneWheelPrize Draw();  // what a turn would bring now
    static void Spin(bool removeFreeSpin);
    static void TakeJackpot();

    static void StartFreeSpinsTimer(TimeSpan span);
    static void CheckSpinsRestoration();
    static void CheckAfterOffline();
    static void OnSpinsHadChanged(bool isFree);
    static void OnSpinsTimerHadChanged();
};
