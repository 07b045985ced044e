/*
 * Decides when a level's tutorial may speak, with behaviour-tree tasks that look at the hotel
 * again and again. Teach creates an object that runs the tutorial's tree beside the level. In that
 * tree a Lesson starts its child unless the profile already holds its mark, and a TeachingMoment
 * succeeds, waits or fails by what its subclass answers in Holds, IsDealtWith and CanVeruvoHelp.
 * The free functions supply those answers from stock, hands and tasks. Some checks also store the
 * object they found in TutorialObjectCollectionScene under a name, so they must run before a step
 * uses that name.
 */
#include "ui/tutorial/lessons.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/staff/inspector.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "profile/progress_node.h"
#include "stations/items/expirable_auto_item_generator.h"
#include "stations/items/expirable_item_generator.h"
#include "stations/items/fresh_item_generator.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_production_resource.h"
#include "stations/items/item_storage.h"
#include "stations/items/item_user.h"
#include "stations/requests/station_requests.h"
#include "stations/services/bubble_gum_machine.h"
#include "stations/services/inspector_service.h"
#include "stations/services/vending_machine_service.h"
#include "stations/services/vending_refiller.h"
#include "stations/transport/supply_transport_controller.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(Lesson);
REGISTER(TeachingMoment);

// The profile keeps this string, so a change to the object's name or the lesson's makes a new mark
// and the lesson is taught again. An object "hotel_1" with the lesson "drinks" gives
// "hotel_1_drinks".
std::string Lesson::Mark() const { return Object().Name() + "_" + name; }

void Lesson::OnStart() {
    if (ProgressNode::IsTutorialEventCompleted(Mark())) End(TaskStatus::Success);
    else StartChild(0);
}

// The child's status is ignored on purpose of the branch: a moment that failed because the player
// was faster still completes the mark, and the lesson succeeds.
void Lesson::OnChildEnded(TreeTask&, TaskStatus) {
    ProgressNode::CompleteTutorialEvent(Mark());
    End(TaskStatus::Success);
}

// With a hesitation of 0.7, a situation first seen at 10.0 and gone at 10.4 gives Failure, as the
// player managed alone. If it still holds at 10.7 the result is Success, or Running for as long as
// Veruvo can't help.
TaskStatus TeachingMoment::OnUpdate() {
    constexpr double Glance = 0.1;  // game seconds
    SleepUntil(Clock::Now() + Glance);
    if (TutorialWindow::IsActive()) return TaskStatus::Running;
    // Asked before Holds, so a player who is ahead ends the moment even if the situation has not
    // been seen yet.
    if (IsDealtWith()) return TaskStatus::Failure;
    if (!Holds()) {
        // A situation that was seen and went away counts as learned, unless it had lasted long
        // enough and only Veruvo was not ready. Then the player was not the faster one, and the
        // task waits for the next occasion.
        const bool isLearned = since >= 0 && !isKeptWaiting;
        since = -1;  // the next one will do, if the teacher has had to wait
        return isLearned ? TaskStatus::Failure : TaskStatus::Running;
    }
    if (since < 0) since = Clock::Now();
    const bool lasts = Clock::Now() - since >= hesitation;
    // Worked out anew at each look while the situation holds, so the teacher can start as soon as
    // Veruvo has a free hand or the stock is back.
    isKeptWaiting = lasts && !CanVeruvoHelp();
    return lasts && !isKeptWaiting ? TaskStatus::Success : TaskStatus::Running;
}

namespace {

// Only the first desk of the wanted kind counts: its answer is returned even if nobody is
// available there, and further desks are not asked.
const Guest* FirstAtDesk(bool isLeaving) {
    for (const ReceptionPart* desk : Scenes::FindAllInScene<ReceptionPart>())
        if (desk->IsMoveInReceprion() != isLeaving) return FirstAvailableGuest(*desk->guestsQueue);
    return nullptr;
}

// The couple in the gazebo, if it waits for something.
const Guest* Newlyweds() {
    const std::vector<MarriedCoupleGuest*> couples = Scenes::FindAllInScene<MarriedCoupleGuest>(false);
    return !couples.empty() && couples.front()->CanBeServed() ? couples.front() : nullptr;
}

bool IsChoosingRoom() {
    return std::ranges::any_of(Scenes::FindAllInScene<RoomPicker>(false), [](const RoomPicker* picker) { return picker->IsAvailable(); });
}

constexpr int Plenty = 99;

// The first source that matches decides. A fuel generator with 0 left returns 0 at once, while one
// that has no fuel to count gives Plenty. An expired generator is passed over, so the search goes
// on to the storages. An item that nothing supplies gives 0.
int StockOf(const std::string& item) {
    for (const ItemGenerator* generator : Scenes::FindAllInScene<ItemGenerator>()) {
        const auto* tap = dynamic_cast<const ItemFuelGenerator*>(generator);
        if (generator->result.Name == item) return tap ? tap->FuelCount() : Plenty;
    }
    for (const ExpirableItemGenerator* generator : Scenes::FindAllInScene<ExpirableItemGenerator>())
        if (generator->resultItem.Name == item && !generator->IsExpired()) return Plenty;
    for (const ItemStorage* storage : Scenes::FindAllInScene<ItemStorage>())
        if (storage->itemSpecifier.Name == item) return storage->Count();
    return item == ItemUserCustom::ItemFree ? Plenty : 0;
}

// A null station is fine, since each cast then gives null and the result is false. A
// FreshItemGenerator is judged by its target storage, because the food is taken from there.
bool HandsOut(const PlayableEntity* station, const std::string& item) {
    const auto* generator = dynamic_cast<const ItemGenerator*>(station);
    const auto* roaster = dynamic_cast<const ExpirableItemGenerator*>(station);
    const auto* kitchen = dynamic_cast<const FreshItemGenerator*>(station);
    const auto* storage = kitchen ? kitchen->targetStorage.Get() : dynamic_cast<const ItemStorage*>(station);
    return (generator && generator->result.Name == item) || (roaster && roaster->resultItem.Name == item) || (storage && storage->itemSpecifier.Name == item);
}

// Somebody has told Veruvo to.
bool IsBeingFetched(const std::string& item, int count = 1) {
    const auto handsItOut = [&](const Ref<PlayableEntity>& station) { return HandsOut(station, item); };
    // The current task adds 1 to the matching ones in the queue. With a count of 2, one under way
    // and one waiting are enough, but one under way alone is not.
    return handsItOut(Employee::Find(HotelPosition::Pellarin)->CurrentTask) +
           std::ranges::count_if(EmployeeTasks::GetInstance(HotelPosition::Pellarin)->Waiting(), handsItOut) >= count;
}

// Also when he has taken what he is sent to now.
bool HasHandLeft() {
    const Employee* veruvo = Employee::Find(HotelPosition::Pellarin);
    // A task under way needs a hand of its own, so there must be room for two items then, and for
    // one if he is idle.
    return veruvo->CanTakeItem(veruvo->HaveAnyTask() ? 2 : 1);
}

bool CanFetch(const std::string& item) { return StockOf(item) > 0 && HasHandLeft(); }

// Holds is asked at every look, so a name is given anew each time and follows the object that
// suits now.
void Remember(const std::string& name, SceneObject& object) { TutorialObjectCollectionScene::Instance()->AddTutorialObject(name, &object); }

class GuestAtDesk : public TeachingMoment {
public:
    bool isLeaving = false;

protected:
    // Once a room can be chosen this no longer holds, and RoomsToChoose takes over. The two can't
    // hold at the same time.
    bool Holds() override { return FirstAtDesk(isLeaving) && !IsChoosingRoom(); }

    DESCRIBE(GuestAtDesk, (TeachingMoment), (isLeaving))
};

// So many guests wait to be served at a station, which has this name in the scene's registry.
class GuestAtStation : public TeachingMoment {
public:
    std::string station;
    int guests = 1;
    std::string item;  // Veruvo has to bring it there

protected:
    bool Holds() override {
        const SceneObject* place = TutorialObjectCollectionScene::Instance()->GetTutorialObject(station);
        return std::ranges::count_if(GameSessionSetup::Instance()->GetAllGuests(), [&](const Ref<SceneObject>& object) {
            const Guest* guest = object ? object->GetComponent<Guest>() : nullptr;
            // Guests without a request that is being asked give null here. They are dropped before
            // the comparison, so they don't match a station name that the registry doesn't know.
            const PlayableEntity* wanted = guest && guest->IsAsking() ? guest->request->PlayableEntity() : nullptr;
            return wanted && &wanted->Object() == place;
        }) >= guests;
    }
    bool CanVeruvoHelp() const override { return item.empty() || CanFetch(item); }

    DESCRIBE(GuestAtStation, (TeachingMoment), (station, guests, item))
};

// The newly-weds wish for something from the cart.
class NewlywedsWish : public TeachingMoment {
protected:
    bool Holds() override {
        const Guest* couple = Newlyweds();
        // Other kinds of request from the couple don't count, such as the wish for a room, which
        // RoomsToChoose covers with forNewlyweds.
        return couple && dynamic_cast<const ItemRequest*>(couple->request.get());
    }

    DESCRIBE(NewlywedsWish, (TeachingMoment), ())
};

// The free rooms light up, and the guest at the desk waits for one of them; or else the newly-weds do.
class RoomsToChoose : public TeachingMoment {
public:
    bool forCouple = false;
    bool forNewlyweds = false;
    GuestRoomType colour = GuestRoomType::Colorless;  // that the guest wishes
    std::string room;                                 // steps know by this name one that suits the guest

protected:
    bool Holds() override {
        const Guest* guest = !IsChoosingRoom() ? nullptr : forNewlyweds ? Newlyweds() : FirstAtDesk(false);
        if (!guest || (forCouple && !guest->isCouple)) return false;
        // The colour is compared in FindRoom only, so it has no effect unless a room name is set
        // as well.
        return room.empty() || FindRoom(*guest);
    }

private:
    bool FindRoom(const Guest& guest) const {
        const auto* checkIn = dynamic_cast<const CheckInRequest*>(guest.request.get());
        if (!checkIn || checkIn->requestingRoomType != colour) return false;
        for (GuestRoom* one : Scenes::FindAllInScene<GuestRoom>()) {
            // The room must have the wished type and also be open to this very guest and request.
            // The first one that passes gets the name.
            if (one->type != colour || !one->IsRoomAvailable(&guest, checkIn)) continue;
            Remember(room, one->Object());
            return true;
        }
        return false;
    }

    DESCRIBE(RoomsToChoose, (TeachingMoment), (forCouple, forNewlyweds, colour, room))
};

// As many guests as there are names wish for something. Steps know their rooms by the names.
class GuestsWish : public TeachingMoment {
public:
    std::string item;         // any, if it is empty
    std::vector<std::string> rooms{"wish_room"};
    bool isImpatient = false;  // their bubbles are no longer green

protected:
    bool Holds() override { return FindWishes(); }
    // As many errands for the item must be under way or waiting as there are names. With two rooms
    // and one errand the teacher still speaks.
    bool IsDealtWith() const override { return FindWishes() && IsBeingFetched(item, static_cast<int>(rooms.size())); }
    bool CanVeruvoHelp() const override { return item.empty() || CanFetch(item); }

    // Names go out in the order of the guest list. With two names and one wishing guest, the first
    // name is given but the result is false. With three such guests, the first two get the names
    // and the third is left out.
    bool FindWishes() const {
        std::size_t found = 0;
        for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests()) {
            const Guest* guest = object ? object->GetComponent<Guest>() : nullptr;
            // The check of found comes first and keeps the index below within the list of names.
            if (found == rooms.size() || !guest || !Wishes(*guest)) continue;
            Remember(rooms[found++], guest->GetGuestRoom()->Object());
        }
        return found == rooms.size();
    }

private:
    // FindWishes reads the guest's room right after this, so a guest without one must fail here.
    // Only the front entry of the wish is compared: a guest who wants two things counts for the
    // first.
    bool Wishes(const Guest& guest) const {
        const ItemUserCustom* wish = guest.CanBeServed() && guest.GetGuestRoom() ? guest.itemUserEntity.Get() : nullptr;
        if (!wish || !wish->IsActiveAndEnabled() || wish->itemsTypeMap.empty()) return false;
        if (isImpatient && guest.request->CurrentSpeed() == RequestSpeed::Perfect) return false;
        return item.empty() || wish->itemsTypeMap.front().item.Name == item;
    }

    DESCRIBE(GuestsWish, (TeachingMoment), (item, rooms, isImpatient))
};

// Veruvo stands there with so many of them, and nobody has told him where to take them.
bool IsWaitingWith(const std::string& item, int count) {
    const Employee* veruvo = Employee::Find(HotelPosition::Pellarin);
    const auto isIt = [&](const SceneObject* hand) {
        const Item* held = hand->GetComponentInChildren<Item>();
        return held && held->specifier.Name == item;
    };
    // The number must match exactly: with a count of 1, two such items in his hands give false.
    // Other items he carries make no difference.
    return !veruvo->HaveAnyTask() && std::ranges::count_if(veruvo->itemPositions, isIt) == count;
}

class VeruvoHolds : public TeachingMoment {
public:
    std::string item;
    int count = 1;

protected:
    // As soon as he is given a task this is false, so IsDealtWith is what ends the moment if he
    // was sent off before a look saw him standing.
    bool Holds() override { return IsWaitingWith(item, count); }

    // He is on his way to a station that takes it.
    bool IsDealtWith() const override {
        const PlayableEntity* station = Employee::Find(HotelPosition::Pellarin)->CurrentTask.Get();
        const auto* user = dynamic_cast<const ItemUser*>(station);
        const auto* maker = dynamic_cast<const IngredientItemGenerator*>(station);
        // Two kinds of station take an item: one that uses it and one that needs it as an
        // ingredient. With no task both casts give null.
        return (user && user->itemSpecifier.Name == item) || (maker && maker->ingredientItemSpecifier.Name == item);
    }

    DESCRIBE(VeruvoHolds, (TeachingMoment), (item, count))
};

class VeruvoHoldsWish : public GuestsWish {
protected:
    // FindWishes comes first, so the rooms have their names by the time the item is found in his
    // hand.
    bool Holds() override { return FindWishes() && IsWaitingWith(item, 1); }

    // He is on his way to a guest.
    bool IsDealtWith() const override {
        const PlayableEntity* station = Employee::Find(HotelPosition::Pellarin)->CurrentTask.Get();
        // Without the test for a station, an idle Veruvo would match any guest whose
        // itemUserEntity is empty, as null equals null.
        return station && std::ranges::any_of(GameSessionSetup::Instance()->GetAllGuests(), [&](const Ref<SceneObject>& object) {
            const Guest* guest = object ? object->GetComponent<Guest>() : nullptr;
            return guest && guest->itemUserEntity.Get() == station;
        });
    }
    // He already holds the item, so the base's demand for stock and a free hand must not delay the
    // teacher.
    bool CanVeruvoHelp() const override { return true; }

    DESCRIBE(VeruvoHoldsWish, (GuestsWish), ())
};

// A station has run out of what it works with.
class StationWants : public TeachingMoment {
public:
    std::string item;
    bool isBrought = false;  // Veruvo stands there with it
    std::string supply;      // steps know by this name the vehicle that has come with it

protected:
    // The vehicle is looked for last, and is given its name only when the other conditions are
    // met.
    bool Holds() override { return IsAsking() && (!isBrought || IsWaitingWith(item, 1)) && (supply.empty() || HasSupplyCome()); }
    // With isBrought, a station that no longer asks has been served, so the moment fails at once
    // if none asks when it starts. Otherwise an errand for the item settles it while the station
    // still asks.
    bool IsDealtWith() const override { return isBrought ? !IsAsking() : IsAsking() && IsBeingFetched(item); }
    bool CanVeruvoHelp() const override { return isBrought || CanFetch(item); }

private:
    // Three kinds of station can run short: tanks, kitchens and vending refillers. One of them
    // asking for the item is enough.
    bool IsAsking() const {
        return std::ranges::any_of(Scenes::FindAllInScene<ItemProductionResource>(),
                                   [this](const ItemProductionResource* tank) { return tank->IsAskingForRefill() && tank->itemSpecifier.Name == item; }) ||
               std::ranges::any_of(Scenes::FindAllInScene<FreshItemGenerator>(),
                                   [this](const FreshItemGenerator* kitchen) { return kitchen->WantedItem().Name == item; }) ||
               std::ranges::any_of(Scenes::FindAllInScene<VendingRefiller>(), [this](const VendingRefiller* refiller) {
                   return refiller->RefillAvailable() && refiller->vendingMachineRef->refillerItem.Name == item;
               });
    }
    bool HasSupplyCome() const {
        for (const SupplyTransportController* supplies : Scenes::FindAllInScene<SupplyTransportController>()) {
            const ItemGenerator* generator = supplies->ReadySupply();
            if (!generator || generator->result.Name != item) continue;
            // The name goes to the generator that hands out the item, not to the controller that
            // brought it.
            Remember(supply, generator->Object());
            return true;
        }
        return false;
    }

    DESCRIBE(StationWants, (TeachingMoment), (item, isBrought, supply))
};

// What somebody might wish for lies there, black.
class FoodIsBurnt : public TeachingMoment {
protected:
    bool Holds() override { return std::ranges::any_of(Scenes::FindAllInScene<ExpirableItemGenerator>(), &ExpirableItemGenerator::IsExpired); }
    // Only a hand is needed. CanFetch would not do here, as StockOf passes over a generator whose
    // food has expired.
    bool CanVeruvoHelp() const override { return HasHandLeft(); }

    DESCRIBE(FoodIsBurnt, (TeachingMoment), ())
};

// It is ready, and won't be good for ever.
class BrewIsReady : public TeachingMoment {
protected:
    bool Holds() override {
        return std::ranges::any_of(Scenes::FindAllInScene<ExpirableAutoItemGenerator>(false),
                                   [](const ExpirableAutoItemGenerator* brewer) { return brewer->IsReady() && !brewer->inProcess; });
    }

    DESCRIBE(BrewIsReady, (TeachingMoment), ())
};

// A guest stands at the desk, and every free room wants to be cleaned.
class NoCleanRoom : public TeachingMoment {
public:
    std::string room = "used_room";

protected:
    bool Holds() override {
        const Guest* guest = FirstAtDesk(false);
        if (!guest || guest->GetGuestRoom()) return false;  // or he is on the way to the last clean one
        GuestRoom* used = nullptr;
        // All rooms have to be seen, since one available room anywhere makes the answer false. If
        // the first is occupied and the next two are dirty and empty, the second gets the name. If
        // all are occupied, used stays null and there is nothing to clean.
        for (GuestRoom* one : Scenes::FindAllInScene<GuestRoom>()) {
            if (one->IsRoomAvailable(guest, nullptr)) return false;
            if (!used && !one->CurrentGuest() && !one->IsClean()) used = one;
        }
        if (used) Remember(room, used->Object());
        return used;
    }
    bool CanVeruvoHelp() const override { return CanFetch("CleaningKit"); }

    DESCRIBE(NoCleanRoom, (TeachingMoment), (room))
};

// It would change something now.
class BoosterHelps : public TeachingMoment {
public:
    BoosterType booster = BoosterType::None;

protected:
    bool Holds() override {
        const GameplayBooster* found = GameplayBooster::Find(booster);
        return found && found->IsBoosterCanBeUsed();
    }

    DESCRIBE(BoosterHelps, (TeachingMoment), (booster))
};

// Teaches while the level runs, and is gone with it.
class LevelTeacher : public Component {
protected:
    void Wake() override { EventsController::Subscribe<Game_Clear, &LevelTeacher::OnGameClear>(this); }

private:
    // The tree sits on the same object, so its lessons end here too, even in the middle of a wait.
    void OnGameClear() { Object().Destroy(); }

    DESCRIBE(LevelTeacher, (Component), ())
};

class InspectorComes : public TeachingMoment {
protected:
    bool Holds() override {
        const Inspector* inspector = Scenes::FindFirstInScene<Inspector>();
        return inspector && inspector->IsSeen();
    }

    DESCRIBE(InspectorComes, (TeachingMoment), ())
};

// At his place, and nobody is on the way to him.
class InspectorWaits : public TeachingMoment {
protected:
    bool Holds() override {
        const InspectorService* place = Scenes::FindFirstInScene<InspectorService>();
        // No bubble means he isn't asking yet, and inProcess means somebody is seeing to him.
        return place && place->Bubble() && !place->inProcess;
    }

    DESCRIBE(InspectorWaits, (TeachingMoment), ())
};

// Before a guest's room. Steps know it as "ghost".
class GhostWaits : public TeachingMoment {
public:
    bool hasLantern = false;  // Veruvo stands there with one

protected:
    bool Holds() override {
        const PlayableEntity* ghost = FindGhost();
        if (!ghost) return false;
        // The name is given before the lantern is checked, so it is known even while Veruvo's
        // hands are empty.
        Remember("ghost", ghost->Object());
        return !hasLantern || IsWaitingWith("Lantern", 1);
    }
    // With hasLantern, no ghost means that it has been dealt with, also if none was there when the
    // moment began. Without it, an errand for the lantern is enough.
    bool IsDealtWith() const override { return hasLantern ? !FindGhost() : FindGhost() && IsBeingFetched("Lantern"); }
    bool CanVeruvoHelp() const override { return hasLantern || CanFetch("Lantern"); }

private:
    static const PlayableEntity* FindGhost() {
        for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests()) {
            const Guest* guest = object ? object->GetComponent<Guest>() : nullptr;
            if (guest && guest->CanBeServed() && dynamic_cast<const GhostRequest*>(guest->request.get())) return guest->request->PlayableEntity();
        }
        return nullptr;
    }

    DESCRIBE(GhostWaits, (TeachingMoment), (hasLantern))
};

// Steps know it as "torch".
class TorchIsOut : public TeachingMoment {
protected:
    bool Holds() override {
        for (AvailabilityTrigger* torch : Scenes::FindAllInScene<AvailabilityTrigger>()) {
            // Only a torch that is out, that nobody is seeing to and that isn't instant gets the
            // name. The first such torch wins.
            if (torch->GetTriggerState() || torch->inProcess || torch->isInstant) continue;  // the fireplace is none
            Remember("torch", torch->Object());
            return true;
        }
        return false;
    }

    DESCRIBE(TorchIsOut, (TeachingMoment), ())
};

class GuestAtGumMachine : public TeachingMoment {
protected:
    bool Holds() override {
        const BubbleGumMachine* machine = Scenes::FindFirstInScene<BubbleGumMachine>();
        // A level without the machine gives false, so the moment goes on waiting.
        return machine && FirstAvailableGuest(*machine->guestsQueue);
    }

    DESCRIBE(GuestAtGumMachine, (TeachingMoment), ())
};

// Begins a level's lessons, which run beside the level. Their tree is in data/trees/tutorials.
class Teach : public TreeTask {
public:
    std::string tutorial;

protected:
    void OnStart() override {
        // The object is named after the tutorial, and Lesson::Mark builds the saved marks from
        // such a name.
        SceneObject& teacher = SceneObject::Create(tutorial);
        teacher.AddComponent<LevelTeacher>();
        auto& lessons = teacher.AddComponent<BehaviorTree>();
        lessons.treeName = tutorial;
        // The tree has to be set before Run, which starts it.
        lessons.SetExternal(Assets::Load<TreeAsset>("trees/tutorials/" + tutorial));
        lessons.Run();
    }

    DESCRIBE(Teach, (TreeTask), (tutorial))
};

REGISTER(GuestAtDesk);
REGISTER(GuestAtStation);
REGISTER(NewlywedsWish);
REGISTER(RoomsToChoose);
REGISTER(GuestsWish);
REGISTER(VeruvoHolds);
REGISTER(VeruvoHoldsWish);
REGISTER(StationWants);
REGISTER(FoodIsBurnt);
REGISTER(BrewIsReady);
REGISTER(NoCleanRoom);
REGISTER(BoosterHelps);
REGISTER(InspectorComes);
REGISTER(InspectorWaits);
REGISTER(GhostWaits);
REGISTER(TorchIsOut);
REGISTER(GuestAtGumMachine);
REGISTER(LevelTeacher);
REGISTER(Teach);

}  // namespace
