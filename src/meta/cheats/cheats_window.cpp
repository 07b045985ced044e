/*
 * Shows one page of the window at a time. On waking, the controller writes each tab's number on it
 * and ties its button to that number; a selection then passes through all tabs, enlarging the
 * matching one and hiding the others' content.
 */
#include "meta/cheats/cheats_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

REGISTER(CheatsTab);
REGISTER(CheatsTabController);
REGISTER(CheatsWindow);

void CheatsTab::SetShown(bool isShown) {
    constexpr float ShownSize = 1.3f;
    Object().SetLocalScale(isShown ? Vec2{ShownSize, ShownSize} : Vec2{1, 1});
    content->SetActive(isShown);
}

void CheatsTabController::Wake() {
    for (const Ref<CheatsTab>& tab : cheatTabs) {
        tab->tabText->SetText(std::to_string(tab->tabIndex));
        tab->button->Add(Bind<&CheatsTabController::OnTabSelected>(this, tab->tabIndex));
    }
    // Sets a defined start, whatever pages were left active in the scene.
    OnTabSelected(1);
}

void CheatsTabController::OnTabSelected(int tabIndex) {
    for (const Ref<CheatsTab>& tab : cheatTabs) tab->SetShown(tab->tabIndex == tabIndex);
}
