#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "ui/tutorial/wrap_line.h"

class CanvasGroup;
class RectTransform;
class Text;

// A small note with an arrow, over or under what it explains. The next touch anywhere closes it.
class UITooltipController : public Component {
public:
    void Show(const std::string& text, RectTransform& target, bool withSplit, float customOffset);
    void SetText(const std::string& text, bool withSplit);
    // The body's middle stands at this place instead.
    void FixPosition(Vec2 position);

    // How far a body has to move so that it stays on the canvas; both count from the canvas's left edge.
    static float ShiftIntoCanvas(float center, float bodyWidth, float canvasWidth);

protected:
    void Update() override;

private:
    void SetArrowAndBody(const RectTransform& target);
    void AnimateShow();
    void AnimateHide();

    Ref<Text> text;
    Ref<RectTransform> pointArrowTransform, rectTransform;  // the arrow, and the body
    float offset = 6;                                       // how far the body overlaps the arrow
    WrapLineDescription _wrapLineDescription{6, 25};
    Ref<CanvasGroup> cg;

    bool bodySetted = false, isClosing = false;
    float prevBodyW = -1;

    DESCRIBE(UITooltipController, (Component), (text, pointArrowTransform, rectTransform, offset, _wrapLineDescription, cg))
};
