// The last seconds of a guest's patience can be heard.

#include <vector>

#include "engine/core/clock.h"
#include "engine/core/component.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "framework/services/sound_fx_controller.h"

namespace {

// Ticks while it is shown and the game runs. Of several, only one is heard.
class Ticking : public Component {
public:
    static std::vector<Ref<Ticking>> shown;

protected:
    void Enabled() override { shown.push_back(this); }
    void Update() override { Hear(shown.front() == this && Clock::Scale() > 0); }
    void Disabled() override {
        Hear(false);
        std::erase(shown, Ref<Ticking>(this));
    }

private:
    void Hear(bool state) {
        if (std::exchange(isHeard, state) == state) return;
        if (state) SoundFXController::StartLoop(SoundType::Timer, this);
        else SoundFXController::StopLoop(this);
    }

    bool isHeard = false;

    DESCRIBE(Ticking, (Component), ())
};

std::vector<Ref<Ticking>> Ticking::shown;
[[maybe_unused]] const bool resets = Frame::OnReset([] { Ticking::shown.clear(); });

REGISTER(Ticking);

}  // namespace
