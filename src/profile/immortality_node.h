#pragma once

#include <memory>

#include "profile/profile_node.h"
#include "shared/time_util.h"

class TimerTask;

struct ImmortalityDataContainer {
    std::shared_ptr<TimerTask> ImmortalTimer, EventImmortalTimer;

    DESCRIBE(ImmortalityDataContainer, (), (ImmortalTimer, EventImmortalTimer))
};

// Unlimited lives for a while: levels take none.
class ImmortalityNode : public ProfileNode<ImmortalityDataContainer, ImmortalityNode> {
public:
    static ImmortalityDataContainer GetDefaultData() { return {}; }
    static void Join(ImmortalityDataContainer&, const ImmortalityDataContainer&) {}  // paid hours come with their purchase

    static bool IsImmortal();
    static bool IsEventImmortal();
    static TimeUtil ImmortalLeftTime();
    static TimeUtil EventImmortalLeftTime();

    // Also fills the lives. Seconds are added to those that still run.
    static void BecomeImmortal(int sec);
    static void EventBecomeImmortal(int sec);
    static void RemoveImmortal();
    static void RemoveEventImmortal();
    static void CheckAfterOffline();

    // Tell the screens.
    static void OnImmortalTimerHadChanged();
    static void OnEventImmortalTimerHadChanged();
};
