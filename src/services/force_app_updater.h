#pragma once

#include "engine/core/bind.h"

enum class ResultVersionValidation { CorrectVersion, IncorrectVersion, NetworkError, InternalError };

// Asks whether this version of the game may still be played. Nobody is asked yet: it may.
class ForceAppUpdater {
public:
    static void Validate(const Action<ResultVersionValidation>& callback) { callback(ResultVersionValidation::CorrectVersion); }
};
