#pragma once

#include <map>
#include <string>

#include "engine/core/component.h"
#include "engine/motion/curve.h"
#include "shared/bubble_color.h"

class Animator;
class Button;
class Canvas;
class Image;
class ParticleSystem;
class Picture;
class Text;
struct WindowAppearEvent;
struct WindowHideEvent;

// One drawing of a bubble: its ground, what of it drains, and the same two once more on top, which blink.
class BubbleReference : public Component {
public:
    Ref<Image> backgroundImage, fillerImage;
    Ref<Image> lastImageBackground, lastImageFiller;

    DESCRIBE(BubbleReference, (Component), (backgroundImage, fillerImage, lastImageBackground, lastImageFiller))
};

// A bubble over a guest or a station: an icon in a coloured ring that drains.
class BubbleView : public Component {
public:
    struct BubbleSet {
        Ref<Picture> miniBackground, miniFiller, fullBackground, fullFiller;

        DESCRIBE(BubbleSet, (), (miniBackground, miniFiller, fullBackground, fullFiller))
    };

    void Show();
    void SetSpriteSet(BubbleColor color);
    void SetFilledPercent(float percent, bool isLastImage);
    void SetFadePercent(float percent, bool isLastImage);
    void SetActiveLastImages(bool isActive);
    void BubbleImagesVisibility(bool isVisible);
    void SetExpiredAnimation();
    void UpdateCanvasState(bool state);  // it lies over the level's screen, or under a window

    virtual void OnBubbleButtonPressed() {}

    Button* BubbleButton() const;
    SceneObject* ContentImageTransform() const;  // rewards start here

protected:
    void Wake() override;
    void PinTo(SceneObject* position);

    Ref<Image> _contentImage;
    Ref<Text> _countLabel;
    Ref<BubbleReference> specialBubble;  // while a cat calms the guest
    Ref<SceneObject> _specialMark;       // on a wish that may not fail
    Ref<Animator> _animator;  // Locked, Complete, Expire
    Curve _blinkPattern;      // its opacity in the last seconds, from 0 to 1
    bool _isInteractable = true;

private:
    void OnWindowAppear(const WindowAppearEvent& event);
    void OnWindowHide(const WindowHideEvent& event);
    template <class Change>
    void ForBoth(Change change) const;

    std::map<BubbleColor, BubbleSet> _bubbleColors;
    Ref<Button> _bubbleButton;
    Ref<BubbleReference> _miniBubbleRefs, _fullBubbleRefs;
    Ref<Canvas> _bigBubbleCanvas, _bubbleViewCanvas;  // the second one may be absent
    Ref<ParticleSystem> _puffEffect, _puffEffectSmall;

    DESCRIBE(BubbleView, (Component),
             (_bubbleColors, _contentImage, _countLabel, specialBubble, _specialMark, _bubbleButton, _miniBubbleRefs, _fullBubbleRefs,
              _bigBubbleCanvas, _bubbleViewCanvas, _puffEffect, _puffEffectSmall, _blinkPattern, OnBubbleButtonPressed))
};
