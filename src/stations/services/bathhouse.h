#pragma once

#include "gameplay/operation/hotel_service.h"

// The hot spring, where a monkey may come while somebody bathes. Their trees tell each other through it who is there.
class Bathhouse : public HotelService {
public:
    Ref<SceneObject> _monkey, monkeyStartPosition;

    bool IsMonkeyInProgress() const { return isMonkeyInProgress; }
    bool IsBathmanRequestsInProgress() const { return isRequestInProgress; }
    void SetMonkeyInProgressState(bool state) { isMonkeyInProgress = state; }
    void BathmanRequestsState(bool state) { isRequestInProgress = state; }

protected:
    void OnGameStart(const GameStartEvent& event) override;

private:
    bool isMonkeyInProgress = false, isRequestInProgress = false;

    DESCRIBE(Bathhouse, (HotelService),
             (_monkey, monkeyStartPosition, IsMonkeyInProgress, IsBathmanRequestsInProgress, SetMonkeyInProgressState, BathmanRequestsState))
};
