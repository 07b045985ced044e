#pragma once

#include <string>

#include "framework/core/singleton.h"

class Personality;

// Shows the player what is missing: arrows at everything tagged with a hint, and a bubble over whom it concerns.
class AssistanceController : public Singleton<AssistanceController> {
public:
    void Show(const std::string& hint, Personality* personality);

    DESCRIBE(AssistanceController, (Component), ())
};
