#pragma once

#include "gameplay/operation/playable_entity.h"

// Stands where a station was that somebody is walking to. It can't be operated, and goes once that was tried.
class FailedPlayableEntity : public PlayableEntity {
public:
    bool OnStart(Employee&) override { return false; }
    void OnEnd(Employee& employee, TaskStatus status) override;

    DESCRIBE(FailedPlayableEntity, (PlayableEntity), ())
};
