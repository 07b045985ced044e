/*
 * Runs the particles of an effect and draws them. Playing sets the times between which particles
 * are born, but nothing moves until Draw, which catches up from `drawn` to now in steps of at most
 * 1/30 second. In each step Advance ages and moves the living, removes the dead and pays the
 * births that are owed, each through Bear. Began, ended and drawn are times on the clock that the
 * effect chooses.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <random>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

REGISTER(ParticleEffect);
REGISTER(ParticleSystem);

namespace {

// Dice of their own: whether particles are drawn must not change the player's luck.
std::minstd_rand dice;
// The dice start from this seed as well, so a reset brings the same rolls again.
[[maybe_unused]] const bool resets = Frame::OnReset([] { dice.seed(1); });

float Between(Vec2 range) { return std::uniform_real_distribution<float>(0, 1)(dice) * (range.y - range.x) + range.x; }

// The value at a point of a life, between those that are spread evenly over it.
template <class T>
T Over(const std::vector<T>& values, float life, T (*mix)(T, T, float)) {
    if (values.size() < 2) return values.empty() ? T{} : values[0];
    const float at = std::clamp(life, 0.f, 1.f) * static_cast<float>(values.size() - 1);
    // Of three values, life 0.75 gives 1.5, halfway between the second and the third. At life 1
    // this stays at the second, so that `first + 1` still exists.
    const std::size_t first = std::min(static_cast<std::size_t>(at), values.size() - 2);
    return mix(values[first], values[first + 1], at - static_cast<float>(first));
}
Color Mix(Color a, Color b, float t) { return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)}; }

}  // namespace

// Each system gets a call that ends with itself. With Play in its place, those further down would
// be walked again from every level.
void ParticleSystem::ForAll(void (ParticleSystem::*call)()) {
    for (ParticleSystem* system : Object().GetComponentsInChildren<ParticleSystem>(true)) (system->*call)();
}
void ParticleSystem::Play() { ForAll(&ParticleSystem::PlayOwn); }
void ParticleSystem::Stop() { ForAll(&ParticleSystem::StopOwn); }
void ParticleSystem::Clear() { ForAll(&ParticleSystem::ClearOwn); }

double ParticleSystem::Now() const { return effect && effect->realTime ? Clock::Real() : Clock::Now(); }
bool ParticleSystem::IsPlaying() const { return effect && Now() < ended; }
// The last one may be born just before the end and live for the longest lifetime.
bool ParticleSystem::IsAlive() const { return effect && Now() < ended + effect->lifetime.y; }

void ParticleSystem::PlayOwn() {
    // The delay counts as playing, since `ended` lies ahead, so a second call doesn't start it
    // over.
    if (!effect || IsPlaying()) return;
    began = Now() + effect->delay;
    ended = effect->loop ? std::numeric_limits<double>::infinity() : began + effect->duration;
    drawn = Now();
    due = 0;
    isBursting = true;
}
// An end that has passed already stays, so a late stop doesn't lengthen IsAlive.
void ParticleSystem::StopOwn() { ended = std::min(ended, Now()); }
void ParticleSystem::ClearOwn() { particles.clear(); }

void ParticleSystem::Enabled() {
    if (playOnAwake) PlayOwn();
}
void ParticleSystem::Disabled() {
    StopOwn();
    ClearOwn();
}

void ParticleSystem::Draw(Painter& painter) {
    if (!effect || (!IsAlive() && particles.empty())) return;
    // Whatever was born longer ago than a life takes is gone.
    constexpr double Step = 1.0 / 30;
    const double now = Now();
    // After a minute unseen, with lives of up to 2 seconds, about 61 steps are caught up instead
    // of 1800.
    drawn = std::max(drawn, now - effect->lifetime.y - Step);
    while (drawn < now) {
        const double next = std::min(drawn + Step, now);
        // Advance reads `drawn` as the start of its step, so it may move on only afterwards.
        Advance(static_cast<float>(next - drawn));
        drawn = next;
    }

    // Particles in the world got the object's position at birth; the others get it here, and so
    // move along with it.
    const Transform2D origin{1, 0, 0, 1, effect->inWorld ? 0 : Object().Position().x, effect->inWorld ? 0 : Object().Position().y};
    for (const Particle& particle : particles) {
        const float life = particle.age / particle.lifetime;
        const float width = particle.size * Over(effect->sizes, life, +[](float a, float b, float t) { return Lerp(a, b, t); });
        const float height = width * particle.picture->size.y / particle.picture->size.x;
        painter.Draw(*particle.picture, origin * Transform2D::From(particle.position, particle.rotation, {1, 1}), {-width / 2, -height / 2, width, height},
                     color * Over(effect->colors, life, +Mix), {}, effect->glow ? Blend::Add : Blend::Over);
    }
}

void ParticleSystem::Advance(float seconds) {
    // With a drag of 0.5 a step of 1/30 second keeps about 0.977, and thirty of them make 0.5
    // again, so the length of the steps doesn't matter.
    const float kept = std::pow(1 - std::clamp(effect->drag, 0.f, 0.999f), seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + effect->gravity * seconds) * kept;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    // Goes before the births, so that the dead make room below `most`.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });

    if (drawn + seconds < began || drawn >= ended || effect->pictures.empty()) return;
    // Fractions carry over: a rate of 10 owes a third of a birth per full step.
    due += seconds * (emissionRate >= 0 ? emissionRate : effect->rate);
    if (std::exchange(isBursting, false)) due += static_cast<float>(effect->burst);
    // What finds no room is struck off too, or it would pile up and come out at once later.
    for (; due >= 1; due--)
        if (particles.size() < static_cast<std::size_t>(effect->most)) Bear();
}

void ParticleSystem::Bear() {
    const float angle = Between(effect->direction) * std::numbers::pi_v<float> / 180, speed = Between(effect->speed);
    const Vec2 half = effect->shape * shapeScale / 2;
    Particle particle{};
    particle.position = Vec2{Between({-half.x, half.x}), Between({-half.y, half.y})} + (effect->inWorld ? Object().Position() : Vec2{});
    particle.velocity = {std::cos(angle) * speed, std::sin(angle) * speed};
    particle.rotation = Between(effect->rotation);
    particle.spin = Between(effect->spin);
    particle.size = Between(effect->size);
    particle.lifetime = std::max(Between(effect->lifetime), 0.01f);
    // A roll may round up to 1, which would point past the last picture. Advance has seen to it
    // that there is one.
    particle.picture = effect->pictures[std::min(static_cast<std::size_t>(Between({0, 1}) * static_cast<float>(effect->pictures.size())), effect->pictures.size() - 1)];
    if (particle.picture) particles.push_back(particle);
}
