#pragma once

#include <string>

#include "engine/trees/tree_task.h"

// Lets a tutorial run only until the player has been through it.
class TutorEventCheck : public TreeTask {
public:
    std::string EventName;

    bool IsTutorActive() const;

protected:
    TaskStatus OnUpdate() override { return IsTutorActive() ? TaskStatus::Success : TaskStatus::Failure; }

    DESCRIBE(TutorEventCheck, (TreeTask), (EventName))
};
