#pragma once

#include "stations/items/fresh_item_generator.h"

// Makes one item from each load of fuel that is brought. Several loads are at work side by side.
class AutoItemFuelGenerator : public FreshItemGenerator {
public:
    std::vector<Ref<PerformTimer>> _productionTimers;  // one for each place in the heap
    ItemSpecifier fuelItemSpecifier;

    ItemSpecifier WantedItem() const override;
    int ItemsToCome() const override { return FreshItemGenerator::ItemsToCome() + loads.Count(); }
    bool OnStart(Employee& employee) override;

protected:
    void Update() override;
    void OnUpdateEntities() override;
    void OnGameClear() override;

private:
    bool HasRoomForFuel() const;
    void Load(Employee& employee);
    void ShowWork() const;

    TimerRow loads;

    DESCRIBE(AutoItemFuelGenerator, (FreshItemGenerator), (_productionTimers, fuelItemSpecifier))
};
