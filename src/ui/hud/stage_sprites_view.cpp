/*
 * Fades a stage object in or out, either by hand-made lists or by what was found below it on
 * waking. ChangeSpritesVisibility picks the way by manualMode and returns a sequence that isn't
 * played here. Masks and particles change during the call itself, whereas fades and switching on
 * or off wait for the sequence to run.
 */
#include "ui/hud/stage_sprites_view.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "engine/puppets/puppet.h"

REGISTER(StageSpritesView);

namespace {

template <class T>
std::vector<Ref<T>> FindBelow(const SceneObject& object) {
    // The plain pointers are turned into Refs by the range constructor.
    const std::vector<T*> found = object.GetComponentsInChildren<T>(true);
    return {found.begin(), found.end()};
}

void Play(const std::vector<Ref<ParticleSystem>>& particles, bool visible) {
    for (const Ref<ParticleSystem>& system : particles) {
        if (visible) system->Play();
        else system->Clear(), system->Stop();
    }
}

}  // namespace

// Gathered once, so children added later aren't faded by FadeAll.
void StageSpritesView::Wake() {
    _spriteRenderers = FindBelow<SpriteRenderer>(Object());
    _particlesSystems = FindBelow<ParticleSystem>(Object());
    _skeletonAnimations = FindBelow<Puppet>(Object());
}

// Masks and particles follow at once, the pictures over time.
Sequence StageSpritesView::ChangeSpritesVisibility(bool visible, float time) {
    _isHidden = !visible;
    return manualMode ? FadeListed(visible, time) : FadeAll(visible, time);
}

Sequence StageSpritesView::FadeListed(bool visible, float time) {
    Sequence fade, pictures;
    // Renderers have to be on before the fade in, and go off only after the fade out.
    if (visible && deactivateRenderers) fade.AppendCall(Bind<&StageSpritesView::SwitchRenderers>(this, true));
    for (const Ref<SpriteRenderer>& sprite : spriteList) pictures.Join(Tween::Fade(sprite, visible ? 1 : 0, time));
    fade.Append(pictures);
    // Masks work the other way round: on while the pictures are hidden.
    for (const Ref<SpriteMask>& mask : masksList) mask->SetEnabled(!visible);
    Play(particlesList, visible);
    if (!visible && deactivateRenderers) fade.AppendCall(Bind<&StageSpritesView::SwitchRenderers>(this, false));
    return fade;
}

Sequence StageSpritesView::FadeAll(bool visible, float time) {
    Sequence fade, pictures;
    // First in the sequence, as an earlier fade out ended by switching the object off.
    if (visible) fade.AppendCall(Bind<&SceneObject::SetActive>(&Object(), true));
    // Hiding runs the whole colour to transparent black, not just the alpha.
    for (const Ref<SpriteRenderer>& sprite : _spriteRenderers) pictures.Join(Tween::Tint(sprite, visible ? Color{} : Color{0, 0, 0, 0}, time));
    for (const Ref<Puppet>& figure : _skeletonAnimations) pictures.Join(Tween::Fade(figure, visible ? 1 : 0, time));
    fade.Append(pictures);
    Play(_particlesSystems, visible);
    // Last, so that the pictures can fade before the object goes.
    if (!visible) fade.AppendCall(Bind<&SceneObject::SetActive>(&Object(), false));
    return fade;
}

void StageSpritesView::SwitchRenderers(bool on) {
    for (const Ref<SpriteRenderer>& sprite : spriteList) sprite->SetEnabled(on);
}
