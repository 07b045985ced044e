#pragma once

#include "engine/core/component.h"

class Button;
class Text;

// The page of the help desk. It lies over everything that the game shows.
class HelpDeskSheet : public Component {
public:
    enum class Page { Questions, Conversation, Answer };
    static void Show(Page page);

protected:
    void Update() override;

private:
    void SetPage(Page page);
    void OnWrite();
    void Close();

    Ref<Text> title, body;
    Ref<Button> write, close;
    Page _page = Page::Questions;

    DESCRIBE(HelpDeskSheet, (Component), (title, body, write, close))
};
