#pragma once

#include <string>

#include "engine/core/component.h"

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
    void Hide();

    Ref<RectTransform> plate;
    Ref<Text> title, body;
    Ref<Button> tap;
    double _end = 0;  // real time

    DESCRIBE(NotificationBanner, (Component), (plate, title, body, tap))
};
