#pragma once

#include <string>

#include "engine/core/component.h"

// What a character says, in a bubble over it.
class SpeechCharTooltip : public Component {
public:
    bool isVisibleInsideView = false;  // moved into the view if the character is outside

    void Hide() {}
};

// Lets characters speak. They are silent yet: Instance is none.
class SpeechTooltipController : public Component {
public:
    static SpeechTooltipController* Instance() { return nullptr; }

    SpeechCharTooltip* Play(SceneObject* /*point*/, const std::string& /*text*/, bool /*pause*/, bool /*tapToHide*/) { return nullptr; }
};
