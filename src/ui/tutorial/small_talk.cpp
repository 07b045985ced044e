// What the staff say at work: a short line now and then, where no wish hangs.

#include <string>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/staff/employee.h"
#include "profile/progress_node.h"
#include "ui/tutorial/speech_tooltip_controller.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

constexpr float UntilFirst = 14, Pause = 24, Shown = 2.4f;  // seconds
constexpr float NextTry = 0.5f;                              // if the moment didn't suit
constexpr int QuietLevels = 3;                               // of the first hotel: there others explain things

constexpr struct {
    HotelPosition who;
    const char* name;
} speakers[] = {{HotelPosition::Pellarin, "Veruvo"}, {HotelPosition::Hostess, "Wendy"}};

// Whatever size it has on its way in or out.
Box AreaOf(const SceneObject& element) {
    const RectTransform& rect = *element.Rect();
    const Vec2 size = rect.Size() * RectTransform::WorldUnit, corner = element.Position() - size * rect.Pivot();
    return {corner.x, corner.y, size.x, size.y};
}

bool IsOverWish(const SpeechCharTooltip& speech) {
    const Box area = AreaOf(speech.Object());
    for (const auto& [role, pool] : RequestBubbleView::Pools) {
        if (!pool) continue;
        for (const SceneObject* bubble : pool->Object().Children())
            if (bubble->IsActive() && area.Overlaps(AreaOf(*bubble))) return true;
    }
    return false;
}

bool IsWalking(const Employee& speaker) {
    const auto* movement = speaker.GetComponent<MovementController>();
    return movement && movement->CurrentSpeed() > 0;
}

class SmallTalk : public Component {
public:
    // For trees: one of SpeechTab/Ghost_1 and so on, at once or never.
    void Say(SceneObject* who, std::string name) {
        if (SpeechCharTooltip* said = Begin(HeadOf(who), FindLine("SpeechTab/" + name, lines++))) StartRoutine(End(said));
    }

protected:
    void Enabled() override {
        SubscribeWhileEnabled<SessionStartedEvent, &SmallTalk::OnLevelStarted>(this);
        SubscribeWhileEnabled<GameFinishedEvent, &SmallTalk::OnLevelEnded>(this);
        SubscribeWhileEnabled<GameForceQuitEvent, &SmallTalk::OnLevelEnded>(this);
        SubscribeWhileEnabled<TutorActionStart, &SmallTalk::OnLessonStarted>(this);
    }

private:
    void OnLevelStarted() {
        const ::GameProgressStats& progress = ProgressNode::GameProgressStats();
        talk.Stop();
        if (progress.LocationIndex > 0 || progress.LocationTotalLevel >= QuietLevels) talk = StartRoutine(Talk(progress.LocationTotalLevel));
    }
    void OnLevelEnded() {
        talk.Stop();
        if (line) line->Hide();
    }

    // Which may hold the game, and point at what lies behind the line.
    void OnLessonStarted() {
        if (line) line->Object().SetActive(false);
    }

    // Each level begins with another line.
    Routine Talk(int number) {
        for (float rest = UntilFirst;; rest = Pause) {
            co_await Seconds(rest);
            while (!TalkNow(number++)) co_await Seconds(NextTry);
            co_await End(line);
        }
    }

    // They take turns. Whoever has a wish overhead or carries the line off is passed over.
    bool TalkNow(int number) {
        const auto& [who, name] = speakers[static_cast<std::size_t>(number) % std::size(speakers)];
        const std::string hotel = EnumName(LocationConfig::Instance()->hotelName);
        const std::string text = FindLine("SmallTalkTab/" + hotel + "_" + name, number / static_cast<int>(std::size(speakers)));
        const Employee* speaker = Employee::Find(who);
        line = speaker && !IsWalking(*speaker) ? Begin(speaker->transformAttacher, text) : nullptr;
        return line;
    }

    // Terms are numbered from 1. After the last comes the first again.
    static std::string FindLine(const std::string& terms, int number) {
        const auto term = [&](int i) { return terms + "_" + std::to_string(i + 1); };
        int count = 0;
        while (Localization::Has(term(count))) count++;
        return count == 0 ? "" : Localization::Get(term(number % count));
    }

    static SceneObject* HeadOf(SceneObject* who) {
        if (!who) return nullptr;
        if (const auto* person = who->GetComponent<BehaviorableEntity>(); person && person->transformAttacher) return person->transformAttacher;
        if (const auto* station = who->GetComponent<PlayableEntity>(); station && station->targetMark) return station->targetMark;
        return who;
    }

    // None if there is something more important.
    static SpeechCharTooltip* Begin(SceneObject* who, const std::string& text) {
        SpeechTooltipController* speech = SpeechTooltipController::Instance();
        if (!speech || !who || text.empty() || TutorialWindow::IsActive() || UIManager::IsAnyWindowOpened()) return nullptr;
        SpeechCharTooltip* bubble = speech->Play(who, text, false, false);
        if (!IsOverWish(*bubble)) return bubble;
        bubble->Object().SetActive(false);
        return nullptr;
    }

    // Sooner if it gets under a wish, where nobody can read it.
    Routine End(Ref<SpeechCharTooltip> bubble) {
        constexpr float Look = 0.2f;  // seconds
        for (float time = 0; time < Shown && bubble && bubble->Object().IsActive() && !IsOverWish(*bubble); time += Look) co_await Seconds(Look);
        if (bubble && bubble->Object().IsActive()) bubble->Hide();
    }

    Ref<SpeechCharTooltip> line;  // that the staff said last
    RoutineHandle talk;
    int lines = 0;  // of others, so far

    DESCRIBE(SmallTalk, (Component), (Say))
};

REGISTER(SmallTalk);

}  // namespace
