#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/operation/playable_entity.h"

class Guest;
class GuestQueue;
class RequestConfig;

// A station that guests come to: they stand in its line, and whoever works here serves the first of them who is ready.
// It holds one guest at a time.
class GuestService : public PlayableEntityOverTime {
public:
    Ref<SceneObject> unlocked, locked;            // its looks
    Ref<GuestQueue> queue;                        // its own unless set
    std::vector<Ref<RequestConfig>> orderFilter;  // who wishes for something else isn't served; none: everybody is
    Callbacks<> onSuccessfulStart;
    bool autoRelease = false;  // whoever was served is let go at once

    virtual void Release(SceneObject* guest);  // it leaves the line, and the next one may be served

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void OnGameStart(const GameStartEvent& event) override;

    virtual bool OnStartLogic(Employee* servant);  // none: it goes on by itself
    virtual void OnEndLogic(TaskStatus) {}

    Guest* FirstToServe() const;
    bool Occupy(Guest* guest);  // false: nobody is there, or somebody else is being served

    Ref<Guest> currentGuest;  // chosen at the last start
    Ref<SceneObject> occupant;

private:
    DESCRIBE(GuestService, (PlayableEntityOverTime), (unlocked, locked, queue, orderFilter, onSuccessfulStart, autoRelease, Release))
};
