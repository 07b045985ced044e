#pragma once

#include "engine/core/component.h"

class CanvasGroup;
struct TopStackWindowChangeEvent;

// The button beside which it sits spends something, or gives it up. It rests until the player can have read what it says:
// a finger that was on its way when the window opened costs nothing, nor does one that taps twice.
class Costly : public Component {
public:
    bool IsResting() const;

protected:
    void Wake() override;
    void Enabled() override;
    void Update() override;
    void Clicked(const PointerEvent& event) override;

private:
    void RestFor(double seconds);
    void OnTopWindowChanged(const TopStackWindowChangeEvent& event);

    Ref<CanvasGroup> _canvasGroup;
    double _restsUntil = 0;  // in real time

    DESCRIBE(Costly, (Component), ())
};
