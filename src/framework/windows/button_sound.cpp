/*
 * Picks the sound for a tapped button: a ButtonSound beside it decides, and without one the name
 * of its picture does.
 */
#include "framework/windows/button_sound.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "framework/services/sound_fx_controller.h"

REGISTER(ButtonSound);

namespace {

// By how the name of a button's picture begins.
constexpr struct {
    // The first match wins, so the longer beginnings must stand before "button_":
    // "button_play_big" would otherwise get ButtonTap.
    std::string_view picture;
    SoundType sound;
} soundsOfLooks[] = {
    {"button_close", SoundType::ButtonClose},
    {"button_play", SoundType::ButtonPlay},
    {"button_", SoundType::ButtonTap},
    {"", SoundType::SimpleTap},
};

SoundType SoundOfLooks(const Selectable& button) {
    const Image* image = button.Object().GetComponentInChildren<Image>();
    const std::string picture = image && image->sprite ? image->sprite->Name() : "";
    for (const auto& [look, sound] : soundsOfLooks)
        if (picture.starts_with(look)) return sound;
    return SoundType::Unknown;
}

}  // namespace

void ButtonSound::PlayFor(const Selectable& tapped) {
    // The two enums are separate types, so the sound is carried over by name; a name that the
    // global one lacks gives Unknown.
    const auto* own = tapped.GetComponent<ButtonSound>();
    SoundFXController::Play(own ? ParseEnum<::SoundType>(EnumName(own->sound)).value_or(::SoundType::Unknown) : SoundOfLooks(tapped));
}
