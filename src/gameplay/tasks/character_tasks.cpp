// Tasks that let characters show a mood, and what hangs over them.

#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/personality.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/request.h"
#include "gameplay/tasks/station_call.h"

namespace {

// Plays a mood, and waits until the animator says that it is over.
class SetEmotion : public TreeTask {
public:
    std::string TargetName;  // somebody whom tutorials know by this name, instead of the tree's own character
    ::Emotion emotion = ::Emotion::None;
    bool instantAction = false;  // doesn't wait

protected:
    // The person is looked up once and reused by later runs while the reference holds. An instant
    // action returns before it subscribes to anything, and OnEnd has to match that.
    void OnStart() override {
        if (!person) person = FindPerson();
        triggerSet = false;
        complete = instantAction;
        if (instantAction) return;
        Tree().AddHandler("emote-end", Bind<&SetEmotion::OnEmoteEnd>(this));
        EventsController::Subscribe<Game_Clear, &SetEmotion::OnGameClear>(this);
    }

    // The mood is played in the first update, when the handlers from OnStart are already in place.
    // An instant action comes through here too: it plays the mood and succeeds in the same update.
    // If nobody was found, there is nothing to wait for.
    TaskStatus OnUpdate() override {
        if (!std::exchange(triggerSet, true)) {
            if (person) person->PlayEmote(emotion);
            else complete = true;
        }
        return complete ? TaskStatus::Success : TaskStatus::Running;
    }

    void OnEnd() override {
        // Still incomplete here means that the task was cut short, so the animator is told to
        // leave the mood. An instant action counts as complete, and its mood plays on.
        if (!complete && person && person->animator) person->animator->SetTrigger("EmoteEnd");
        if (instantAction) return;
        Tree().RemoveHandler("emote-end", Bind<&SetEmotion::OnEmoteEnd>(this));
        EventsController::Unsubscribe<Game_Clear, &SetEmotion::OnGameClear>(this);
    }

private:
    // Without a name the search starts at the tree's own object and includes its children. With
    // one, the Personality must sit on the named object itself.
    Personality* FindPerson() const {
        if (TargetName.empty()) return Object().GetComponentInChildren<Personality>(true);
        SceneObject* target = TutorialObject(TargetName);
        return target ? target->GetComponent<Personality>() : nullptr;
    }
    // The end of another mood, or an event without arguments, leaves the task waiting.
    void OnEmoteEnd(const TreeArguments& arguments) { complete = !arguments.empty() && arguments[0].To<::Emotion>() == emotion; }
    // Ends the wait when the game is cleared, even if the animator hasn't reported. As the task is
    // then complete, OnEnd sends no "EmoteEnd".
    void OnGameClear() { complete = true; }

    Ref<Personality> person;
    bool triggerSet = false, complete = false;

    DESCRIBE(SetEmotion, (TreeTask), (emotion, instantAction, TargetName))
};

// Shows an icon over the character, or hides what hangs there.
class EnableBubble : public TreeTask {
public:
    TreeValue<std::string> IconName;
    bool IsShow = true;

protected:
    // Hiding needs neither the icon nor the location, so it is dealt with first.
    void OnStart() override {
        Personality* person = GetComponent<Personality>();
        if (!person) return;
        if (!IsShow) {
            if (person->attachedBubble) person->attachedBubble->HideBubble();
            return;
        }
        const LocationConfig* location = LocationConfig::Instance();
        if (!location) return;
        const auto icon = location->assistIcons.find(IconName.Get());
        // Checked before a view is taken, so a wrong name costs a log entry and no bubble.
        if (icon == location->assistIcons.end()) return Log::Error(location, "there is no " + IconName.Get() + " among the assistIcons");
        // The view is taken under the Hostess role, whoever the character is.
        RequestBubbleView* view = RequestBubbleView::Take(HotelPosition::Hostess);
        if (!view) return;
        person->attachedBubble = view;
        view->ShowBubbleCustom(person->transformAttacher, icon->second, CustomBubble::None);
    }

    DESCRIBE(EnableBubble, (TreeTask), (IconName, IsShow))
};

class SetBubbleVisible : public TreeTask {
public:
    TreeValue<bool> isVisible;

protected:
    // Fails if the character has no request. A request without a bubble is a success with nothing
    // to change.
    TaskStatus OnUpdate() override {
        const Personality* person = GetComponent<Personality>();
        if (!person || !person->request) return TaskStatus::Failure;
        if (person->attachedBubble) person->attachedBubble->BubbleImagesVisibility(isVisible.Get());
        return TaskStatus::Success;
    }

    DESCRIBE(SetBubbleVisible, (TreeTask), (isVisible))
};

REGISTER(SetEmotion);
REGISTER(EnableBubble);
REGISTER(SetBubbleVisible);

}  // namespace
