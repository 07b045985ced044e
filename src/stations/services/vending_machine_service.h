#pragma once

#include <string>
#include <vector>

#include "gameplay/items/item_specifier.h"
#include "stations/services/onsite_service.h"

class ClipPlayer;
class SpriteRenderer;
class VendingRefiller;

// Sells snacks of several kinds to guests who stand in line. Each level begins with an empty machine, and what is sold out
// comes back only when its refiller is worked.
class VendingMachineService : public OnsiteService {
public:
    struct AvailableResourcesInfo {
        ItemSpecifier item;
        std::vector<Ref<SceneObject>> visualInfos;  // the shelf by upgrade level, with a child for each piece; the last one serves all higher levels
        int amount = 0;

        DESCRIBE(AvailableResourcesInfo, (), (item, visualInfos))
    };

    Ref<ClipPlayer> _animator;
    std::string activeKey, activeWhenEmptyKey, idleKey, emptyIdleKey, openAnimationKey, closeAnimationKey;  // its clips
    Ref<VendingRefiller> vendingRefillerRef;
    std::vector<AvailableResourcesInfo> availableResourcesInMachine;  // the kinds that it sells
    ItemSpecifier refillerItem;                                       // what fills it
    Ref<SceneObject> soldOutSign;                                     // while nothing at all is left
    Ref<SpriteRenderer> soldPiece;                                    // what falls out as it is sold

    void RefillMachine();
    void ClearMachine();
    bool CanServe(const Guest& guest);  // it has what the guest wishes

    void ApplyUpgradesToService() override;

protected:
    void Wake() override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void OnGameClear();
    void SetAllAmounts(int amount);
    void ShowAmounts() const;
    void Play(const std::string& clip) const;
    Routine ReleaseAfterwards(Ref<SceneObject> guest);

    AvailableResourcesInfo* FindKind(const ItemSpecifier& item);  // or none

    ItemSpecifier _currentGuestWaitingItem;
    int _storageCapacity = 0;  // of each kind, after a refill
    RoutineHandle _delayedRelease;

    DESCRIBE(VendingMachineService, (OnsiteService),
             (_animator, activeKey, activeWhenEmptyKey, idleKey, emptyIdleKey, openAnimationKey, closeAnimationKey, vendingRefillerRef,
              availableResourcesInMachine, refillerItem, soldOutSign, soldPiece, RefillMachine, ClearMachine))
};
