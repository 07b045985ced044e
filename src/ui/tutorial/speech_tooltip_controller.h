#pragma once

#include <deque>
#include <string>

#include "engine/core/geometry.h"
#include "framework/core/singleton.h"

class Animator;
class Button;
class ObjectPool;
class RectTransform;
class Text;

// What a character says, in a bubble that follows it and stays on the screen.
class SpeechCharTooltip : public Component {
public:
    bool isVisibleInsideView = false;  // it may leave the screen with its character

    void Play(SceneObject* point, const std::string& text, bool pause);
    void Hide();

protected:
    void Wake() override;
    void Enabled() override;
    void Disabled() override;
    void LateUpdate() override;

private:
    Ref<Text> text;
    Ref<RectTransform> tooltipRect;
    Ref<Animator> animator;
    bool pause = false;  // the game stands still meanwhile
    Vec2 speechFrameLocal;

    DESCRIBE(SpeechCharTooltip, (Component), (text, tooltipRect, animator, Hide))
};

// Gives characters their speech bubbles. Those that wait for a tap go one by one.
class SpeechTooltipController : public Singleton<SpeechTooltipController> {
public:
    SpeechCharTooltip* Play(SceneObject* point, const std::string& text, bool pause, bool tapToHide);
    void OnTap();

    // What a frame that reaches from `left` to `right` has to move by to stay on the screen.
    float ShiftIntoView(float left, float right) const;

protected:
    void Wake() override;

private:
    void ShowQueue();

    Ref<Animator> animator;  // of the tap hint: TapQueue, Hide
    Ref<ObjectPool> pool;
    Ref<Button> blocker;     // over the whole screen, while bubbles wait for a tap
    std::deque<Ref<SpeechCharTooltip>> tapQueue;

    DESCRIBE(SpeechTooltipController, (Component), (animator, pool, blocker))
};
