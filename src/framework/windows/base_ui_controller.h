#pragma once

#include "engine/core/component.h"

class CanvasGroup;
class Sequence;

// One of the screens that a hotel shows in turn: the menu, the level's, the decorator's. Only the one that shows can be tapped.
class BaseUIController : public Component {
public:
    // Not yet started: the caller plays them, or joins them into its own sequence.
    Sequence ShowMenu(float time);
    Sequence HideMenu(float time);  // takes no taps from now on

    void SetInteractable(bool isEnabled);
    bool IsInteractable() const;

protected:
    Ref<CanvasGroup> _canvasGroup;

private:
    void SwitchOn() { SetInteractable(true); }

    DESCRIBE(BaseUIController, (Component), (_canvasGroup, SetInteractable, IsInteractable))
};
