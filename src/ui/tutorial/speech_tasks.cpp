// Tasks that let characters speak.

#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/ui/localization.h"
#include "gameplay/characters/personality.h"
#include "gameplay/tasks/station_call.h"
#include "ui/hud/level_timer.h"
#include "ui/tutorial/speech_tooltip_controller.h"

namespace {

// Says something in a bubble: for some seconds, or until it is tapped, while the level's clock stands.
class CharacterBubble : public TreeTask {
public:
    std::string text;                 // a term
    std::vector<std::string> orElse;  // what may be said instead: one of them all, by chance
    bool pause = true;
    float time = 0;    // seconds; 0: until it is tapped
    bool allowOffscreen = false;

protected:
    void OnStart() override {
        passed = 0;
        const Personality* person = GetComponent<Personality>();
        SceneObject* anchor = person && person->transformAttacher ? person->transformAttacher.Get() : &Object();
        SpeechTooltipController* speech = SpeechTooltipController::Instance();
        bubble = speech ? speech->Play(anchor, Localization::Get(Line()), pause, time <= 0) : nullptr;
        if (bubble) bubble->isVisibleInsideView = allowOffscreen;
        if (LevelTimer* timer = LevelTimer::Instance(); timer && time <= 0) timer->Paused(speech);
    }

    TaskStatus OnUpdate() override {
        if (time > 0 && (passed += Clock::Delta()) >= time) Hide();
        return bubble && bubble->Object().IsActive() ? TaskStatus::Running : TaskStatus::Success;
    }

    void OnEnd() override {
        if (LevelTimer* timer = LevelTimer::Instance(); timer && time <= 0) timer->Unpaused(SpeechTooltipController::Instance());
        if (time > 0) Hide();
    }

private:
    const std::string& Line() const {
        const std::size_t chosen = static_cast<std::size_t>(Random::Range(0, static_cast<int>(orElse.size()) + 1));
        return chosen < orElse.size() ? orElse[chosen] : text;
    }
    void Hide() {
        if (bubble) bubble->Hide();
        bubble = nullptr;
    }

    Ref<SpeechCharTooltip> bubble;
    float passed = 0;

    DESCRIBE(CharacterBubble, (TreeTask), (text, orElse, pause, time, allowOffscreen))
};

// Somebody else says it.
class DirectedCharacterBubble : public CharacterBubble {
public:
    std::string characterName;  // tutorials know it by this name

protected:
    void OnStart() override {
        SceneObject* object = TutorialObject(characterName);
        Personality* person = object ? object->GetComponent<Personality>() : nullptr;
        if (BehaviorTree* tree = person ? person->ActiveRequestBehaviour() : nullptr) DirectTo(*tree);
        CharacterBubble::OnStart();
    }

    DESCRIBE(DirectedCharacterBubble, (CharacterBubble), (characterName))
};

REGISTER(CharacterBubble);
REGISTER(DirectedCharacterBubble);

}  // namespace
