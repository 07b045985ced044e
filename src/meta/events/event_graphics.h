#pragma once

#include <vector>

#include "engine/core/component.h"
#include "shared/game_event_type.h"

class CameraAnimationController;
class ParticleSystem;
class Picture;
class SpriteRenderer;
class StageSpritesView;
struct OfferPurchasedEvent;

// Dresses up the hotel while its condition holds: other pictures, things that are added, and those that make room for them.
class EventGraphics : public Component {
public:
    struct Replacement {
        Ref<SpriteRenderer> Target;
        Ref<Picture> Sprite;
        DESCRIBE(Replacement, (), (Target, Sprite))
    };

protected:
    void Enabled() override;
    virtual void OnOfferPurchased(const OfferPurchasedEvent& event);
    virtual bool IsActivateEventGraphics() const { return false; }

    void ActivateGraphics() { Dress(true); }
    void Dress(bool isDressed);

private:
    std::vector<Replacement> SpriteForReplace;
    std::vector<Ref<SceneObject>> ObjectsForActivate, ObjectsForDeactivate;
    bool _isDressed = false;

    DESCRIBE(EventGraphics, (Component), (SpriteForReplace, ObjectsForActivate, ObjectsForDeactivate))
};

// The winter dressing that an offer sells. Whoever buys it sees it go up.
class ChristmasGraphics : public EventGraphics {
protected:
    void OnOfferPurchased(const OfferPurchasedEvent& event) override;
    bool IsActivateEventGraphics() const override;

private:
    void Reveal();
    void PlayPurchaseEffect();

    Ref<StageSpritesView> _stageSprites;                        // both are found
    Ref<CameraAnimationController> _cameraAnimationController;  // if the scene leaves them out
    std::vector<Ref<ParticleSystem>> PurchasedEffect;

    DESCRIBE(ChristmasGraphics, (EventGraphics), (_stageSprites, _cameraAnimationController, PurchasedEffect))
};

// The dressing of a live event, for as long as the player is inside.
class LiveEventGraphics : public EventGraphics {
public:
    GameEventName eventName = GameEventName::None;

protected:
    void Enabled() override;
    bool IsActivateEventGraphics() const override;

private:
    void OnInsideEvent() { Dress(IsActivateEventGraphics()); }

    DESCRIBE(LiveEventGraphics, (EventGraphics), (eventName))
};
