#include "platform/notification_banner.h"

#include <limits>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/tween.h"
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
    tap->Add(Bind<&NotificationBanner::Leave>(this));
}

void NotificationBanner::Update() {
    if (!plate->Object().IsActiveSelf()) {
        if (const std::optional<LocalNotification> due = NotificationService::TakeDue()) Show(due->title, due->body);
    } else if (Clock::Real() >= _end) {
        Leave();
    }
}

void NotificationBanner::Show(const std::string& headline, const std::string& message) {
    title->SetText(headline);
    body->SetText(message);
    plate->Object().SetActive(true);
    const Vec2 place = plate->AnchoredPosition();
    plate->SetAnchoredPosition(place + Vec2{0, Height});
    Tween::MoveAnchored(plate, place, MoveTime).Play();
    _end = Clock::Real() + ReadingTime;
}

void NotificationBanner::Leave() {
    if (_end == std::numeric_limits<double>::infinity()) return;
    _end = std::numeric_limits<double>::infinity();
    Tween::MoveAnchored(plate, plate->AnchoredPosition() + Vec2{0, Height}, MoveTime).OnComplete(Bind<&NotificationBanner::Hide>(this)).Play();
}

void NotificationBanner::Hide() {
    plate->SetAnchoredPosition(plate->AnchoredPosition() - Vec2{0, Height});
    plate->Object().SetActive(false);
}
