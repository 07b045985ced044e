#pragma once

#include "gameplay/characters/behaviorable_entity.h"

class BehaviorTree;
class ItemGenerator;
class ItemProductionResource;
class ObjectPool;

// Brings what fills a tank.
class SupplyTransport : public BehaviorableEntity {
public:
    Ref<ItemGenerator> supplyItemGenerator;

    void ActivateSupplyTap(bool isActive) const;

    DESCRIBE(SupplyTransport, (BehaviorableEntity), (supplyItemGenerator))
};

// Sends for supplies once a tank is empty, and away once it is full. A tree drives them; what they bring can be taken
// only while they stand there.
class SupplyTransportController : public Component {
public:
    Ref<BehaviorTree> SupplyTransportBehavior;
    Ref<ObjectPool> SupplyObjects;
    Ref<ItemProductionResource> productionResourceRef;

    bool IsProductionResourceEmpty() const;
    SceneObject* GetSupplyTransport();
    const ItemGenerator* ReadySupply() const;  // where it can be taken now; none while the vehicle is away or moves

protected:
    void Start() override;
    void Destroyed() override;

private:
    void OnSessionStart();
    void OnGameClear();
    void CallTransport();
    void TransportLeave();
    void OnSupplyReady();
    void OnSupplyLeaving();

    Ref<SupplyTransport> _activeTransportComponent;

    DESCRIBE(SupplyTransportController, (Component),
             (SupplyTransportBehavior, SupplyObjects, productionResourceRef, IsProductionResourceEmpty, GetSupplyTransport))
};
