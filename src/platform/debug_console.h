#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <string>

#include "engine/core/component.h"

class LogListener;
class Text;

// For testers: the last lines of the log, over everything that the game shows.
class DebugConsole : public Component {
public:
    DebugConsole();
    ~DebugConsole() override;

    static bool IsShown();
    static void SetShown(bool on);

protected:
    void Update() override;

private:
    void Hear(std::string line);

    Ref<Text> text;
    std::mutex mutex;  // lines come from all threads
    std::deque<std::string> lines;
    bool isNew = false;
    std::unique_ptr<LogListener> listener;

    DESCRIBE(DebugConsole, (Component), (text))
};
