#pragma once

#include <string>

#include "stations/services/onsite_service.h"

class Animator;
class ClipPlayer;

// A diver shows what he can, to whoever comes first.
class AqualangOnsiteService : public OnsiteService {
public:
    Ref<Animator> _animator;  // knows the triggers Appear, Disappear and Reset

protected:
    void Enabled() override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void Reset();

    DESCRIBE(AqualangOnsiteService, (OnsiteService), (_animator))
};

// Guests are photographed among divers. It opens with a level of the hotel, and has no upgrade.
class AqualangPhotoService : public GuestService {
public:
    Callbacks<> onDone;
    int _unlockLevel = 0;  // counted through the hotel, from 1
    std::vector<Ref<ClipPlayer>> _aqulangGuestAnimators;
    std::string _aqulangGuestHappy, _aqulangGuestAngry;
    std::vector<std::string> _aqulangGuestIdles;  // one for each

    void PlayIdleAqulangGuest();
    void PlayHappyAqulangGuest() { PlayOnce(_aqulangGuestHappy); }
    void PlayAngryAqulangGuest() { PlayOnce(_aqulangGuestAngry); }

protected:
    void Wake() override;
    void OnGameStart(const GameStartEvent& event) override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void ApplyLock();
    void PlayOnce(const std::string& animation);

    DESCRIBE(AqualangPhotoService, (GuestService),
             (onDone, _unlockLevel, _aqulangGuestAnimators, _aqulangGuestHappy, _aqulangGuestAngry, _aqulangGuestIdles, PlayIdleAqulangGuest,
              PlayHappyAqulangGuest, PlayAngryAqulangGuest))
};
