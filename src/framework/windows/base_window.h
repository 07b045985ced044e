#pragma once

#include "engine/core/component.h"
#include "shared/windows_enum.h"

class Button;

// Every window: a template of its own, made when it is shown and destroyed when it is hidden.
class BaseWindow : public Component {
public:
    WindowsEnum Type = WindowsEnum::Unknown;
    Ref<Button> closeButton;  // may be absent; the back key presses it as well

    virtual bool IsLeaving() const;  // on its way out: asked for again, it is opened anew

    DESCRIBE(BaseWindow, (Component), (Type, closeButton))
};
