#pragma once

#include "platform/phone_sheet.h"

class Button;
class Text;

// The page of the help desk.
class HelpDeskSheet : public PhoneSheet {
public:
    enum class Page { Questions, Conversation, Answer };
    static void Show(Page page);

protected:
    void OnBack() override { Close(); }

private:
    void SetPage(Page page);
    void OnWrite();
    void Close();

    Ref<Text> title, body;
    Ref<Button> write, close;
    Page _page = Page::Questions;

    DESCRIBE(HelpDeskSheet, (PhoneSheet), (title, body, write, close))
};
