#pragma once

#include "engine/core/bind.h"

enum class ResultVersionValidation {
    CorrectVersion,
    IncorrectVersion,  // an update is needed
    NetworkError,      // nobody answered
    InternalError,     // nobody could be asked, or the answer makes no sense
};

// Asks a service whether this version of the game may still be played.
class ForceAppUpdater {
public:
    // Calls back once, within a few seconds, whatever the service does.
    static void Validate(Action<ResultVersionValidation> callback);
};
