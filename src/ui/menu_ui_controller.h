#pragma once

#include <string>

#include "engine/core/geometry.h"
#include "framework/shared/resource_type.h"
#include "ui/base_ui_controller.h"
#include "ui/tutorial/dynamic_tutor_activation.h"

// The menu of a hotel: lives, currencies, the play button and all others. It doesn't exist yet, so Instance is none.
class MenuUIController : public BaseUIController {
public:
    static MenuUIController* Instance() { return nullptr; }

    Ref<DynamicTutorActivation> dynamicTutorsActivation;
    bool tutorBetweenLvl = false;  // a tutorial between levels waits or runs

    bool IsTutorInProgress() const { return false; }
    Vec2 GetResourcePoint(ResourceType, bool /*isOut*/) const { return {}; }  // where icons fly to, or come from

    void BlockInterface(bool) {}
    void ReInitUIControllers() {}  // another profile took the place of this one
    void SetMenuForEvent(bool) {}
    void FindAndSetBetweenLevelTutorActive(bool) {}
    void OnOffersButtonClicked(const std::string& /*offerId*/) {}
};
