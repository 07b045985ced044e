#pragma once

#include "stations/items/clip_production.h"
#include "stations/items/fresh_item_generator.h"

class Cook;
class SelfGoItemRequestConfig;
struct SessionStartedEvent;

// The kitchen. Its cook makes one dish after the other as long as there is room; now and then something is missing, and
// he waits until it is brought.
class AutoItemCookGenerator : public FreshItemGenerator {
public:
    bool autoStart = true;  // with the level
    Ref<PerformTimer> _productionTimer;
    Ref<Cook> _employeeCook;
    std::vector<Ref<SelfGoItemRequestConfig>> _ingridientRequests;
    int chanceNeedFuel = 0;  // percent: how often something is missing as a dish is made or taken

    virtual void StartProducing(bool state);
    void SetCookRequests(SelfGoItemRequestConfig* request);  // something is missing now
    void OnItemRecived();                                    // the cook has it
    void SetAutoStart(bool state) { autoStart = state; }

    ItemSpecifier WantedItem() const override { return waitForItem; }
    bool OnStart(Employee& employee) override;

protected:
    void Wake() override;
    void Start() override;
    void Enabled() override;
    void Disabled() override;
    void OnUpdateEntities() override;
    void OnGameClear() override;

private:
    void OnLevelStarted(const SessionStartedEvent& event);
    void OnStorageChanged() { StartProducing(true); }
    Routine StartLater();
    Routine Produce();
    void StopProducing();
    void ShowCooking(bool isCooking) const;
    void AskFor(SelfGoItemRequestConfig& request);
    void WaitFor(const SelfGoItemRequestConfig* request);  // or for nothing

    ClipProduction work;
    RoutineHandle production, delayedStart;
    ItemSpecifier waitForItem;
    Ref<SceneObject> offered;  // where that is to be had
    bool hasResource = false;  // what was missing before the next dish is there

    DESCRIBE(AutoItemCookGenerator, (FreshItemGenerator),
             (autoStart, _productionTimer, _employeeCook, _ingridientRequests, chanceNeedFuel, StartProducing, SetCookRequests, SetAutoStart))
};
