#pragma once

#include "engine/core/component.h"
#include "framework/services/sound_type.h"

// A sound that scene data starts, and ends if it goes on: it falls silent with its object.
class SceneSound : public Component {
public:
    SoundType sound = SoundType::Unknown;
    bool isLooped = false;
    bool playsWhenEnabled = false;

    void Play();
    void Stop();

protected:
    void Enabled() override;
    void Disabled() override { Stop(); }

private:
    DESCRIBE(SceneSound, (Component), (sound, isLooped, playsWhenEnabled, Play, Stop))
};
