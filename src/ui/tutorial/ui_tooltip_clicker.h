#pragma once

#include <string>

#include "engine/core/component.h"

// An element that explains itself in a few words when it is tapped. It only keeps its text so far.
class UITooltipClicker : public Component {
public:
    std::string localizationKey;
    bool withSplit = false;  // long texts are broken into lines

    void SetText(const std::string& text, bool split) {
        localizedText = text;
        withSplit = split;
    }

private:
    std::string localizedText;

    DESCRIBE(UITooltipClicker, (Component), (localizationKey, withSplit))
};
