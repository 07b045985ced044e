// What tutorials do in the permanent hotel.

#include "engine/trees/register.h"
#include "engine/trees/tree_task.h"
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"
#include "profile/decorations_node.h"

namespace {

class UnlockPermanentHotel : public TreeTask {
protected:
    void OnStart() override { DecorationsNode::UnlockPermanentHotel(); }

    DESCRIBE(UnlockPermanentHotel, (TreeTask), ())
};

class SetMainTutorPassed : public TreeTask {
protected:
    void OnStart() override {
        DecorationsNode::SetPermanentHotelMainTutorPassed();
        // The profile is written in any case, but the controller may be absent. It holds a flag of
        // its own, which changes what the back button does in a zone, so it has to be told as
        // well.
        if (PermanentHotelUIController* hotel = PermanentHotelUIController::Instance()) hotel->SetMainTutorActive(false);
    }

    DESCRIBE(SetMainTutorPassed, (TreeTask), ())
};

class ChangeBackground : public TreeTask {
public:
    int backgroundIndex = -1;  // -1: the last one

protected:
    void OnStart() override {
        constexpr float FadeTime = 1;  // seconds
        PermanentHotelUIController* hotel = PermanentHotelUIController::Instance();
        // With 4 backgrounds, -1 picks index 3. The second covers the whole change, half of it to
        // black and half back, and nothing is called at its end.
        if (hotel) hotel->ActivateBackgroundAnimate(backgroundIndex < 0 ? hotel->AvailableBackgroundsAmount() - 1 : backgroundIndex, FadeTime, {});
    }

    DESCRIBE(ChangeBackground, (TreeTask), (backgroundIndex))
};

REGISTER(UnlockPermanentHotel);
REGISTER(SetMainTutorPassed);
REGISTER(ChangeBackground);

}  // namespace
