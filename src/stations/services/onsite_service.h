#pragma once

#include "stations/services/guest_service.h"

class GuestQueueVariant;
class ServiceUpgradeController;
class SpriteRenderer;

// Guests come to it for what it does: a photo, a bath. Its numbers follow an upgrade.
class OnsiteService : public GuestService {
public:
    Ref<ServiceUpgradeController> upgradeController;
    Ref<SpriteRenderer> serviceSprite;
    Ref<GuestQueueVariant> queueVariants;
    Callbacks<> onDone;

    // From trees, which know staff as objects.
    bool OnStartFromBehaviour(SceneObject* servant);
    void OnEndFromBehaviour(SceneObject* servant, TaskStatus status);

    virtual void ApplyUpgradesToService();

protected:
    void Wake() override;
    void Start() override;
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    void OnUpdateEntities();

    DESCRIBE(OnsiteService, (GuestService),
             (upgradeController, serviceSprite, queueVariants, onDone, OnStartFromBehaviour, OnEndFromBehaviour))
};
