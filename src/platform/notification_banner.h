#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/motion/tween.h"

class Button;
class RectTransform;
class Text;

// Shows notifications as a phone does: each comes down from the upper edge for some seconds. A tap sends it away.
class NotificationBanner : public Component {
protected:
    void Wake() override;
    void Update() override;

private:
    void Show(const std::string& headline, const std::string& message);
    void Leave();

    Ref<RectTransform> plate;
    Ref<Text> title, body;
    Ref<Button> tap;
    Vec2 _place;      // of the plate while it is read
    Tween _way;       // there, or back over the edge
    double _end = 0;  // of its time, by the real clock
    bool _isLeaving = false;

    DESCRIBE(NotificationBanner, (Component), (plate, title, body, tap))
};
