#include "framework/layout/text_link.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/ui/pointing.h"
#include "engine/ui/text.h"

REGISTER(TextLink);

void TextLink::Clicked(const PointerEvent& event) {
    const std::string address = _textWithLinks->LinkAt(event.world);
    if (address.empty()) return;
    LogInfo("Open link " + address);
    Application::OpenUrl(address);
}
