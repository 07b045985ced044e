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

void TutorMaskObject::Reset() {
    _tweenPosition.Kill();
    _tweenSize.Kill();
    Object().SetLocalScale({1, 1});
    Object().SetLocalPosition({});
    Object().Rect()->SetSize(InitialSize);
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
    const Vec2 position = Object().Parent()->WorldTransform().Inverse().Apply(target.WorldCenter()), size = target.Size();
    if (position != _lastTargetPosition) MoveToPosition(_lastTargetPosition = position, FollowTime);
    if (size != _lastTargetSize) SizeToTarget((_lastTargetSize = size) * RoomAround, FollowTime);
}

void TutorMaskObject::ShowForStory() {
    MoveToPosition({}, 0.1f);
    SizeToTarget(StorySize, 1);
}

void TutorMaskObject::Hide() {
    MoveToPosition({}, FadeTime);
    SizeToTarget(InitialSize, FadeTime, Bind<&SceneObject::SetActive>(&Object(), false));
}

void FadeController::ResizeFade() {
    const Vec2 canvas = View::Interface().Area().Size() * (1 / RectTransform::WorldUnit);
    TutorMaskObject::InitialSize = canvas * 2.2f;
    TutorMaskObject::StorySize = canvas * 1.3f;
}

void FadeController::Fade(Tween& running, float& alpha, float target, float seconds, Ease ease, Action<> completed) {
    running.Kill();
    if (alpha == target) return completed();
    running = Tween::Field(this, &alpha, target, seconds).With(ease).OnComplete(std::move(completed)).Play();
}

void FadeController::ShowForStory() {
    TweenOutsideAlpha(1, FadeTime, Ease::SineOut);
    TweenInsideAlpha(0.5f, FadeTime, Ease::SineOut);
}

void FadeController::ShowForObjectMask() {
    TweenOutsideAlpha(0.7f, FadeTime, Ease::SineInOut);
    TweenInsideAlpha(0, FadeTime, Ease::SineInOut);
}

void FadeController::Hide() {
    TweenOutsideAlpha(0, FadeTime, Ease::SineOut);
    TweenInsideAlpha(0, FadeTime, Ease::SineOut);
}

void FadeController::Draw(Painter& painter, const Transform2D&, Color tint) {
    std::vector<Painter::Hole> holes;
    for (const TutorMaskObject* hole : Object().GetComponentsInChildren<TutorMaskObject>())
        holes.push_back({hole->Object().WorldTransform(), hole->Object().Rect()->LocalBox()});
    painter.Darken((color * tint).WithAlpha(_outsideAlpha * tint.a), _insideAlpha * tint.a, holes);
}
