/*
 * Switches a button's view, its layout slot and, where there is one, its Button together, so they
 * always agree.
 */
#include "meta/menu/menu_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/layout_group.h"

REGISTER(MenuButton);

void MenuButton::Show(bool isShown) {
    _view->SetActive(isShown);
    GetComponent<LayoutElement>()->ignoreLayout = !isShown;
    if (auto* button = GetComponent<Button>()) button->SetEnabled(isShown);
}
