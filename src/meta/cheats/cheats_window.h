#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Text;

// A number that shows one page of the window.
class CheatsTab : public Component {
public:
    int tabIndex = 0;
    Ref<SceneObject> content;
    Ref<Text> tabText;
    Ref<Button> button;

    void SetShown(bool isShown);

    DESCRIBE(CheatsTab, (Component), (tabIndex, content, tabText, button))
};

class CheatsTabController : public Component {
public:
    void OnTabSelected(int tabIndex);

protected:
    void Wake() override;

private:
    std::vector<Ref<CheatsTab>> cheatTabs;

    DESCRIBE(CheatsTabController, (Component), (cheatTabs))
};

// For testers: changes whatever the player has and how the game behaves. What each page does is in cheats_pages.h.
class CheatsWindow : public BaseWindow {
    DESCRIBE(CheatsWindow, (BaseWindow), ())
};
