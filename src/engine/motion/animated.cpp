/*
 * Keeps a list of the enabled Animated components and runs through it once a frame, in the order
 * in which they were enabled.
 */
#include "engine/motion/animated.h"

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(Animated);

namespace {
std::vector<Animated*>& All() {
    static std::vector<Animated*> all;  // none where one has been switched off meanwhile
    return all;
}
}  // namespace

const bool Animated::registered = Frame::At(Phase::Animators, AdvanceAll) && Frame::OnReset([] { All().clear(); });

void Animated::Enabled() { All().push_back(this); }
// Leaves a gap instead of erasing, so that the indices in a running AdvanceAll stay right.
void Animated::Disabled() { std::replace(All().begin(), All().end(), this, static_cast<Animated*>(nullptr)); }

void Animated::AdvanceAll() {
    // By index, because Advance may enable others and so move the list; those get their first step
    // in this same run.
    for (std::size_t i = 0; i < All().size(); i++) {
        Animated* one = All()[i];
        if (!one) continue;
        try {
            one->Advance(one->unscaled ? Clock::RealDelta() : Clock::Delta());
        } catch (const std::exception& error) {
            LogError(one->Object().Path() + ": " + one->GetType().name + ": " + error.what());
        }
    }
    std::erase(All(), nullptr);
}
