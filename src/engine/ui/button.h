#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Image;
struct PointerEvent;

// An element that answers to a finger. It catches every tap in its rectangle, also while it doesn't work.
class Selectable : public Component {
public:
    bool interactable = true;

    bool IsInteractable() const;  // as the canvas groups around it have it, too
    bool IsPressed() const { return pressed; }
    // Where what lies on it goes while it is pressed, in the world.
    Transform2D PressedShift() const;

    // What a finger does on it. A press that a scroll view takes away ends without a tap.
    virtual void Pressed(const PointerEvent&) {}
    virtual void Dragged(const PointerEvent&) {}
    virtual void Released(const PointerEvent&) {}
    virtual void Tapped(const PointerEvent&) {}
    virtual bool TakesDrags() const { return false; }  // a scroll view around it stays still

protected:
    void Attached() override;
    void Disabled() override { SetPressed(false); }

private:
    friend class TapRouting;
    void SetPressed(bool on);  // shows "button_main_pressed" instead of "button_main"
    Image* Face() const;       // the picture that a finger presses

    bool pressed = false;

    DESCRIBE(Selectable, (Component), (interactable))
};

// Runs its handlers when it is tapped, one after the other.
class Button : public Selectable {
public:
    Callbacks<> onClick;

    void Add(Action<> handler) { onClick.Add(std::move(handler)); }  // each call adds it once more
    void AddOnce(const Action<>& handler) {
        if (!onClick.Has(handler)) onClick.Add(handler);
    }
    void SetOnly(Action<> handler) {  // instead of all others
        onClick.RemoveAll();
        onClick.Add(std::move(handler));
    }
    void RemoveAll() { onClick.RemoveAll(); }

    void Invoke() { onClick(); }  // as if tapped, whatever state it is in

protected:
    void Tapped(const PointerEvent&) override { onClick(); }

    DESCRIBE(Button, (Selectable), (onClick, Invoke))
};

// On or off.
class Toggle : public Selectable {
public:
    Callbacks<bool> onValueChanged;
    Ref<SceneObject> shownWhenOn, shownWhenOff;  // may be absent

    bool IsOn() const { return isOn; }
    void SetOn(bool on);  // runs the handlers if that is new
    void SetOnSilently(bool on);

protected:
    void Enabled() override;
    void Tapped(const PointerEvent&) override { SetOn(!isOn); }

private:
    bool isOn = false;

    DESCRIBE(Toggle, (Selectable), (isOn, onValueChanged, shownWhenOn, shownWhenOff, SetOn))
};
