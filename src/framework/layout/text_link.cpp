/*
 * Opens the link under a click, after replacing the one symbolic name by the address from the
 * settings.
 */
#include "framework/layout/text_link.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/ui/pointing.h"
#include "engine/ui/text.h"
#include "platform/service_settings.h"

REGISTER(TextLink);

void TextLink::Clicked(const PointerEvent& event) {
    std::string address = _textWithLinks->LinkAt(event.world);
    if (address == "PrivacyPage") address = ServiceSettings::Main().PrivacyPage;
    // Checked after the replacement, so an empty setting opens nothing either.
    if (address.empty()) return;
    LogInfo("Open link " + address);
    Application::OpenUrl(address);
}
