#pragma once

#include <string>

#include "framework/core/singleton.h"

// What a character says, in a bubble.
class SpeechCharTooltip : public Component {
public:
    bool isVisibleInsideView = false;

    void Hide();

    DESCRIBE(SpeechCharTooltip, (Component), (Hide))
};

class SpeechTooltipController : public Singleton<SpeechTooltipController> {
public:
    Ref<SpeechCharTooltip> tooltip;  // what is copied

    SpeechCharTooltip* Play(SceneObject* point, const std::string& text, bool pause, bool tapToHide);

    DESCRIBE(SpeechTooltipController, (Component), (tooltip))
};
