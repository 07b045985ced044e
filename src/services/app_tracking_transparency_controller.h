#pragma once

#include <string>

#include "engine/core/component.h"

// Asks a service whether players may be asked if the game may track them, and then has the phone ask. Nothing starts it yet.
class AppTrackingTransparencyController : public Component {
public:
    static std::string WebConfigUrl();  // where the service says it; empty: nowhere

    Routine SendRequestIDFA(std::string url);

private:
    void ApplyRemote(const std::string& content);
    void CheckTransparency() const;

    bool _checkTransparency = false;

    DESCRIBE(AppTrackingTransparencyController, (Component), ())
};
