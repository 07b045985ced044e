#pragma once

#include "stations/services/onsite_service.h"

// The seat of honour: whoever led a guest here looks after it for a while. The guest's tree says how far they are.
class Armchair : public OnsiteService {
public:
    void CallServant();  // unless that has happened
    void SitDown(SceneObject* guest) { sitter = guest; }

    TaskStatus OnUpdate(Employee& employee) override;

protected:
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

private:
    Ref<SceneObject> sitter;

    DESCRIBE(Armchair, (OnsiteService), (CallServant, SitDown))
};
