#pragma once

#include <map>
#include <vector>

#include "engine/core/geometry.h"
#include "gameplay/characters/cloth_point_type.h"
#include "gameplay/characters/personality.h"
#include "gameplay/characters_buffs.h"
#include "gameplay/staff/hands_inventory.h"
#include "shared/hotel_position.h"

class ClothPoint;
class ParticleSystem;
class PlayableEntity;
class Puppet;
struct GameContinue;
struct GameFinishedEvent;
struct GameForceQuitEvent;
struct GameStartEvent;
struct TaskEnqueued;

// One of the staff. Takes the stations that wait for its role into its "Logic" tree, one at a time.
class Employee : public Personality, public IHandsInventory {
public:
    static CharactersBuffs SpeedBuffs;  // how the buffs of skins change walking, per role

    HotelPosition hotelPosition = HotelPosition::Pellarin;
    std::vector<Ref<SceneObject>> itemPositions;  // hands
    std::vector<Ref<ParticleSystem>> dropEffect;  // one per hand
    std::map<ClothPointType, Ref<ClothPoint>> itemUniqSlots;
    Ref<SceneObject> specialEffect;  // has the booster that makes this one fast
    Ref<SceneObject> godSkinEffect;
    Ref<PlayableEntity> CurrentTask;  // the station that it walks to or operates

    bool HaveAnyTask() const;
    void GetNextTask();
    void EmployeeWaitingMode(bool isOn);
    void SetSkin();
    void ApplyBoosters(bool state);

    // Hands
    bool PickUpItem(SceneObject& item) override;
    void PickUpItemSilently(SceneObject& item);
    SceneObject* UseItem(const ItemSpecifier& specifier, bool dontDestroy) override;
    SceneObject* UseItemSilently(const ItemSpecifier& specifier, bool dontDestroy);
    SceneObject* GetCarriedItemByType(const ItemSpecifier& specifier) const override;
    void DropItem(const ItemSpecifier& specifier) override;
    void DropItem(int hand) override;
    void DropAllItems() override;
    bool HaveAnyItem(const ItemSpecifier& specifier) const { return GetCarriedItemByType(specifier) != nullptr; }
    int HowManyItems() const;
    bool CanTakeItem(int hands) const;
    void ForceSwapItemsInHands();
    void PlayDropEffect(int hand) const;
    static void DestroyItems();

    // Clothes
    void PickItemInUniqSlot(ClothPointType slot, SceneObject& item);
    void RemoveItemFromUniqSlot(ClothPointType slot);

    static Employee* Find(HotelPosition role);  // the first of that role in the scene

protected:
    void Wake() override;

private:
    void OnGameStart(const GameStartEvent& event);
    void OnGameContinue(const GameContinue& event);
    void OnGameFinished(const GameFinishedEvent& event);
    void OnForceQuit(const GameForceQuitEvent& event);
    void OnTaskEnqueued(const TaskEnqueued& event);

    void Calm();  // at the end of a level, however it ended
    int FindHand(const ItemSpecifier& specifier) const;
    void SpendDropped(SceneObject* object);
    void LoseSpoiltItem(const ItemSpecifier& specifier);
    void UpdateItems();

    std::vector<Ref<SceneObject>> itemsList;  // in the order of the hands
    Vec2 startPosition;
    Ref<Puppet> puppet;

    DESCRIBE(Employee, (Personality),
             (hotelPosition, itemPositions, dropEffect, specialEffect, godSkinEffect, CurrentTask, HaveAnyTask, GetNextTask, EmployeeWaitingMode, DestroyItems))
};
