#include "platform/debug_console.h"

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/ui/text.h"

REGISTER(DebugConsole);

namespace {
constexpr std::size_t LinesShown = 14, LettersShown = 110;
}

DebugConsole::DebugConsole() : listener(std::make_unique<LogListener>([this](LogLevel, std::string_view line) { Hear(std::string(line)); })) {}
DebugConsole::~DebugConsole() = default;

bool DebugConsole::IsShown() { return Scenes::FindFirst<DebugConsole>(); }

void DebugConsole::SetShown(bool on) {
    if (on == IsShown()) return;
    if (on) Instantiate("ui/debug_console").KeepOverScenes();
    else Scenes::FindFirst<DebugConsole>()->Object().Destroy();
}

void DebugConsole::Hear(std::string line) {
    const std::lock_guard guard(mutex);
    lines.push_back(line.substr(0, line.find('\n')).substr(0, LettersShown));
    if (lines.size() > LinesShown) lines.pop_front();
    isNew = true;
}

void DebugConsole::Update() {
    const std::lock_guard guard(mutex);
    if (std::exchange(isNew, false)) text->SetText(Join({lines.begin(), lines.end()}, "\n"));
}
