#include <cmath>
#include <ostream>

#include "app/script_player.h"
#include "engine/core/bind.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/sound/audio_mixer.h"

namespace {

// listen: from then on each sound is printed when it begins, with the seconds since the game was started.
void Listen(ScriptPlayer& player, const Arguments& arguments) {
    if (!arguments.empty()) throw ScriptError("takes nothing");
    AudioMixer::Starting().Add(Bind(nullptr, [&output = player.Output()](const Voice& voice) {  // which is there longer than the player
        output << "heard " << NumberText(std::round(Clock::Real() * 100) / 100) << " " << voice.clip << std::endl;
    }));
}
[[maybe_unused]] const bool added = ScriptPlayer::AddCommand("listen", Listen);

}  // namespace
