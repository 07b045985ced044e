#pragma once

#include <memory>

#include "engine/core/component.h"

class Picture;
class Request;

// How a bubble looks that shows no request's patience.
enum class CustomBubble { None, ServiceRequest, OrangeBubble, TurquoiseBubble, PinkBubble, YellowBubble };
DESCRIBE_ENUM(CustomBubble, None, ServiceRequest, OrangeBubble, TurquoiseBubble, PinkBubble, YellowBubble)

// The bubble in which a character says what it wishes, and how long it will still wait.
class RequestBubbleView : public Component {
public:
    void ShowBubble(std::shared_ptr<Request> request);
    void ShowBubbleCustom(SceneObject* position, Picture* image, CustomBubble style);
    void HideBubble();
    void IsOnRight(bool state) { _isLookingOnRight = state; }
    void UpdateCanvasState(bool state) { _isInteractable = state; }
    void BubbleImagesVisibility(bool isVisible);

    const std::shared_ptr<Request>& GetRequest() const { return _request; }

private:
    std::shared_ptr<Request> _request;
    bool _isLookingOnRight = true;
    bool _isInteractable = true;

    DESCRIBE(RequestBubbleView, (Component), (HideBubble))
};
