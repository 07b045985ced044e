/*
 * Deletes the saves and then quits, so the next start finds none.
 */
#include "ui/debug_button.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "profile/profile_manager.h"

REGISTER(DebugButton);

void DebugButton::ResetGame() {
    ProfileManager::DeleteSaves();
    Application::Quit();
}
