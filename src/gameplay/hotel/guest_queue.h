#pragma once

#include <functional>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/component.h"

class Guest;
class Request;
class RoomMarker;
struct GameStartEvent;
struct Game_Clear;

// The line of guests in front of a station. Beside it stands a hidden list of all who are on their way: only as many
// as there are places are let into the line.
class GuestQueue : public Component {
public:
    std::vector<Ref<SceneObject>> queuePositions;  // places, the first one in front
    Ref<SceneObject> places;                       // has them as its children, where they aren't listed
    std::vector<Ref<SceneObject>> extraQueuePositions;
    Ref<RoomMarker> room;             // where those wait who have no place
    bool queueReadyAfterFirst = false;  // the next guest is called as soon as the first one's request ends
    Action<> OnQueueUpdated;

    // By name from trees.
    bool SetToHiddenQueue(SceneObject* guest);  // true: there is a place
    bool SetInQueue(SceneObject* guest);
    void RemoveFromQueue(SceneObject* guest);
    SceneObject* GetSeat(SceneObject* guest) const;

    SceneObject* Current() const;
    Guest* GetFirstInQueue(const std::function<bool(const Guest&)>& predicate) const;
    std::vector<Guest*> GetFromQueue(const std::function<bool(const Guest&)>& predicate) const;
    int GetPosition(const Guest& guest) const;  // -1: not in line
    SceneObject* GetSeat(int position) const;
    void SendToCurrent(std::string_view eventName) const;
    bool SwapGuests();
    void Clear();

    bool IsQueueHaveFreeSlots() const { return hidden.size() < queuePositions.size(); }
    int GetQueueOccupiedAmount() const { return static_cast<int>(hidden.size()); }
    bool HaveGuestsInMainQueue() const { return !line.empty(); }
    int GetGuestsAmountInQueue() const { return static_cast<int>(line.size()); }
    Guest* GetGuestFromHidden(int index) const;
    int GetCheckInGuestCount() const;

    void CheckAbTest();

protected:
    void Wake() override;
    void Enabled() override;

private:
    void OnGameStart(const GameStartEvent& event);
    void OnGameClear(const Game_Clear& event);
    void ReceptionBubbleUpdate(Request* request);
    void OnRequestUpdate(Request& request);
    void ApplyExtraSlotsToQueue(bool state);
    void Call(Guest& guest);  // it may be served now

    std::vector<Ref<Guest>> line, hidden;
    Ref<Guest> current;
    int defaultGuestQueueCount = 0;

    DESCRIBE(GuestQueue, (Component),
             (queuePositions, places, extraQueuePositions, room, queueReadyAfterFirst, SetToHiddenQueue, SetInQueue, RemoveFromQueue,
              (SceneObject*(SceneObject*) const) GetSeat))
};
