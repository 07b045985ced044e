#pragma once

#include "engine/core/component.h"

// One of the menu's buttons, beside the component that knows when it is to be seen. Where it isn't, its neighbours close
// the gap. Data: "from": "menu_button".
class MenuButton : public Component {
public:
    void Show(bool isShown);

private:
    Ref<SceneObject> _view;  // all that is seen of it

    DESCRIBE(MenuButton, (Component), (_view))
};
