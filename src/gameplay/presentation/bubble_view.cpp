/*
 * Draws a bubble in up to two versions, a mini and a full one, and keeps them alike. The setters
 * for fill, opacity and visibility go through ForBoth, so a derived class needn't know which
 * drawings exist. Show brings the bubble into a clean starting state, and SetExpiredAnimation
 * plays its end. Window events switch the sorting of its canvases, so that it gives way while a
 * window is open.
 */
#include "gameplay/presentation/bubble_view.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/layout/screen_shape.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/presentation/graphic_tag.h"

REGISTER(BubbleReference);
REGISTER(BubbleView::BubbleSet);
REGISTER(BubbleView);

void BubbleView::Wake() {
    _animator = GetComponent<Animator>();
    if (_bubbleButton) _bubbleButton->Add(Bind<&BubbleView::OnBubbleButtonPressed>(this));
    // Without the big canvas the bubble ignores windows, and its sorting stays as the scene set
    // it.
    if (!_bigBubbleCanvas) return;
    EventsController::Subscribe<&BubbleView::OnWindowAppear>(this);
    EventsController::Subscribe<&BubbleView::OnWindowHide>(this);
}

template <class Change>
void BubbleView::ForBoth(Change change) const {
    // Either drawing may be absent, but one that is present needs its images, since the changes
    // use them unchecked.
    for (const Ref<BubbleReference>& drawing : {_miniBubbleRefs, _fullBubbleRefs})
        if (drawing) change(*drawing);
}

void BubbleView::Show() {
    const float scale = IsNarrowScreen() ? 0.7f : 1;
    Object().SetLocalScale({scale, scale});
    Object().SetAsLastSibling();
    // An earlier use may have left the blinking pair on or the other images hidden, so both are
    // set anew here.
    SetActiveLastImages(false);
    Object().SetActive(true);
    BubbleImagesVisibility(true);
}

void BubbleView::PinTo(SceneObject* position) {
    // Without a GraphicTag on the same object the bubble simply stays where it is.
    if (GraphicTag* pin = GetComponent<GraphicTag>()) pin->positionGrabbed = position;
}

Button* BubbleView::BubbleButton() const { return _bubbleButton; }
SceneObject* BubbleView::ContentImageTransform() const { return _contentImage ? &_contentImage->Object() : nullptr; }

void BubbleView::SetSpriteSet(BubbleColor color) {
    const auto found = _bubbleColors.find(color);
    // A colour without a set leaves the former pictures in place.
    if (found == _bubbleColors.end()) return;
    const BubbleSet& set = found->second;
    if (_miniBubbleRefs) _miniBubbleRefs->backgroundImage->sprite = set.miniBackground, _miniBubbleRefs->fillerImage->sprite = set.miniFiller;
    if (_fullBubbleRefs) _fullBubbleRefs->backgroundImage->sprite = set.fullBackground, _fullBubbleRefs->fillerImage->sprite = set.fullFiller;
}

// isLastImage chooses the filler of the blinking pair on top instead of the ordinary one. 1 is a
// full ring, 0.25 a quarter.
void BubbleView::SetFilledPercent(float percent, bool isLastImage) {
    ForBoth([=](const BubbleReference& drawing) { (isLastImage ? drawing.lastImageFiller : drawing.fillerImage)->fillAmount = percent; });
}

void BubbleView::SetFadePercent(float percent, bool isLastImage) {
    // White leaves the pictures' own colours as they are, so just the opacity changes.
    const Color color{1, 1, 1, percent};
    ForBoth([=](const BubbleReference& drawing) {
        (isLastImage ? drawing.lastImageBackground : drawing.backgroundImage)->color = color;
        (isLastImage ? drawing.lastImageFiller : drawing.fillerImage)->color = color;
    });
}

void BubbleView::SetActiveLastImages(bool isActive) {
    ForBoth([=](const BubbleReference& drawing) {
        drawing.lastImageBackground->Object().SetActive(isActive);
        drawing.lastImageFiller->Object().SetActive(isActive);
    });
}

// Disables the image components and not their objects, so the bubble itself stays active. The
// blinking pair isn't touched.
void BubbleView::BubbleImagesVisibility(bool isVisible) {
    ForBoth([=](const BubbleReference& drawing) {
        drawing.backgroundImage->SetEnabled(isVisible);
        drawing.fillerImage->SetEnabled(isVisible);
    });
    if (_contentImage) _contentImage->SetEnabled(isVisible);
}

void BubbleView::SetExpiredAnimation() {
    SoundFXController::Play(SoundType::BubbleDeath);
    for (const Ref<ParticleSystem>& puff : {_puffEffect, _puffEffectSmall})
        if (puff) puff->Play();
    if (_animator) _animator->SetTrigger("Expire");
}

void BubbleView::UpdateCanvasState(bool state) {
    _isInteractable = state;
    for (const Ref<Canvas>& canvas : {_bigBubbleCanvas, _bubbleViewCanvas})
        if (canvas) canvas->overrideSorting = state;
}

void BubbleView::OnWindowAppear(const WindowAppearEvent&) { UpdateCanvasState(false); }

void BubbleView::OnWindowHide(const WindowHideEvent&) {
    // Windows may overlap: as long as one is still active, the bubble has to stay beneath it.
    if (UIManager::HowManyActiveWindows() == 0) UpdateCanvasState(true);
}
