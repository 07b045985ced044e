#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "engine/motion/tween.h"

class SpriteRenderer;
struct DecorationChangedEvent;
struct DecorationChoosedStateChanged;

// Shows a thing of the hotel as the player has chosen it, or as he tries it out. It beats while its looks are compared.
class DecorationView : public Component {
public:
    int PartId = 0;  // which thing, in the hotel's table of decorations

protected:
    void Enabled() override;
    void Disabled() override;

    virtual void ShowSkin(int /*skinId*/) {}

private:
    void OnSkinChanged(const DecorationChangedEvent& event);
    void OnDecorationChoosed(const DecorationChoosedStateChanged& event);
    void StopPulse();

    Tween anim;
    Vec2 startSize{1, 1};

    DESCRIBE(DecorationView, (Component), (PartId))
};

// One drawing of the thing, if its look has such a one.
class DecorationPartController : public DecorationView {
public:
    int PartSpriteIdInSet = 0;  // among the drawings of each look

protected:
    void ShowSkin(int skinId) override;

private:
    Ref<SpriteRenderer> _renderer;  // on its own object unless set

    DESCRIBE(DecorationPartController, (DecorationView), (PartSpriteIdInSet, _renderer))
};

// For looks that are more than drawings: an object for each. One may serve several looks.
class DecorationSkinObjectActivate : public DecorationView {
public:
    std::vector<Ref<SceneObject>> GOPerSkin;

protected:
    void ShowSkin(int skinId) override;

    DESCRIBE(DecorationSkinObjectActivate, (DecorationView), (GOPerSkin))
};
