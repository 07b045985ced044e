#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/callbacks.h"

// Content that a phone downloads when it is first needed. Here all of it comes with the game, so only the time passes:
// "service bundles late 3" makes a download take as long.
class ContentBundles {
public:
    struct Download {
        bool isDone = false;
        std::string error;  // empty if all went well
        std::int64_t total = 0;
        double began = 0, duration = 0;  // seconds of real time

        float Progress() const;  // from 0 to 1
    };

    // Asks where a label's content lies. After five seconds the call counts as answered.
    static void Locate(const std::string& label, Action<> answered);

    // What a label needs.
    static std::shared_ptr<Download> Start(const std::string& label);
};
