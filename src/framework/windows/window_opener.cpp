/*
 * Opens the window of the chosen type when its button is tapped; on waking it adds a Button if the
 * object has none.
 */
#include "framework/windows/window_opener.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "framework/windows/ui_manager.h"

REGISTER(WindowOpener);

void WindowOpener::Wake() {
    auto* button = GetComponent<Button>();
    (button ? *button : Object().AddComponent<Button>()).onClick.Add(Bind<&WindowOpener::Open>(this));
}

void WindowOpener::Open() { UIManager::Show(window); }
