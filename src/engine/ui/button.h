#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"

struct PointerEvent;

// An element that answers to a finger. It catches every tap in its rectangle, also while it doesn't work.
class Selectable : public Component {
public:
    bool interactable = true;

    bool IsInteractable() const;  // as the canvas groups around it have it, too
    bool IsPressed() const { return pressed; }

    // For the drawing of canvases: shows the picture that fits its state. What lies on it goes down while it is pressed,
    // and pales where there is no picture for a button that doesn't work.
    void ShowState();
    Transform2D PressedShift() const;
    Color Paleness() const { return pales ? Color{0.76f, 0.72f, 0.7f, 1} : Color{}; }

    // What a finger does on it. A press that a scroll view takes away ends without a tap.
    virtual void Pressed(const PointerEvent&) {}
    virtual void Dragged(const PointerEvent&) {}
    virtual void Released(const PointerEvent&) {}
    virtual void Tapped(const PointerEvent&) {}
    virtual bool TakesDrags() const { return false; }  // a scroll view around it stays still

protected:
    void Attached() override;
    void Disabled() override { pressed = false; }

private:
    friend class TapRouting;
    enum class State { Normal, Pressed, Off };

    bool pressed = false, pales = false;
    State shown = State::Normal;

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
