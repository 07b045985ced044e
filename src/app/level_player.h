#pragma once

#include <map>
#include <optional>
#include <vector>

#include "app/play_rules.h"
#include "engine/core/ref.h"
#include "shared/booster_type.h"

class BoosterGameplayButton;
class Employee;
class ExpirableAutoItemGenerator;
class ExpirableItemGenerator;
class FreshItemGenerator;
class GameplayBooster;
class GazeboHoneymoon;
class Guest;
class GuestRoom;
class InspectorService;
class InventoryButton;
class ItemGenerator;
class ItemProductionResource;
class ItemStorage;
class ReceptionPart;
class RegularGuest;
class SceneObject;
class ScriptPlayer;
class SupplyTransportController;
class UpgradableItemUser;
class VendingMachineService;

// The running hotel as a player sees it, with what he would touch for each chance.
class LevelView {
public:
    explicit LevelView(bool withBoosters = false);  // gets to know the hotel

    const LevelSight& Look();
    // What shows the chance: a guest's bubble, and behind it the station.
    struct Target {
        Ref<SceneObject> bubble, place;
    };
    const Target& TargetOf(int chance) const { return targets[static_cast<std::size_t>(chance)]; }


private:
    void Add(Chance::Kind kind, const std::string& item, SceneObject& place, const Guest* guest = nullptr, int stock = 0);
    void AddErrand(const std::string& item, SceneObject& place, float patience);  // nobody asks for it yet, but soon will
    // Of the first guest who wishes for the item and gets none of those that are ready; none if there is no such guest.
    std::optional<float> PatienceFor(const std::string& item, std::ptrdiff_t ready) const;
    void LookAtReception();
    bool IsWorthWaiting(const Guest& guest) const;
    void LookAtRooms();
    void LookAtStations();
    void LookAtGuests();
    void LookAtInspector();
    void LookAtVendingMachines();
    void LookAtCounters();
    void LookAtRoasters();
    void LookAtKitchens();
    void LookAtBrewers();
    void LookAtCauldrons();
    void LookAt(const Guest& guest);
    void LookAtNewlyweds(const Guest& couple);
    void LookAtPellarin();
    void LookAtBoosters();

    std::vector<Ref<ReceptionPart>> desks;
    std::vector<Ref<GuestRoom>> rooms;
    std::vector<Ref<ItemStorage>> storages;
    std::vector<Ref<ItemGenerator>> generators;
    std::vector<Ref<ItemProductionResource>> tanks;
    std::vector<Ref<SupplyTransportController>> supplies;
    std::vector<Ref<InspectorService>> inspections;
    std::vector<Ref<FreshItemGenerator>> kitchens;
    std::vector<Ref<ExpirableAutoItemGenerator>> brewers;
    std::vector<Ref<ExpirableItemGenerator>> roasters;
    std::vector<Ref<UpgradableItemUser>> sinks;
    std::vector<Ref<VendingMachineService>> vendingMachines;
    std::vector<Ref<RegularGuest>> customers;
    std::vector<Ref<InventoryButton>> hands;
    std::vector<Ref<BoosterGameplayButton>> boosters;
    std::map<BoosterType, Ref<GameplayBooster>> helpers;
    Ref<GazeboHoneymoon> gazebo;
    Ref<Employee> pellarin;

    LevelSight sight;
    std::vector<Target> targets;  // one for each chance
};

// Plays the running level through taps alone, with the speed and the mistakes of a player.
class LevelPlayer {
public:
    LevelPlayer(ScriptPlayer& script, const PlayerSkill& skill, bool usesBoosters = false) : script(script), skill(skill), view(usesBoosters) {}

    void Play();                // to the level's end
    void Play(double seconds);  // or until then

private:
    void Step();
    void Resume();

    ScriptPlayer& script;
    const PlayerSkill& skill;
    LevelView view;
};
