/*
 * Draws one part of a decoration and swaps its picture when a DecorationChangedEvent names that
 * decoration. Init has to come first, since it stores the pointers from which picture, size and
 * resting place are read. A plain change goes straight to UpdateSprite; an animated one runs a
 * routine through Prepare, PlayChange and EndChange, with helper images fading over the hidden
 * icon. Separately, Live keeps an endless sway going, restarted with each new look.
 */
#include "meta/permanent_hotel/permanent_hotel_zone_item.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/config/rows.h"
#include "framework/services/sound_fx_controller.h"

REGISTER(PermanentHotelZoneItem);

namespace {

// Dark and Bright share their red, green and blue, so a tween between them moves nothing but the
// alpha.
constexpr Color Clear{1, 1, 1, 0}, Dark{1, 0.9f, 0.6f, 0}, Bright{1, 0.9f, 0.6f, 0.55f};
// ChangeTime has to outlast the sequence in PlayChange, whose last tween ends at 1.5 + 0.5 = 2
// seconds; EndChange kills whatever still runs.
constexpr float BeforeChange = 0.5f, ChangeTime = 2.5f;  // seconds
constexpr float StarsPerSecond = 100, ShinesPerSecond = 60;

}  // namespace

void PermanentHotelZoneItem::Init(const PermanentZoneConfig::DecorationType& decoration, int partOfDecoration, int currentNumberOfSkin) {
    _data = &decoration;
    _partId = partOfDecoration;
    // Points into the config, as _data does, so the decoration must outlive this item.
    _place = &decoration.ItemSettings.at(static_cast<std::size_t>(partOfDecoration));
    Object().Rect()->SetSize(_place->SizeOfItem);
    Object().Rect()->SetPivot(_place->Life.Pivot);
    _changeObjectsParent->SetActive(false);
    UpdateSprite(currentNumberOfSkin);
}

void PermanentHotelZoneItem::Enabled() { SubscribeWhileEnabled<&PermanentHotelZoneItem::OnSkinChanged>(this); }

void PermanentHotelZoneItem::OnSkinChanged(const DecorationChangedEvent& event) {
    // The event can arrive before Init, while _data is still null.
    if (!_data || event.DecorationId != _data->Id) return;
    // A stopped routine never reaches its own EndChange, so the helpers are cleared here before
    // the next change begins.
    _change.Stop();
    EndChange();
    if (event.WithAnimation) _change = StartRoutine(UpdateWithAnimation(event.SkinId));
    else UpdateSprite(event.SkinId);
}

void PermanentHotelZoneItem::UpdateSprite(int skinId) {
    _currentSkinId = skinId;
    _icon->sprite = SpriteOf(skinId);
    Live();
}

// From one end of its way to the other.
void PermanentHotelZoneItem::Live() {
    const PermanentZoneConfig::Life& life = _place->Life;
    // Moving the pivot would shift the picture, so the position makes up for it: with a width of
    // 200 and a pivot x of 0, rest lies 100 to the left.
    const Vec2 rest = _place->PositionOfItem + _place->SizeOfItem * (life.Pivot - Vec2{0.5f, 0.5f});
    _life.Kill();
    Object().Rect()->SetAnchoredPosition(rest);
    Object().SetLocalScale({1, 1});
    const bool isLiving = life.Seconds > 0 && (_currentSkinId > 0 || !life.OnlyChosen);
    Object().SetLocalRotation(isLiving ? -life.Turns : 0);
    if (!isLiving) return;
    // Seconds covers the way there and back, so one direction gets half.
    const float time = life.Seconds / 2;
    Sequence way;
    way.Insert(0, Tween::Rotate(&Object(), life.Turns, time).With(Ease::SineInOut));
    way.Insert(0, Tween::MoveAnchored(Object().Rect(), rest + Vec2{0, life.Rises}, time).With(Ease::SineInOut));
    way.Insert(0, Tween::Scale(&Object(), Vec2{1 + life.Widens, 1}, time).With(Ease::SineInOut));
    _life = way.InGameTime().Endless(Repeat::BackAndForth).Play();
}

Picture* PermanentHotelZoneItem::SpriteOf(int skinId) const {
    const PermanentZoneConfig::DecorationSet* look = At(_data->DecorationSets, skinId);
    const Ref<Picture>* sprite = look ? At(look->PartSprites, _partId) : nullptr;
    return sprite ? sprite->Get() : nullptr;
}

Routine PermanentHotelZoneItem::UpdateWithAnimation(int skinId) {
    Prepare(skinId);
    co_await Seconds(BeforeChange);
    PlayChange();
    co_await Seconds(ChangeTime);
    EndChange();
}

// The thing itself shows the new look already, should the change be broken off.
void PermanentHotelZoneItem::Prepare(int skinId) {
    // Has to be read before UpdateSprite below overwrites _currentSkinId with the new look.
    _imageChangeFrom->sprite = _glow->sprite = SpriteOf(_currentSkinId);
    _imageChangeFrom->color = {};
    _imageChangeTo->sprite = SpriteOf(skinId);
    _imageChangeTo->color = Clear;
    _glow->color = Dark;
    _glow->blend = Blend::Add;
    UpdateSprite(skinId);
    _icon->SetEnabled(false);
    for (ParticleSystem* sparks : {_starParticles.Get(), _shineParticles.Get()}) {
        sparks->emissionRate = 0;
        sparks->shapeScale = Object().Rect()->Size() * RectTransform::WorldUnit;
    }
    _changeObjectsParent->SetActive(true);
}

void PermanentHotelZoneItem::PlayChange() {
    // Each part of the decoration plays its own change, but the sound should be heard once.
    if (_partId == 0) SoundFXController::Play(SoundType::UpgradeAppear);
    _starParticles->Play();
    _shineParticles->Play();
    const auto emit = [](const Ref<ParticleSystem>& sparks, float perSecond, float time) {
        return Tween::Field(sparks, &sparks->emissionRate, perSecond, time).With(Ease::Linear);
    };
    Sequence change;
    change.Insert(0, Tween::Tint(_glow, Bright, 0.5f)).Insert(0, emit(_starParticles, StarsPerSecond, 0.5f)).Insert(0, emit(_shineParticles, ShinesPerSecond, 0.5f));
    // The glow has been at its brightest since 0.5 seconds, and takes the new shape just as the
    // two pictures start to cross.
    change.InsertCall(0.75f, Bind(this, [this] { _glow->sprite = _imageChangeTo->sprite; }));
    change.Insert(0.75f, emit(_shineParticles, 0, 0))
        .Insert(0.75f, Tween::Tint(_imageChangeFrom, Clear, 0.25f))
        .Insert(0.75f, Tween::Tint(_imageChangeTo, Color{}, 0.5f));
    change.Insert(1.5f, Tween::Tint(_glow, Dark, 0.5f)).Insert(1.5f, emit(_starParticles, 0, 0.25f));
    _changeMovement = change.InGameTime().Play();
}

void PermanentHotelZoneItem::EndChange() {
    _changeMovement.Kill();
    _icon->SetEnabled(true);
    _changeObjectsParent->SetActive(false);
}
