/*
 * Darkens the screen for tutorials and stories and leaves holes over what the player should look
 * at. Each TutorMaskObject moves and sizes one hole by tweens, while FadeController fades two
 * alphas, one for the dark outside the holes and one for inside. Draw gathers the holes anew each
 * time, so they follow their tweens without telling the controller.
 */
#include "ui/tutorial/fade_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/ui/rect_transform.h"

REGISTER(TutorMaskObject);
REGISTER(FadeController);

namespace {
constexpr float FadeTime = 0.3f;  // seconds
}

Vec2 TutorMaskObject::InitialSize{512, 512}, TutorMaskObject::StorySize{512, 512};

void TutorMaskObject::Reset(Vec2 size) {
    // The tweens go first, or they would go on changing the position and size set below.
    _tweenPosition.Kill();
    _tweenSize.Kill();
    Object().SetLocalScale({1, 1});
    Object().SetLocalPosition({});
    Object().Rect()->SetSize(size);
    // With the old target forgotten, the next one gets new tweens even if it is the same. One at
    // the origin needs no move, as the hole is already there.
    _lastTargetPosition = _lastTargetSize = {};
}

void TutorMaskObject::MoveToPosition(Vec2 position, float seconds) {
    _tweenPosition.Kill();
    _tweenPosition = Tween::MoveLocal(&Object(), position, seconds).With(Ease::SineOut).Play();
}

void TutorMaskObject::SizeToTarget(Vec2 size, float seconds, Action<> completed) {
    _tweenSize.Kill();
    _tweenSize = Tween::Resize(Object().Rect(), size, seconds).With(Ease::SineOut).OnComplete(std::move(completed)).Play();
}

void TutorMaskObject::AdjustPositionAndSize(const RectTransform& target) {
    constexpr float FollowTime = 0.6f, RoomAround = 1.5f;
    // The tween moves in the parent's space, so the target's world centre is brought into it
    // first.
    const Vec2 position = Object().Parent()->WorldTransform().Inverse().Apply(target.WorldCenter()), size = target.Size();
    // Tweens start only when the target has changed. Otherwise repeated calls would start them
    // over and the hole would lag behind.
    if (position != _lastTargetPosition) MoveToPosition(_lastTargetPosition = position, FollowTime);
    // The plain size is remembered and the enlarged one is used: a target of 100 by 40 gets a hole
    // of 150 by 60.
    if (size != _lastTargetSize) SizeToTarget((_lastTargetSize = size) * RoomAround, FollowTime);
}

void TutorMaskObject::ShowForStory() {
    MoveToPosition({}, 0.1f);
    SizeToTarget(StorySize, 1);
}

void TutorMaskObject::Hide() {
    MoveToPosition({}, FadeTime);
    // The hole is switched off only when its resizing is complete, so the way back stays visible.
    SizeToTarget(InitialSize, FadeTime, Bind<&SceneObject::SetActive>(&Object(), false));
}

void FadeController::ResizeFade() {
    const Vec2 canvas = View::Interface().Area().Size() * (1 / RectTransform::WorldUnit);
    // Both sizes are shared by all holes. A canvas 1000 wide gives 2200 for a hidden hole and 1300
    // for a story, so either reaches past the edges.
    TutorMaskObject::InitialSize = canvas * 2.2f;
    TutorMaskObject::StorySize = canvas * 1.3f;
}

void FadeController::Fade(float outside, float inside, Ease ease, float delay, Action<> completed) {
    // Two fades at once would both write the same alphas.
    _fade.Kill();
    Sequence fade;
    fade.Insert(delay, Tween::Field(this, &_outsideAlpha, outside, FadeTime).With(ease));
    fade.Insert(delay, Tween::Field(this, &_insideAlpha, inside, FadeTime).With(ease));
    // Both tweens start at the delay and run side by side, and the call comes after them: a delay
    // of 1 second calls completed after 1.3.
    _fade = fade.AppendCall(std::move(completed)).Play();
}

void FadeController::ShowForStory() { Fade(1, 0.5f, Ease::SineOut); }

// The half-dark of a story that was told before becomes the dark around the holes, without a blink.
void FadeController::ShowForObjectMask() {
    // After a story the alphas are 1 and 0.5. Outside starts from 0.5 and goes to 0.7, while
    // inside clears to 0.
    if (_insideAlpha > 0) _outsideAlpha = _insideAlpha;
    Fade(0.7f, 0, Ease::SineInOut);
}

void FadeController::Hide(float delay) { Fade(0, 0, Ease::SineOut, delay, Bind<&FadeController::OnHidden>(this)); }

void FadeController::OnHidden() {
    // Holes are switched off too, so that old ones don't appear when the controller is next shown.
    for (TutorMaskObject* hole : Object().GetComponentsInChildren<TutorMaskObject>()) hole->Object().SetActive(false);
    Object().SetActive(false);
}

void FadeController::Draw(Painter& painter, const Transform2D&, Color tint) {
    std::vector<Painter::Hole> holes;
    for (const TutorMaskObject* hole : Object().GetComponentsInChildren<TutorMaskObject>())
        holes.push_back({hole->Object().WorldTransform(), hole->Object().Rect()->LocalBox()});
    // The tint's alpha scales both darknesses, so the whole fade follows the transparency it is
    // drawn with.
    painter.Darken((color * tint).WithAlpha(_outsideAlpha * tint.a), _insideAlpha * tint.a, holes);
}
