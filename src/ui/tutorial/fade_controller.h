#pragma once

#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

// A bright place in the dimmer: round, around what the player should look at. All its movements run in real time.
class TutorMaskObject : public Component {
public:
    static Vec2 InitialSize, StorySize;  // beyond the screen, and just around it

    void Reset(Vec2 size = InitialSize);
    void AdjustPositionAndSize(const RectTransform& target);  // follows it from frame to frame
    void ShowForStory();
    void Hide();

private:
    void MoveToPosition(Vec2 position, float seconds);
    void SizeToTarget(Vec2 size, float seconds, Action<> completed = {});

    Vec2 _lastTargetPosition, _lastTargetSize;
    Tween _tweenPosition, _tweenSize;

    DESCRIBE(TutorMaskObject, (Component), ())
};

// Darkens the whole screen but for the holes that lie below its object. It is off while it is bright.
class FadeController : public Graphic {
public:
    void ShowForStory();       // dark, and half as dark where the story is told
    void ShowForObjectMask();  // bright in the holes
    void Hide(float delay = 0);

    float OutsideAlpha() const { return _outsideAlpha; }
    float InsideAlpha() const { return _insideAlpha; }

    void Draw(Painter& painter, const Transform2D& place, Color tint) override;
    Vec2 PreferredSize(float) const override { return {}; }

protected:
    void Enabled() override { ResizeFade(); }

private:
    void ResizeFade();
    void OnHidden();
    void Fade(float outside, float inside, Ease ease, float delay = 0, Action<> completed = {});

    float _outsideAlpha = 0, _insideAlpha = 0;
    Tween _fade;

    DESCRIBE(FadeController, (Graphic), ())
};
