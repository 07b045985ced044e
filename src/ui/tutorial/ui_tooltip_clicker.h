#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class UITooltipController;

// Explains an element of the interface when it is tapped.
class UITooltipClicker : public Component {
public:
    std::string localizationKey;  // the term of its text
    bool withSplit = false;       // in short lines
    float customOffset = -1;      // -1: the tooltip's own
    bool isFixedPos = false;
    Vec2 FixedPos;                // mirrored for elements in the upper half
    bool ignoreTap = false;

    void TooltipClicked();
    // From now on the text no longer follows the language.
    virtual void SetText(const std::string& text, bool withSplit);
    virtual std::string GetTooltipPath() const { return "ui/Help"; }

protected:
    void Enabled() override;
    void Clicked(const PointerEvent&) override;

private:
    void OnLanguage();

    std::string localizedText;
    Ref<UITooltipController> tooltip;  // while it is open
    bool isCustomLocalization = false;

    DESCRIBE(UITooltipClicker, (Component), (localizationKey, withSplit, customOffset, isFixedPos, FixedPos, ignoreTap))
};
