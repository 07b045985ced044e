#pragma once

#include <vector>

#include "engine/core/component.h"

class ParticleSystem;
class Puppet;
class Sequence;
class SpriteMask;
class SpriteRenderer;

// A part of the hotel that fades away where it would be in the way, such as the plants in front.
class StageSpritesView : public Component {
public:
    // Not yet started.
    Sequence ChangeSpritesVisibility(bool visible, float time);
    bool IsHidden() const { return _isHidden; }

protected:
    void Wake() override;

private:
    Sequence FadeListed(bool visible, float time);
    Sequence FadeAll(bool visible, float time);
    void SwitchRenderers(bool on);

    bool manualMode = true;  // only what is listed, instead of everything below
    std::vector<Ref<SpriteRenderer>> spriteList;
    std::vector<Ref<SpriteMask>> masksList;
    std::vector<Ref<ParticleSystem>> particlesList;
    bool deactivateRenderers = false;

    bool _isHidden = false;
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    std::vector<Ref<ParticleSystem>> _particlesSystems;
    std::vector<Ref<Puppet>> _skeletonAnimations;

    DESCRIBE(StageSpritesView, (Component), (manualMode, spriteList, masksList, particlesList, deactivateRenderers))
};
