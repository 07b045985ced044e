/*
 * Looks for a due notification on each update while its plate is hidden, and slides it in, so a
 * second one stays in NotificationService until the first has left. Show and Leave share the tween
 * _way, the end time and the flag _isLeaving. The plate itself tells whether the banner is free:
 * it is switched off only when the way back is complete.
 */
#include "platform/notification_banner.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "platform/notification_service.h"

REGISTER(NotificationBanner);

namespace {
constexpr double ReadingTime = 5;  // seconds
constexpr float Height = 260, MoveTime = 0.3f;
}  // namespace

void NotificationBanner::Wake() {
    Object().KeepOverScenes();
    _place = plate->AnchoredPosition();
    tap->Add(Bind<&NotificationBanner::Leave>(this));
}

void NotificationBanner::Update() {
    if (!plate->Object().IsActiveSelf()) {
        if (const std::optional<LocalNotification> due = NotificationService::TakeDue()) Show(due->title, due->body);
    } else if (!_isLeaving && Clock::Real() >= _end) {
        Leave();
    }
}

void NotificationBanner::Show(const std::string& headline, const std::string& message) {
    title->SetText(headline);
    body->SetText(message);
    plate->Object().SetActive(true);
    plate->SetAnchoredPosition(_place + Vec2{0, Height});
    _way = Tween::MoveAnchored(plate, _place, MoveTime).Play();
    // The time runs from the start of the way in, so the 5 seconds include the slide.
    _end = Clock::Real() + ReadingTime;
    _isLeaving = false;
}

// A tap may come while it is still on its way in.
void NotificationBanner::Leave() {
    // A second tap, or the time running out after a tap, must not start the way back anew. Show
    // clears the flag again.
    if (std::exchange(_isLeaving, true)) return;
    // The way in may still be running; without this, two tweens would move the plate in opposite
    // directions.
    _way.Kill();
    _way = Tween::MoveAnchored(plate, _place + Vec2{0, Height}, MoveTime).OnComplete(Bind<&SceneObject::SetActive>(&plate->Object(), false)).Play();
}
