#pragma once

#include <string>

#include "engine/core/component.h"

struct MusicChangedEvent;
struct SoundChangedEvent;

// Applies the player's two switches to two groups of the mixer.
class GameGlobalSoundSettings : public Component {
public:
    std::string musicGroup, otherGroup;

    void UpdateMusic(bool on) const;
    void UpdateSound(bool on) const;

protected:
    void Start() override;

private:
    void OnMusicHadChanged(const MusicChangedEvent& event);
    void OnSoundsHadChanged(const SoundChangedEvent& event);

    DESCRIBE(GameGlobalSoundSettings, (Component), (musicGroup, otherGroup))
};
