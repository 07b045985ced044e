#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"

// What the player taps to choose a room for the guest at the desk.
class RoomPicker : public Component {
public:
    Ref<SceneObject> freeMark;
    Ref<SceneObject> busyMarker;
    Action<> onClicked;  // set by the desk that asks

    bool IsAvailable() const { return isAvailable; }
    void SetIsAvailable(bool available);
    bool IsEnabled() const;  // shows a marker
    void OnMouseTapBehavior();

protected:
    void Update() override;  // finds taps on it

private:
    bool isAvailable = false;

    DESCRIBE(RoomPicker, (Component), (freeMark, busyMarker, OnMouseTapBehavior))
};
