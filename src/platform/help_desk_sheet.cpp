#include "platform/help_desk_sheet.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "platform/help_desk.h"

REGISTER(HelpDeskSheet);

void HelpDeskSheet::Show(Page page) {
    auto* sheet = Instantiate("ui/help_desk_sheet").GetComponent<HelpDeskSheet>();
    sheet->write->Add(Bind<&HelpDeskSheet::OnWrite>(sheet));
    sheet->close->Add(Bind<&HelpDeskSheet::Close>(sheet));
    sheet->SetPage(page);
}

void HelpDeskSheet::SetPage(Page page) {
    static constexpr const char* names[] = {"Questions", "Conversation", "Answer"};
    const std::string name = names[static_cast<int>(page)];
    _page = page;
    title->SetText(Localization::Get("HelpDesk/" + name + "Title"));
    body->SetText(Localization::Get("HelpDesk/" + name));
    write->Object().SetActive(page != Page::Answer);
}

// From the questions to a letter; the letter goes as it stands.
void HelpDeskSheet::OnWrite() {
    if (_page == Page::Questions) return SetPage(Page::Conversation);
    HelpDesk::BeginConversation();
    Close();
}

void HelpDeskSheet::Close() {
    Object().Destroy();
    HelpDesk::EndSession();
}
