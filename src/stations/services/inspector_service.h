#pragma once

#include <vector>

#include "shared/bubble_state.h"
#include "stations/services/onsite_service.h"

class ActionBubbleView;
class Inspector;
struct SpawnedGuestsCountChangedEvent;

// Where the hotel's inspector waits to be looked after. He comes after so many guests, costs gold while he waits, and if
// nobody comes in time, the level is lost.
class InspectorService : public OnsiteService {
public:
    static bool HasInspectorComeLastLevel() { return wasExpected; }  // a visit was planned for the last level that began
    ActionBubbleView* Bubble() const;  // while he waits, or none

    // From trees.
    void OnInspectorComeToService();
    void SetClickable(bool state) { SetTappable(state); }

    void ApplyUpgradesToService() override;

protected:
    void Wake() override;
    void OnGameStart(const GameStartEvent& event) override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void OnGuestsSpawned(const SpawnedGuestsCountChangedEvent& event);
    void CheckForVisit();
    void OnBubbleStage(int index);
    void OnBubbleExpired();
    void OnGameClear();

    static bool wasExpected;

    Ref<Inspector> _personInspector;
    std::vector<BubbleState> _bubbleStates;
    Ref<ActionBubbleView> _actionBubble;
    int _guestSpawnCounter = 0;                       // in this level
    int _afterWhichGuestInspectorCome = -1;           // -1: he doesn't
    int _yellowZonePenalty = 0, _redZonePenalty = 0;  // gold, below zero

    DESCRIBE(InspectorService, (OnsiteService), (_personInspector, _bubbleStates, OnInspectorComeToService, SetClickable))
};
