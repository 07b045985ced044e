#pragma once

#include <string>

#include "engine/core/json.h"

// Services that hear how the game is played. These stand in for them: each writes what it hears into a file of its own in the
// folder "reports", a line for the settings with which it starts and for each event. What comes before the player has agreed
// is kept, and forgotten if he never does.
class ReportService {
public:
    enum class Name { Attribution, TokenAttribution, Backend, Tracker };

    static void Start(Name service);  // the player has agreed
    static void Start(Name service, const std::string& key, const Json& settings);  // the key isn't written down
    static void Send(Name service, const std::string& event, const Json& parameters);
    static std::string FileOf(Name service);
};
