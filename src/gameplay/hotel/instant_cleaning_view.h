#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"

class ActionBubbleView;
struct InstantCleaningSettings;

// The offer to clean a dirty room at once, for gems.
class InstantCleaningView : public Component {
public:
    static InstantCleaningSettings Settings();  // of the running hotel, or of the player's test group

    ActionBubbleView& Activate(const InstantCleaningSettings& settings, Action<> onPaid, Action<> onEnded);
    void Deactivate();  // somebody cleaned it
    void Forget() { _actionBubble = nullptr; }  // the level is over: the bubble will be somebody else's

private:
    void Pay();
    void OnExpired();

    Ref<SceneObject> _bubbleAttach;

    Ref<ActionBubbleView> _actionBubble;  // while it is offered
    int price = 0;
    Action<> _onPaid, _onEnded;  // the second one after the first, too

    DESCRIBE(InstantCleaningView, (Component), (_bubbleAttach))
};
