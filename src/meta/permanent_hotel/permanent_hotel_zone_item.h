#pragma once

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "framework/config/permanent_hotel_config.h"

class Image;
class ParticleSystem;
class Picture;
struct DecorationChangedEvent;

// One drawn part of a decoration in a zone. A look that was just obtained takes the old one's place in a shower of sparks.
class PermanentHotelZoneItem : public Component {
public:
    void Init(const PermanentZoneConfig::DecorationType& decoration, int partOfDecoration, int currentNumberOfSkin);

protected:
    void Enabled() override;

private:
    void OnSkinChanged(const DecorationChangedEvent& event);
    void UpdateSprite(int skinId);
    void Live();
    Picture* SpriteOf(int skinId) const;  // or none
    Routine UpdateWithAnimation(int skinId);
    void Prepare(int skinId);
    void PlayChange();
    void EndChange();

    Ref<Image> _icon;
    Ref<SceneObject> _changeObjectsParent;  // what only the change needs
    Ref<Image> _imageChangeFrom, _imageChangeTo, _glow;
    Ref<ParticleSystem> _starParticles, _shineParticles;

    const PermanentZoneConfig::DecorationType* _data = nullptr;
    const PermanentZoneConfig::ItemSettings* _place = nullptr;
    int _partId = 0;
    int _currentSkinId = -1;
    RoutineHandle _change;
    Tween _changeMovement, _life;

    DESCRIBE(PermanentHotelZoneItem, (Component), (_icon, _changeObjectsParent, _imageChangeFrom, _imageChangeTo, _glow, _starParticles, _shineParticles))
};
