#pragma once

#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "engine/core/routine.h"

class BehaviorTree;
class Component;
class Guest;
class GuestQueue;

// The first guest in line whose request can be served, other than `besides`. None if there is none.
Guest* FirstAvailableGuest(const GuestQueue& line, const Guest* besides = nullptr);

// Sends a served guest out of a station's line, after a moment in which the player sees that all went well. Where
// another line follows, the guest first waits for a place in that one, under a bubble that says so.
class LineHandOver : public Tracked {
public:
    Ref<GuestQueue> line;
    Ref<GuestQueue> nextLine;
    std::string waitIcon;     // of the location's hints
    std::string waitMessage;  // in the log, when the bubble appears
    Action<> onPlaceFree;     // the guest need not wait any longer
    Action<> onReleased;      // the guest has left the line

    // The station, whose routines these are. Everything stops when a level begins or ends.
    void Attach(Component& owner);

    void Release(Guest& guest, float delay);
    // False: the next line is full, and the guest waits for it.
    bool SendOn(Guest& guest, float delay, float delayAfterWaiting);

    bool IsHolding() const;  // nobody else can be served meanwhile
    bool IsReleasing() const;
    void Reset();

private:
    Routine LeaveAfter(Ref<Guest> guest, float delay);
    Routine ShowWaitBubble();
    void Leave(Guest* guest);
    void OnPlaceFree();
    void StopWaiting();

    Ref<Component> station;
    Ref<Guest> heldGuest;
    Ref<BehaviorTree> heldTree;
    float delayAfterWaiting = 0;
    std::vector<RoutineHandle> releases;
    RoutineHandle bubble;
};
