#pragma once

#include "gameplay/staff/stationed_person.h"

// Comes to see how well the hotel is run. Unseen until then.
class Inspector : public StationedPerson {
public:
    void Inspect(SceneObject& service);  // sets out for it
    bool IsSeen() const { return _sceleton->IsActive(); }

    void ApplyService(SceneObject& service);
    void ShowSceleton(bool isShow);
    void RunInspection();

protected:
    void OnGameStart(const GameStartEvent& event) override;

private:
    Ref<SceneObject> _sceleton;  // his figure

    DESCRIBE(Inspector, (StationedPerson), (_sceleton, ShowSceleton))
};
