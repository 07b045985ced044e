#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class BaseUpgradeController;
class RequestBubbleView;

// The tank from which an ItemProduction works. Once it is empty it asks for what fills it, and somebody has to bring that.
class ItemProductionResource : public PlayableEntityOverTime {
public:
    Ref<BaseUpgradeController> upgradeController;  // of a service or a generator; may be absent
    ItemSpecifier itemSpecifier;                   // that fills it
    Callbacks<> onStart, onRefilled, onResourceAmountChanged, onResourceEmpty;
    std::vector<Ref<SceneObject>> _fillerObjects;  // by level: as high as it is full
    std::vector<Ref<SceneObject>> portions;        // as many of them are seen as items can still be made
    Ref<SceneObject> emptyNotifyTransform;         // where the bubble hangs
    std::string notifyBubbleIconKey;               // in the location's assistIcons

    int ResourceAmount() const { return _resourceAmount; }
    void SetResourceAmount(int amount);
    void SetMaxResource() { SetResourceAmount(_resourceCapacity); }
    void UsePortion();
    bool IsAskingForRefill() const { return _isRefillEnabled; }
    void ApplyUpgrades();

    void OnMouseTapBehavior(bool fromBubble) override;
    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void Start() override;

private:
    void OnUpdateEntities();
    void OnGameClear();
    void ShowEmptyNotify();
    void HideEmptyNotify();
    void SetRefillEnabled(bool isEnabled);
    void ShowAmount() const;

    int _resourceAmount = 0, _resourceCapacity = 0;
    Ref<SceneObject> _currentFillerObject;
    Ref<RequestBubbleView> _emptyNotify;
    bool _isRefillEnabled = false;
    double _nextHint = 0;  // in game seconds

    DESCRIBE(ItemProductionResource, (PlayableEntityOverTime),
             (upgradeController, itemSpecifier, onStart, onRefilled, onResourceAmountChanged, onResourceEmpty, _fillerObjects, portions,
              emptyNotifyTransform, notifyBubbleIconKey, SetMaxResource))
};
