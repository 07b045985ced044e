#pragma once

#include "engine/core/ref.h"
#include "framework/services/sound_type.h"

class SceneObject;

// How every part of the game plays sound. Nothing happens while there is no sound manager.
class SoundFXController {
public:
    static void Play(SoundType sound);
    // One of the sound's variants, from 0 on; the last is for all after it, too.
    static void PlayVariant(SoundType sound, int variant);
    // Goes on until it is stopped by the same key.
    static void StartLoop(SoundType sound, const Tracked* loopKey);
    // The same, heard only while the object is on the screen.
    static void StartLoopWithPosition(SoundType sound, const Tracked* loopKey, SceneObject* source);
    static void StopLoop(const Tracked* loopKey);
    static void PlayMusic(SoundType music);
};
