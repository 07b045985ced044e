#pragma once

#include <string>

#include "framework/core/singleton.h"

class Personality;

// Shows the player what is missing: arrows at everything tagged with a hint, and a bubble over whom it concerns.
class AssistanceController : public Singleton<AssistanceController> {
public:
    static void Show(const std::string& hint, Personality* personality);

    DESCRIBE(AssistanceController, (Component), ())
};

// Tags something in the hotel with a hint: the name of the item that is to be had there, or of an icon.
class Assistance : public Component {
public:
    std::string infoValue;

    static void AddTo(SceneObject& object, const std::string& hint);
    void Show(Personality* personality) const;

    DESCRIBE(Assistance, (Component), (infoValue))
};
