/*
 * Plays a running level the way a person would: look, choose, think, tap. LevelView collects the
 * stations of the scene when it is made, and each Look turns their condition into a list of
 * chances and, entry for entry, a list of targets. ChooseTap picks an index from the first, and
 * LevelPlayer taps the target with the same index. The steps of Look build on each other:
 * kitchens, brewers and cauldrons search the wishes noted before them, and tasks are matched with
 * targets already found.
 */
#include "app/level_player.h"

#include <algorithm>

#include "app/finger.h"
#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/base/application.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/gazebo_honeymoon.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/operation/custom_playable_entity_over_time.h"
#include "gameplay/operation/playable_entity_selector.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/staff/inventory_button.h"
#include "meta/boosters/gameplay_boosters_layout.h"
#include "profile/boosters_node.h"
#include "stations/items/expirable_auto_item_generator.h"
#include "stations/items/expirable_item_generator.h"
#include "stations/items/fresh_item_generator.h"
#include "stations/items/ingredient_auto_item_generator.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_production_resource.h"
#include "stations/items/item_storage.h"
#include "stations/items/item_user.h"
#include "stations/items/queueable_item_storage.h"
#include "stations/services/bubble_gum_machine.h"
#include "stations/services/inspector_service.h"
#include "stations/services/vending_machine_service.h"
#include "stations/services/vending_refiller.h"
#include "stations/transport/supply_transport_controller.h"

namespace {

constexpr int Endless = 99;  // cleaning kits, and the patience of some guests
constexpr double Longest = 1800;  // seconds that anybody plays one level

template <class T>
std::vector<Ref<T>> FindAll() {
    const std::vector<T*> found = Scenes::FindAllInScene<T>();
    return {found.begin(), found.end()};
}

// Until the ring around the bubble has drained: then the guest pays less, or leaves.
float PatienceOf(const Request& request) {
    // If the current speed allows 30 seconds and 12 have passed, 18 are left. An unlimited request
    // gets 99, which ranks it behind guests with less time.
    return request.requestSetup.unlimited ? Endless : request.GetTimeWithAllBonusesAplied(request.CurrentSpeed()) - request.performingTime;
}

// A guest who isn't checking in, or who asks for no colour, has no colour of its own, so the
// answer is false for every room. A VIP room stands in for any colour, but not while the guest is
// still at its Perfect speed.
bool HasItsColour(const GuestRoom& room, const Guest& guest) {
    const auto* checkIn = dynamic_cast<const CheckInRequest*>(guest.request.get());
    if (!checkIn || checkIn->requestingRoomType == GuestRoomType::Colorless) return false;
    return room.type == checkIn->requestingRoomType || (room.type == GuestRoomType::VIP && guest.request->CurrentSpeed() != RequestSpeed::Perfect);
}

// How well a room suits a guest. Rooms for two are kept for couples.
int HowWell(const GuestRoom& room, const Guest& guest) {
    // Colour weighs 2 and size 1, so colour always wins. For a single guest its own colour in a
    // room for two makes 2, another colour in a room for one makes 1, and both together 3.
    return 2 * HasItsColour(room, guest) + (guest.isCouple == (room.roomCapacity == GuestRoomCapacity::Couple));
}

// Where one taps to get what lies in that heap: some stations hand it out themselves.
SceneObject& CounterOf(const ItemStorage& storage) {
    // A heap without a box collider is tapped through its parent, so it must have one.
    return storage.GetComponent<BoxCollider2D>() ? storage.Object() : *storage.Object().Parent();
}

}  // namespace

// The searches run once, so a view has to be made when the stations of the level are in place; a
// station that is created later isn't looked at.
LevelView::LevelView(bool withBoosters)
    : desks(FindAll<ReceptionPart>()), rooms(FindAll<GuestRoom>()), storages(FindAll<ItemStorage>()), generators(FindAll<ItemGenerator>()),
      tanks(FindAll<ItemProductionResource>()), supplies(FindAll<SupplyTransportController>()), inspections(FindAll<InspectorService>()),
      kitchens(FindAll<FreshItemGenerator>()), brewers(FindAll<ExpirableAutoItemGenerator>()), roasters(FindAll<ExpirableItemGenerator>()),
      sinks(FindAll<UpgradableItemUser>()), vendingMachines(FindAll<VendingMachineService>()), customers(FindAll<RegularGuest>()),
      hands(FindAll<InventoryButton>()), gazebo(Scenes::FindFirstInScene<GazeboHoneymoon>()), pellarin(Employee::Find(HotelPosition::Pellarin)) {
    // Otherwise the list stays empty and LookAtBoosters offers nothing.
    if (withBoosters) boosters = FindAll<BoosterGameplayButton>();
}

const LevelSight& LevelView::Look() {
    // Chances and targets are parallel: entry 3 of one belongs to entry 3 of the other. They are
    // cleared together, and whatever is added to one must be added to the other.
    sight = {};
    targets.clear();
    // The hands come first, because the cauldrons and the tasks are compared with what is in them.
    for (const Ref<SceneObject>& hand : pellarin->itemPositions)
        if (const Item* item = hand->GetComponentInChildren<Item>()) sight.hands.push_back(item->specifier.Name);
    LookAtReception();
    LookAtRooms();
    LookAtStations();
    LookAtGuests();
    LookAtVendingMachines();
    LookAtCounters();
    LookAtRoasters();
    LookAtKitchens();
    LookAtBrewers();
    LookAtCauldrons();
    LookAtInspector();
    // Tasks are indices into the targets, so all stations have to be listed by now.
    LookAtPellarin();
    LookAtBoosters();
    return sight;
}

// A guest passed here must have a request. Without a guest the patience is 0, which AddErrand
// replaces for wishes that come from a station.
void LevelView::Add(Chance::Kind kind, const std::string& item, SceneObject& place, const Guest* guest, int stock) {
    sight.chances.push_back({kind, item, guest ? PatienceOf(*guest->request) : 0, stock});
    // The bubble is kept beside the place, since Step tries to tap it first.
    targets.push_back({guest && guest->attachedBubble ? &guest->attachedBubble->Object() : nullptr, &place});
}

// Something that has to be done for a station is written as a wish, so it competes with the wishes
// of guests. The patience goes into the entry that Add has just pushed.
void LevelView::AddErrand(const std::string& item, SceneObject& place, float patience) {
    Add(Chance::Kind::Wish, item, place);
    sight.chances.back().patience = patience;
}

// As many wishes for the item are passed over as are ready, in the order in which they were noted.
// With 1 ready and wishes of 20 and 35 seconds the answer is 35; with 2 ready there is none, and
// nothing more has to be made.
std::optional<float> LevelView::PatienceFor(const std::string& item, std::ptrdiff_t ready) const {
    for (const Chance& chance : sight.chances)
        if (chance.kind == Chance::Kind::Wish && chance.item == item && ready-- <= 0) return chance.patience;
    return std::nullopt;
}

void LevelView::LookAtReception() {
    // While a room picker is shown, a guest is still waiting for its room, and no further check-in
    // is offered.
    const bool isAsking = std::any_of(rooms.begin(), rooms.end(), [](const Ref<GuestRoom>& room) { return room->roomPicker->Object().IsActive(); });
    for (const Ref<ReceptionPart>& desk : desks) {
        const Guest* guest = desk->guestsQueue->GetFirstInQueue(&Guest::CanBeServed);
        if (!guest) continue;
        if (!desk->IsMoveInReceprion()) {
            Add(Chance::Kind::CheckOut, "", desk->Object(), guest);
            continue;
        }
        // This reorders the member list itself, because LookAtRooms adds the pickers in its order,
        // best room first. It happens even while a picker is shown, since that is when the order
        // is needed. Equal rooms keep their places.
        std::stable_sort(rooms.begin(), rooms.end(), [=](const auto& a, const auto& b) { return HowWell(*a, *guest) > HowWell(*b, *guest); });
        if (isAsking) continue;
        Add(Chance::Kind::CheckIn, "", desk->Object(), guest);
        // For a guest who is worth waiting for, a free room of another colour doesn't count.
        sight.hasFreeRoom = std::any_of(rooms.begin(), rooms.end(), [this, guest](const Ref<GuestRoom>& room) {
            return room->IsRoomAvailable(guest, nullptr) && (!IsWorthWaiting(*guest) || HasItsColour(*room, *guest));
        });
    }
}

// Where colours are counted, a guest waits for its own as long as it stays friendly.
bool LevelView::IsWorthWaiting(const Guest& guest) const {
    // The last condition asks whether some room of its colour could hold the guest at all;
    // otherwise it would be kept waiting for a room that the hotel doesn't have.
    return GoalsConfigManager::LevelMainGoal->Type() == LevelGoalType::CheckInColor && guest.request->CurrentSpeed() != RequestSpeed::Bad &&
           std::any_of(rooms.begin(), rooms.end(), [&](const auto& room) { return HasItsColour(*room, guest) && room->IsRoomCanHoldGuest(&guest); });
}

void LevelView::LookAtRooms() {
    for (const Ref<GuestRoom>& room : rooms) {
        if (room->roomPicker->Object().IsActive() && room->roomPicker->IsAvailable()) Add(Chance::Kind::PickRoom, "", room->roomPicker->Object());
        // Dirt takes a cleaning kit, while the torches below need nothing in the hand and so have
        // no item. Rooms that a pet is cleaning are left to it.
        if (!room->IsClean() && !room->IsCleanedByPet()) Add(Chance::Kind::Dirt, "CleaningKit", room->dirtyRoomUser->Object());
        for (const Ref<AvailabilityTrigger>& torch : room->roomAvailabilityTriggers)
            if (!torch->GetTriggerState()) Add(Chance::Kind::Dirt, "", torch->Object());
    }
}

void LevelView::LookAtStations() {
    constexpr float Urgency = 12;  // seconds: somebody will soon ask for what can't be made now
    for (const Ref<ItemProductionResource>& tank : tanks) {
        if (!tank->IsAskingForRefill()) continue;
        // The tank wishes for the item that it holds, as a guest would.
        AddErrand(tank->itemSpecifier.Name, tank->Object(), Urgency);
    }
    // Storages with a queue are left to LookAtCounters. An empty heap is listed too, with a stock
    // of 0.
    for (const Ref<ItemStorage>& storage : storages)
        if (!dynamic_cast<const QueueableItemStorage*>(storage.Get()))
            Add(Chance::Kind::Stock, storage->itemSpecifier.Name, CounterOf(*storage), nullptr, storage->Count());
    for (const Ref<ItemGenerator>& generator : generators) {
        // Generators that need an ingredient are left out here; LookAtCounters and LookAtCauldrons
        // deal with them.
        if (!generator->Object().IsActive() || generator->IsBlocked() || dynamic_cast<const IngredientItemGenerator*>(generator.Get())) continue;
        const auto* tap = dynamic_cast<const ItemFuelGenerator*>(generator.Get());
        // A generator with fuel has as much to give as its fuel count says, any other has 99.
        Add(Chance::Kind::Stock, generator->result.Name, generator->Object(), nullptr, tap ? tap->FuelCount() : Endless);
    }
    for (const Ref<UpgradableItemUser>& sink : sinks) {  // there he gets rid of what guests gave him
        const SceneObject* thing = pellarin->GetCarriedItemByType(sink->itemSpecifier);
        // Only a thing that he can't simply drop makes the way to the sink necessary.
        if (!thing || thing->GetComponent<Item>()->canBeDroppedFromInventory) continue;
        AddErrand(sink->itemSpecifier.Name, sink->Object(), Urgency);
    }
    for (const Ref<SupplyTransportController>& supply : supplies)
        if (const ItemGenerator* generator = supply->ReadySupply()) Add(Chance::Kind::Stock, generator->result.Name, generator->Object(), nullptr, Endless);
}

void LevelView::LookAtGuests() {
    for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests()) {
        // An entry may be empty or may lack a Guest, and is then skipped.
        const Guest* guest = object ? object->GetComponent<Guest>() : nullptr;
        if (guest) LookAt(*guest);
    }
    for (const Ref<RegularGuest>& customer : customers)
        if (customer->Object().IsActive()) LookAt(*customer);
}

// One guest can add several chances: one for the thing that it wishes for and others for the
// station that its request belongs to.
void LevelView::LookAt(const Guest& guest) {
    if (!guest.CanBeServed()) return;
    if (dynamic_cast<const MarriedCoupleGuest*>(&guest)) return LookAtNewlyweds(guest);
    // In dispense mode he is handed something, so the wish is listed only if he can take one more
    // item.
    if (const ItemUserCustom* wish = guest.itemUserEntity; wish && wish->Object().IsActive() && (!wish->dispenseMode || pellarin->CanTakeItem(1))) {
        // The first entry of the map stands for the whole wish, so the map must not be empty. An
        // empty item means that nothing has to be brought.
        const std::string& item = wish->itemsTypeMap.front().item.Name;
        Add(Chance::Kind::Wish, item == ItemUserCustom::ItemFree ? "" : item, wish->Object(), &guest);
    }
    const PlayableEntity* station = guest.request->PlayableEntity();
    if (dynamic_cast<const VendingMachineService*>(station)) return;  // see LookAtVendingMachines
    const bool isSeen = std::ranges::any_of(targets, [=](const Target& target) { return station && target.place == &station->Object(); });  // it serves several at once
    // The station may be null. Each cast then gives null as well, so the lines below don't have to
    // test for it again.
    const bool isServedThere = dynamic_cast<const GuestService*>(station) || dynamic_cast<const PlayableEntitySelector*>(station);
    if (isServedThere && !isSeen) Add(Chance::Kind::Wish, "", station->Object(), &guest);
    if (const auto* ghost = dynamic_cast<const ItemUser*>(station)) Add(Chance::Kind::Wish, ghost->itemSpecifier.Name, ghost->Object(), &guest);
    if (dynamic_cast<const BubbleGumMachine*>(station)) Add(Chance::Kind::Machine, "", station->Object(), &guest);
}

// The hostess sells what there is. For whoever comes for something else, it has to be filled.
void LevelView::LookAtVendingMachines() {
    for (const Ref<VendingMachineService>& machine : vendingMachines) {
        const Guest* first = machine->queue->GetFirstInQueue(&Guest::CanBeServed);
        // While the first in line can be served, the others are not looked at, even if the machine
        // is busy and nothing is added.
        if (first && machine->CanServe(*first)) {
            if (!machine->inProcess) Add(Chance::Kind::Machine, "", machine->Object(), first);
            continue;
        }
        for (int i = 0; i < machine->queue->GetQueueOccupiedAmount(); i++) {
            const Guest* guest = machine->queue->GetGuestFromHidden(i);
            // This relies on the order of RequestState: whatever comes after Available no longer
            // counts as waiting.
            const bool isWaiting = guest->request && guest->request->PlayableEntity() == machine && guest->request->CurrentState() <= RequestState::Available;
            if (!isWaiting || machine->CanServe(*guest) || !machine->vendingRefillerRef->RefillAvailable()) continue;
            // Half of the patience is left for the rest of the service: with 20 seconds the refill
            // gets 10. One refill is enough for a look, hence the break.
            AddErrand(machine->refillerItem.Name, machine->vendingRefillerRef->Object(), PatienceOf(*guest->request) / 2);
            break;
        }
    }
}

// The first in line gets what is ready. For the others more has to be made.
void LevelView::LookAtCounters() {
    for (const Ref<ItemGenerator>& generator : generators) {
        auto* machine = dynamic_cast<IngredientAutoItemGenerator*>(generator.Get());
        if (!machine || !machine->Object().IsActive()) continue;
        QueueableItemStorage& counter = *machine->queueableTargetItemStorage;
        const Guest* first = counter.guestsQueue->GetFirstInQueue(&Guest::CanBeServed);
        const bool hasFreeHand = pellarin->HowManyItems() < LevelSight::HandCount;  // he takes it from the counter himself
        // Three things have to come together: a guest at the front, something on the counter, and
        // a free hand to take it with. A counter that is already serving is not tapped again.
        if (first && counter.Count() > 0 && hasFreeHand && !counter.inProcess) Add(Chance::Kind::Wish, "", counter.Object(), first);
        // With 2 on the counter and 3 in line one more is made; with 3 there it is enough. A
        // machine at work is left alone.
        if (machine->IsWorking() || counter.Count() >= counter.guestsQueue->GetQueueOccupiedAmount() || counter.IsFull()) continue;
        // If nobody in line can be served yet, the errand gets 99 seconds and can wait.
        AddErrand(machine->ingredientItemSpecifier.Name, machine->Object(), first ? PatienceOf(*first->request) / 2 : Endless);
    }
}

// What is there can be taken. What has burnt is cleared away at the first visit, and at once on a spit, which somebody should have turned.
void LevelView::LookAtRoasters() {
    constexpr float Late = 8;  // seconds
    for (const Ref<ExpirableItemGenerator>& roaster : roasters) {
        if (roaster->IsBlocked() || !roaster->Object().IsActive()) continue;
        // A burnt spit isn't offered as stock, because the visit only clears it.
        if (roaster->IsExpired() && roaster->_dependentEntity) {
            AddErrand("", roaster->Object(), Late);
            continue;
        }
        Add(Chance::Kind::Stock, roaster->resultItem.Name, roaster->Object(), nullptr, Endless);
        // With 10 seconds left nothing is done yet; with 6 left an errand of 6 seconds goes to the
        // dependent entity, not to the roaster.
        if (!roaster->_dependentEntity || roaster->SecondsLeft() > Late) continue;
        AddErrand("", roaster->_dependentEntity->Object(), roaster->SecondsLeft());
    }
}

// Whatever they wish for, one taps the gazebo. Without a room that suits them there is no use in it.
void LevelView::LookAtNewlyweds(const Guest& couple) {
    const auto* checkIn = dynamic_cast<const CheckInRequest*>(couple.request.get());
    // Only a check-in depends on the rooms; any other request of a couple can be met at once.
    const bool canBeHelped = !checkIn || std::ranges::any_of(rooms, [&](const Ref<GuestRoom>& room) { return room->IsRoomAvailable(&couple, checkIn); });
    if (canBeHelped) Add(Chance::Kind::Wish, "", gazebo->Object(), &couple);
}

// What spoils is made only for those who wish for it.
void LevelView::LookAtKitchens() {
    for (const Ref<FreshItemGenerator>& kitchen : kitchens) {
        const std::string wanted = kitchen->WantedItem().Name;
        if (wanted.empty()) continue;
        // What is still to come counts as ready: with one item on its way only the second wish
        // makes him bring more. Half of that guest's patience goes to the errand, the rest is for
        // serving.
        if (const auto patience = PatienceFor(kitchen->targetStorage->itemSpecifier.Name, kitchen->ItemsToCome()))
            AddErrand(wanted, kitchen->Object(), *patience / 2);
    }
}

// What was brewed is poured over before it spoils, and sooner if somebody waits for it.
void LevelView::LookAtBrewers() {
    constexpr float Leisure = 12;  // seconds
    for (const Ref<ExpirableAutoItemGenerator>& brewer : brewers) {
        if (!brewer->NeedsSomebody() || brewer->inProcess) continue;
        float patience = Leisure;
        const std::string& drink = brewer->_dependentGenerator->result.Name;
        // The most pressing wish for the drink decides: one of 16 seconds gives 8, while one of 40
        // would give 20 and leaves the 12 as they are. The errand is added after the loop, since
        // adding within it could move the chances being read.
        for (const Chance& chance : sight.chances)
            if (chance.kind == Chance::Kind::Wish && chance.item == drink) patience = std::min(patience, chance.patience / 2);
        AddErrand("", brewer->Object(), patience);
    }
}

// What is made of something else is made once somebody wishes for it.
void LevelView::LookAtCauldrons() {
    for (const Ref<ItemGenerator>& generator : generators) {
        const auto* cauldron = dynamic_cast<const IngredientItemGenerator*>(generator.Get());
        // Machines that work by themselves are also ingredient generators and have been dealt with
        // in LookAtCounters.
        if (!cauldron || dynamic_cast<const IngredientAutoItemGenerator*>(cauldron) || !cauldron->Object().IsActive() || cauldron->IsBlocked()) continue;
        // What he already carries counts as ready. The errand is itself a wish, so a cauldron
        // further down the list that makes the ingredient finds it in the same look: a wish of 20
        // seconds gives an errand of 10, and that one of 5.
        const auto patience = PatienceFor(cauldron->result.Name, std::ranges::count(sight.hands, cauldron->result.Name));
        if (!patience) continue;
        AddErrand(cauldron->ingredientItemSpecifier.Name, generator->Object(), *patience / 2);
        sight.chances.back().made = cauldron->result.Name;
    }
}

void LevelView::LookAtInspector() {
    for (const Ref<InspectorService>& inspection : inspections) {
        ActionBubbleView* bubble = inspection->Bubble();
        if (!bubble) continue;
        // Add takes a bubble only from a guest, so both lists are filled by hand here, one entry
        // each. The patience is what the colour of the bubble still lasts.
        sight.chances.push_back({Chance::Kind::Wish, "", bubble->SecondsOfColour()});
        targets.push_back({&bubble->Object(), &inspection->Object()});
    }
}

void LevelView::LookAtPellarin() {
    for (std::size_t i = 0; i < pellarin->itemPositions.size(); i++) {
        const Item* item = pellarin->itemPositions[i]->GetComponentInChildren<Item>();
        // Button i belongs to hand i, and there may be fewer buttons than hands. Where the level
        // has a goal about dropped items, dropping is not offered.
        if (item && i < hands.size() && hands[i]->Object().IsActive() && !GameSessionMediator::GetSessionLevelSetting()->ItemDropGoal)
            Add(Chance::Kind::Drop, item->specifier.Name, hands[i]->Object());
    }
    // A kitchen both gives and takes: what he holds says why he goes there.
    const auto addTask = [this](const PlayableEntity* station) {
        std::optional<int> task;
        // The first target at the station is taken, and a later one replaces it only if he holds
        // its item. If the station is target 2 as stock and target 5 as a wish for what he
        // carries, the task is 5. A station without a target gives no task.
        for (std::size_t i = 0; station && i < targets.size(); i++)
            if (targets[i].place == &station->Object() && (!task || std::ranges::find(sight.hands, sight.chances[i].item) != sight.hands.end()))
                task = static_cast<int>(i);
        if (task) sight.tasks.push_back(*task);
    };
    // The current task goes first and the waiting ones follow in their order. There may be no
    // current task, which the loop above allows for.
    addTask(pellarin->CurrentTask);
    for (const Ref<PlayableEntity>& station : EmployeeTasks::GetInstance(HotelPosition::Pellarin)->Waiting()) addTask(station);
}

void LevelView::LookAtBoosters() {
    for (const Ref<BoosterGameplayButton>& button : boosters) {
        // A hidden button counts as if he owned none.
        const int owned = button->Object().IsActive() ? BoostersNode::GetBoosterCount(button->boosterType) : 0;
        if (owned == 0) continue;
        Ref<GameplayBooster>& helper = helpers[button->boosterType];
        // The search is made once for each type and the result is kept in helpers; it is repeated
        // only if the reference is empty.
        if (!helper) helper = GameplayBooster::Find(button->boosterType);
        if (helper->IsBoosterCanBeUsed()) Add(Chance::Kind::Booster, EnumName(button->boosterType), button->Object());
    }
}

// Playing

void LevelPlayer::Play() {
    Play(Longest);
    // If the level still runs after the longest time, it is stuck and the script has to fail.
    // Quitting the application ends the play without an error.
    if (LevelRun::IsPlaying() && !Application::IsQuitting()) throw ScriptError("the level doesn't end");
}

// A window that only its own buttons close may lie over the level, and the game's time stands still.
void LevelPlayer::Play(double seconds) {
    // The wanted seconds are game time, which may stand still. The limit in real time ends the
    // loop even then.
    const double end = Clock::Now() + seconds, latest = Clock::Real() + Longest;
    while (LevelRun::IsPlaying() && Clock::Now() < end && Clock::Real() < latest && !Application::IsQuitting()) Step();
}

// The level paused itself while the game lay in the background, or somebody tapped a booster that he hasn't got.
void LevelPlayer::Resume() {
    constexpr double Appearance = 0.6;  // seconds
    Input::PressBack();
    script.Wait(Appearance);
}

// One step does one thing and returns, so that the next starts from a fresh look. Windows over the
// level come first, then the tutorial, and only then the free choice.
void LevelPlayer::Step() {
    constexpr double Glance = 0.1;  // seconds between two looks while there is nothing to do
    if (UIManager::IsWindowsOpened(WindowsEnum::PauseWindow) || UIManager::IsWindowsOpened(WindowsEnum::GameplayBoosterWindow)) return Resume();
    if (TutorialPupil::Follow(script)) return;
    const std::optional<int> chance = ChooseTap(view.Look(), skill, Random::Share());
    if (!chance) return script.Wait(Glance);
    const LevelView::Target target = view.TargetOf(*chance);  // it may be gone when he taps
    // The place is searched for after this wait, because things move or vanish while he thinks.
    // The choice itself isn't made again.
    script.Wait(skill.thinking);
    // At most one tap is made: on the bubble if it can be reached, otherwise on the station. If
    // neither can, the step still takes its time below, so the game moves on before the next look.
    for (const Ref<SceneObject>& thing : {target.bubble, target.place}) {
        const std::optional<Vec2> place = thing ? Finger::FindPlace(*thing) : std::nullopt;
        if (!place) continue;
        script.Touch(*place);
        break;
    }
    script.Wait(skill.tapping);
}
