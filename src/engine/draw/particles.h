#pragma once

#include <vector>

#include "engine/core/asset.h"
#include "engine/core/ref.h"
#include "engine/draw/renderer.h"

class Picture;

// How particles of one kind live: data/effects/NAME.json. Pairs are [least, most]; lengths are those of the world,
// whatever the size of the object that they come from. The order of drawing is that of the object.
class ParticleEffect : public Asset {
public:
    std::vector<Ref<Picture>> pictures;  // each particle takes one
    float duration = 1;                  // seconds of birth; endless if it loops
    bool loop = false;
    float delay = 0;
    float rate = 10;                     // births a second
    int burst = 0;                       // born at once at the start
    int most = 100;                      // alive at a time
    Vec2 lifetime{1, 1};
    Vec2 size{0.3f, 0.3f};
    Vec2 speed{1, 1};
    Vec2 direction{0, 360};              // degrees against the clock, 0 is to the right
    Vec2 rotation{0, 0};                 // at its birth, in degrees
    Vec2 spin{0, 0};                     // degrees a second
    Vec2 shape{0, 0};                    // width and height of the box in which they are born
    Vec2 gravity{0, 0};
    float drag = 0;                      // the share of its speed that a particle loses in a second
    std::vector<float> sizes{1};         // over its life, evenly spread
    std::vector<Color> colors{Color{}};  // the same
    bool glow = false;                   // adds light instead of covering
    bool realTime = false;               // goes on while the game stands still
    bool inWorld = true;                 // the particles stay behind when the object moves

private:
    DESCRIBE(ParticleEffect, (Asset), (pictures, duration, loop, delay, rate, burst, most, lifetime, size, speed, direction, rotation, spin, shape,
                                       gravity, drag, sizes, colors, glow, realTime, inWorld))
};

// Plays an effect where its object stands. Play, Stop and Clear reach the particle systems below it as well.
// Particles move only when they are drawn, so that a game that nobody sees pays nothing for them.
class ParticleSystem : public Renderer {
public:
    Ref<ParticleEffect> effect;
    bool playOnAwake = true;
    float emissionRate = -1;  // births a second instead of the effect's own; below 0 leaves that
    Vec2 shapeScale{1, 1};    // of the box in which they are born
    Color color;

    void Play();
    void Stop();              // those that live fly on to their end
    void Clear();             // those that live vanish
    bool IsPlaying() const;   // are more to be born?
    bool IsAlive() const;     // is there anything to be seen, now or soon?

    void Draw(Painter& painter) override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    struct Particle {
        Vec2 position, velocity;
        float rotation, spin, size, age, lifetime;
        const Picture* picture;
    };

    double Now() const;
    void ForAll(void (ParticleSystem::*call)());
    void PlayOwn();
    void StopOwn();
    void ClearOwn();
    void Advance(float seconds);
    void Bear();

    std::vector<Particle> particles;
    double began = 0, ended = 0;  // when the births began, and when they end or ended
    double drawn = 0;             // the moment that `particles` show
    float due = 0;                // births that are owed
    bool isBursting = false;

    DESCRIBE(ParticleSystem, (Renderer), (effect, playOnAwake, emissionRate, shapeScale, color, Play, Stop, Clear))
};
