/*
 * Reads the settings on the first call of Main and returns the same object afterwards; without the
 * file it holds the defaults.
 */
#include "platform/service_settings.h"

#include <nlohmann/json.hpp>
#include <optional>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"

REGISTER(ServiceSettings);
REGISTER(ServiceSettings::HelpDeskSettings);
REGISTER(ServiceSettings::MailSettings);
REGISTER(ServiceSettings::RecommendationSettings);

namespace {
std::optional<ServiceSettings> settings;
// The next call of Main reads the file again. References taken before a reset must not be used
// after it.
[[maybe_unused]] const bool resets = Frame::OnReset([] { settings.reset(); });
}  // namespace

ServiceSettings& ServiceSettings::Main() {
    if (settings) return *settings;
    const std::optional<std::string> text = Resources::ReadText("services", ".json");
    return settings.emplace(text ? FromJson<ServiceSettings>(ParseJson(*text, "services.json"), "services.json") : ServiceSettings());
}
