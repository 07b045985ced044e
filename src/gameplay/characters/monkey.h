#pragma once

#include "engine/core/routine.h"
#include "gameplay/characters/personality.h"

// Likes hot springs, and whoever bathes there doesn't like it. Trees say what it does; this says when it may come.
class Monkey : public Personality {
public:
    bool IsMonkeyReady() const { return _isMonkeyReady; }        // it may come
    bool IsMonkeyFinished() const { return _isMonkeyFinished; }  // its last visit is over
    void MonkeyStartRequests();
    void MonkeyFinished();
    void StartMonkeyCooldown();

    void PlayWaterWalkAnimation();
    void PlayWalkAnimation();
    void PlayWaterIdle();

protected:
    void Wake() override;

private:
    void OnGameStart();
    void OnRegularGuestsSat();
    Routine CoolDown();

    bool _isMonkeyReady = true, _isMonkeyFinished = false;
    float _cooldown = 0;  // seconds between two visits
    RoutineHandle cooldown;

    DESCRIBE(Monkey, (Personality),
             (IsMonkeyReady, IsMonkeyFinished, MonkeyStartRequests, MonkeyFinished, StartMonkeyCooldown, PlayWaterWalkAnimation, PlayWalkAnimation,
              PlayWaterIdle))
};
