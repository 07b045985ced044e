#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"

class RectTransform;
struct PointerEvent;

// Moves what is larger than its view. A finger that drags takes the tap from the button under it.
class ScrollView : public Component {
public:
    Ref<RectTransform> viewport;  // the mask on it or below unless set
    Ref<RectTransform> content;   // the first one in the viewport unless set
    bool horizontal = true, vertical = true;  // it moves only where the content is larger than the view
    bool inertia = true;
    float slowing = 0.135f;       // share of the speed that is left after a second
    float elasticity = 0.1f;      // seconds in which it springs back from beyond its ends

    // 0 is the left or lower end of the content, 1 the right or upper one; it may lie beyond.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    void SetHorizontalPosition(float position) { SetNormalizedPosition({position, NormalizedPosition().y}); }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }
    void StopMovement() { velocity = {}; }

    Callbacks<Vec2> onValueChanged;  // with the normalised position

    void BeginDrag(const PointerEvent& event);
    void Drag(const PointerEvent& event);
    void EndDrag();
    void Roll(float steps);  // of a mouse wheel: up, or to the left where it moves only across
    bool CanScroll() const;

protected:
    void Wake() override;
    void Disabled() override;
    void LateUpdate() override;

private:
    struct Range {
        Vec2 hidden;  // how much larger the content is than the view
        Vec2 offset;  // how far its lower left corner lies behind that of the view
        Vec2 ways;    // 1 across and up where it moves, else 0
    };
    Range GetRange() const;
    Vec2 Beyond(const Range& range) const;  // how far it has to go back into its view
    void MoveContent(Vec2 by);

    Vec2 velocity;
    bool dragged = false;

    DESCRIBE(ScrollView, (Component), (viewport, content, horizontal, vertical, inertia, slowing, elasticity, onValueChanged, StopMovement,
                                       SetHorizontalPosition, SetVerticalPosition))
};
