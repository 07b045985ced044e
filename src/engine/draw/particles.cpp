#include "engine/draw/particles.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

REGISTER(ParticleEffect);
REGISTER(ParticleSystem);

void ParticleSystem::Play() {}
void ParticleSystem::Stop() {}
void ParticleSystem::Clear() {}
void ParticleSystem::Draw(Painter&) {}
void ParticleSystem::Enabled() { Renderer::Enabled(); }
void ParticleSystem::Disabled() { Renderer::Disabled(); }
void ParticleSystem::LateUpdate() {}
