#pragma once

#include "gameplay/items/item_specifier.h"
#include "stations/services/onsite_service.h"

class ObjectPool;

// Dresses the guest that it serves.
class ClothOnsiteService : public OnsiteService {
public:
    std::vector<ItemSpecifier> rewardsCloth;
    bool isItemLinkedToGenerator = false;  // it looks as its upgrade says
    int storageCapacity = 2;

    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;

private:
    std::vector<Ref<ObjectPool>> clothPools;  // one for each

    DESCRIBE(ClothOnsiteService, (OnsiteService), (rewardsCloth, isItemLinkedToGenerator, storageCapacity))
};
