#pragma once

#include <string>

#include "engine/core/callbacks.h"

// Tells the platform's vendor how smoothly the game runs, apart from times in which it loads. This stand-in keeps the
// figures and reports as often as the real service.
class PerformanceTelemetry {
public:
    enum class Result { Ok, Disabled };

    static Result Start();
    static void SetLoading(bool loading);

    // With the name of each report that has been sent.
    static Callbacks<const std::string&>& Uploaded();
};
