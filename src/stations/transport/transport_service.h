#pragma once

#include "shared/guest_room_type.h"
#include "stations/services/onsite_service.h"

class BehaviorTree;
class Transport;

// Where guests get on. Staff help the first one; from then on others follow by themselves, until the vehicle is full or
// nobody else waits. Its tree drives it from stop to stop, through the methods that it calls here.
class TransportService : public OnsiteService {
public:
    struct TransportStopMap {
        GuestRoomType roomType = GuestRoomType::Colorless;
        Ref<SceneObject> stopPoint;

        DESCRIBE(TransportStopMap, (), (roomType, stopPoint))
    };

    Ref<Transport> transport;
    std::vector<TransportStopMap> transportStopMap;  // the first one is at home: there it waits, and each trip ends
    Ref<BehaviorTree> transportServiceBehavior;
    int transportCapacity = 1;  // riders for each trip; follows the upgrade level

    int GetTransportStopsAmount() const;  // still to come, before it is home
    SceneObject* GetNextStopPoint();      // none once it is home
    void TakeIn(SceneObject* guest, SceneObject* seat);  // from beside it
    void CheckGuestsToLeaveOnStop(SceneObject* stopPoint);
    void TransportFinished();

    bool OnStart(Employee& employee) override;
    void ApplyUpgradesToService() override;

protected:
    void Wake() override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    struct GuestInTransportInfo {
        Ref<Guest> guest;
        Ref<SceneObject> leavePoint;
    };

    void OnGameClear();
    void GoHome();
    void AddGuestToTransport(Guest& guest);
    Routine BoardNext();
    void StartTransport();
    Routine Depart();
    bool AreAllReady() const;

    std::vector<Ref<SceneObject>> _currentTransportRoute;
    std::vector<GuestInTransportInfo> _guestsInTransport;
    bool _autoStartActive = false;
    RoutineHandle boarding, departure;

    DESCRIBE(TransportService, (OnsiteService),
             (transport, transportStopMap, transportServiceBehavior, GetTransportStopsAmount, GetNextStopPoint, TakeIn, CheckGuestsToLeaveOnStop, TransportFinished))
};
