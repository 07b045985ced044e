// What level scripts do to rooms.

#include "engine/trees/register.h"
#include "engine/ui/button.h"
#include "framework/levels/level_config.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/instant_cleaning_view.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/tasks/station_call.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "profile/analytics_node.h"

namespace {

// Does something to each room that tutorials know by one of these names.
class RoomTask : public TreeTask {
public:
    std::vector<std::string> guestRoomNames;

protected:
    // All the work is done at the start, in the order of the names. A name without an object, or
    // an object without a GuestRoom, is skipped, and the names after it still get their turn.
    void OnStart() override {
        for (const std::string& name : guestRoomNames) {
            SceneObject* object = TutorialObject(name);
            if (GuestRoom* room = object ? object->GetComponent<GuestRoom>() : nullptr) Change(*room);
        }
    }
    // The step that differs between the tasks. It is called once for each name that leads to a
    // room, so a name listed twice changes its room twice.
    virtual void Change(GuestRoom& room) = 0;

    DESCRIBE(RoomTask, (TreeTask), (guestRoomNames))
};

class LockDoor : public RoomTask {
public:
    // Goes to the room as it is, so one task serves both directions.
    bool IsLocked = true;

protected:
    void Change(GuestRoom& room) override { room.LockDoor(IsLocked); }

    DESCRIBE(LockDoor, (RoomTask), (IsLocked))
};

class MakeRoomDirty : public RoomTask {
public:
    bool isDirty = true;

protected:
    void Change(GuestRoom& room) override { room.MakeDirty(isDirty); }

    DESCRIBE(MakeRoomDirty, (RoomTask), (isDirty))
};

// Offers to clean it at once, whatever the level's own rules say.
class ShowRoomInstantCleaning : public RoomTask {
public:
    bool addInstantCleaningToTutorialCollection = true;  // so that a step can point at the bubble
    std::string addInstantCleaningName = "InstantCleaningBubble";

protected:
    void Change(GuestRoom& room) override {
        // A clean room gets no bubble, and nothing is counted as shown for it.
        if (room.IsClean()) return;
        // InstantCleaningController hands over its OnOfferEnded as the last argument; here that is
        // empty, so a scripted offer neither uses up the controller's limit nor clears its flag.
        const ActionBubbleView& bubble = room.GetComponent<InstantCleaningView>()->Activate(InstantCleaningView::Settings(), Bind<&AnalyticsNode::AddCleanIsUsedStat>(), {});
        TutorialObjectCollectionScene* names = TutorialObjectCollectionScene::Instance();
        // Without a collection the bubble still appears, only no step can find it by name. The
        // name is the same for all rooms of the task, so it suits a task that opens one bubble.
        if (addInstantCleaningToTutorialCollection && names) names->AddTutorialObject(addInstantCleaningName, &bubble.BubbleButton()->Object());
        AnalyticsNode::AddCleanIsShownStat();
    }

    DESCRIBE(ShowRoomInstantCleaning, (RoomTask), (addInstantCleaningToTutorialCollection, addInstantCleaningName))
};

REGISTER(RoomTask);
REGISTER(ShowRoomInstantCleaning);
REGISTER(LockDoor);
REGISTER(MakeRoomDirty);

}  // namespace
