#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/operation/playable_entity.h"

class Assistance;

// A station that takes some time, and that can be out of order for a while.
class CustomPlayableEntityOverTime : public PlayableEntityOverTime {
public:
    Callbacks<> onDone;
    bool isUnavailable = false;
    Ref<Assistance> unavailableAssistance;  // what has to be done before

    virtual bool IsUnavailable() const { return isUnavailable; }
    virtual void SetIsUnavailable(bool state) { isUnavailable = state; }

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

    DESCRIBE(CustomPlayableEntityOverTime, (PlayableEntityOverTime), (onDone, isUnavailable, unavailableAssistance))
};
