#pragma once

#include <string>
#include <vector>

#include "engine/trees/tree_task.h"
#include "gameplay/characters/guest_config.h"

class Guest;
class TreeAsset;

// Brings the next guest into the hotel: one that the director has prepared, or a new one.
class NewGuest : public TreeTask {
public:
    Ref<GuestConfigBasic> GuestConfig, CouplesConfig, VipGuestConfig;
    std::string RoomObject;             // tutorials know it by this name; the guest has that room from the start
    std::string SpawnPositionOverride;  // a path point, instead of the entrance
    Ref<TreeAsset> externalBehavior;    // for the guest's "Logic" tree
    bool directedGuest = false;         // takes it from the director
    bool isAlreadyInside = false;       // counts as checked in
    std::vector<std::string> variables;  // of this tree, that the guest's "Logic" tree gets as it enters
    TreeValue<Ref<SceneObject>> result;

    // The kind that really makes the guest: a pool answers with another one each time.
    static GuestConfigBasic* DetermineBase(GuestConfigBasic* kind);
    Guest* Spawn(GuestConfigBasic* kind);

    // Makes the first guest before the level begins, if the task doesn't take it from the director.
    void Prepare();

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;

private:
    void ForwardVariables(Guest& guest);

    Ref<SceneObject> preparedToSpawn;

    DESCRIBE(NewGuest, (TreeTask),
             (GuestConfig, CouplesConfig, VipGuestConfig, RoomObject, SpawnPositionOverride, externalBehavior, directedGuest, isAlreadyInside, variables, result))
};
