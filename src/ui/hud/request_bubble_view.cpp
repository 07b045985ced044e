/*
 * Shows a picture in a bubble pinned to a scene object. ShowBubble takes both from a request and
 * goes through ShowBubbleCustom, which can also be called without one.
 */
#include "ui/hud/request_bubble_view.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "gameplay/requests/request.h"
#include "ui/hud/graphic_tag.h"

REGISTER(RequestBubbleView);

void RequestBubbleView::ShowBubble(std::shared_ptr<Request> request) {
    // Must not be null, as it is read right away.
    _request = std::move(request);
    ShowBubbleCustom(_request->GetAttachTransform(), _request->Icon(), CustomBubble::None);
}

void RequestBubbleView::ShowBubbleCustom(SceneObject* position, Picture* image, CustomBubble) {
    if (GraphicTag* pin = GetComponent<GraphicTag>()) pin->positionGrabbed = position;
    if (Image* content = Object().GetComponentInChildren<Image>(true)) content->sprite = image;
    Object().SetActive(true);
}

void RequestBubbleView::HideBubble() {
    // Gives up the bubble's share of the request.
    _request = nullptr;
    Object().SetActive(false);
}

// Switches the images alone; the object stays active.
void RequestBubbleView::BubbleImagesVisibility(bool isVisible) {
    for (Image* image : Object().GetComponentsInChildren<Image>(true)) image->SetEnabled(isVisible);
}
