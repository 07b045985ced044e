#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/ref.h"
#include "engine/draw/renderer.h"

class Picture;

// How particles of one kind live. Ranges are [least, most]; lengths are world units.
class ParticleEffect : public Asset {
public:
    std::vector<Ref<Picture>> pictures;  // each particle picks one
    float duration = 1;                  // of the emission; endless if it loops
    bool loop = false;
    float delay = 0;
    float rate = 10;                     // a second
    int burst = 0;                       // at the start
    int most = 100;                      // alive at a time
    Vec2 lifetime{1, 1};
    Vec2 size{0.3f, 0.3f};
    Vec2 speed{1, 1};
    Vec2 direction{0, 360};              // degrees against the clock, 0 is to the right
    Vec2 spin{0, 0};                     // degrees a second
    Vec2 rotation{0, 0};                 // at its birth
    Vec2 shape{0, 0};                    // they are born in a box of this size
    Vec2 gravity{0, 0};
    float drag = 0;                      // share of the speed that is lost in a second
    std::vector<float> sizes{1};         // over its life, evenly spread
    std::vector<Color> colors{Color{}};  // the same
    bool glow = false;                   // adds light instead of covering
    bool realTime = false;               // goes on while the game is paused
    bool inWorld = true;                 // born particles stay where they are when the object moves

    DESCRIBE(ParticleEffect, (Asset), (pictures, duration, loop, delay, rate, burst, most, lifetime, size, speed, direction, spin, rotation, shape,
                                       gravity, drag, sizes, colors, glow, realTime, inWorld))
};

// Plays an effect where its object stands. Each call reaches the particle systems below it as well.
class ParticleSystem : public Renderer {
public:
    Ref<ParticleEffect> effect;
    bool playOnAwake = true;
    float emissionRate = -1;     // instead of the effect's own; below 0 leaves it
    Vec2 shapeScale{1, 1};       // of the box that particles are born in
    Color color;

    void Play();
    void Stop();                 // those that live fly on to their end
    void Clear();                // those that live vanish
    bool IsPlaying() const { return playing; }
    bool IsAlive() const { return playing || !particles.empty(); }

    void Draw(Painter& painter) override;

protected:
    void Enabled() override;
    void Disabled() override;
    void LateUpdate() override;

private:
    struct Particle {
        Vec2 position, velocity;
        float rotation = 0, spin = 0, size = 1, age = 0, lifetime = 1;
        Picture* picture = nullptr;
    };

    void PlayOwn();
    void Emit(int count);

    std::vector<Particle> particles;
    bool playing = false;
    float time = 0, due = 0;

    DESCRIBE(ParticleSystem, (Renderer), (effect, playOnAwake, emissionRate, shapeScale, color, Play, Stop, Clear))
};
