#include "framework/windows/button_sound.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "framework/services/sound_fx_controller.h"

REGISTER(ButtonSound);

void ButtonSound::PlayFor(const Selectable& tapped) {
    const auto* own = tapped.GetComponent<ButtonSound>();
    const std::string sound = EnumName(own ? own->sound : SoundType::SimpleTap);
    SoundFXController::Play(ParseEnum<::SoundType>(sound).value_or(::SoundType::Unknown));
}
