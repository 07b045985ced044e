#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/operation/hotel_service.h"

struct Game_Clear;
struct UpdateEntities;

// Something in a room that must be on before a guest can move in, such as a torch. Staff turn it on again.
class AvailabilityTrigger : public HotelServiceOverTime {
public:
    Ref<SceneObject> unlocked, locked;  // which of them is shown follows the upgrade
    std::vector<Ref<SceneObject>> availableArts, disabledArts;  // per upgrade level
    Callbacks<> onStateChanged;
    Callbacks<> onDone;  // somebody has turned it on

    bool IsUnlocked() const { return _isUnlocked; }
    bool GetTriggerState() const { return _isTriggerActivated; }
    void SetTriggerState(bool isActive);
    // The room was cleaned: the director says whether that turned it off.
    virtual void OnCleaningComplete();

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    void ApplyUpgradesToService() override;

protected:
    void Wake() override;

private:
    void OnGameClear(const Game_Clear& event);
    void OnUpdateEntities(const UpdateEntities& event);
    void UpdateArt();

    bool _isTriggerActivated = true;
    bool _isUnlocked = false;

    DESCRIBE(AvailabilityTrigger, (HotelServiceOverTime), (unlocked, locked, availableArts, disabledArts, onDone, SetTriggerState, GetTriggerState))
};
