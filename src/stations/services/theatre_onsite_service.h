/*
 * Declares a service whose show has a list of watchers and two clips, one for playing and one for
 * rest.
 */
#pragma once

#include "stations/services/onsite_service.h"

class ClipPlayer;

// One show serves everybody who stands in line as it begins.
class TheatreOnsiteService : public OnsiteService {
public:
    std::string activeAnimationKey, idleAnimationKey;
    Ref<ClipPlayer> skeleton;

protected:
    void Wake() override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void OnQueueUpdated();
    void OnGameClear();

    // Filled at the start, so whoever joins the line later isn't part of the show.
    std::vector<Ref<Guest>> _showWatchers;

    DESCRIBE(TheatreOnsiteService, (OnsiteService), (activeAnimationKey, idleAnimationKey, skeleton))
};
