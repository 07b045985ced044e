// What the states of a character's animator do besides playing their clips.

#include <algorithm>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator.h"
#include "engine/motion/animator_controller.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/behavior_tree.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/boosters/pellarin_booster_controller.h"
#include "gameplay/characters/cloth_point.h"
#include "gameplay/characters/personality.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/staff/employee.h"

namespace {

// Tracks of the figure.
constexpr int Body = 0, Hands = 1;

// The result can be null, and the states that use it check for that.
Puppet* FigureOf(const Animator& animator) {
    return animator.Object().GetComponentInChildren<Puppet>(true);
}

// Plays a movement of the figure. One that isn't looped asks to leave the state once it is over; a looped one may
// have others come in between.
class PersonSpineAnimatorController : public StateBehaviour {
public:
    std::string animationClip;
    std::vector<std::string> _animationVariants;
    bool isLooped = false;
    float animationSwitchTime = 0;  // seconds from one variant to the next

    void Enter(Animator& animator) override {
        // A trigger left over from an earlier state would end this one at once, so it is cleared
        // on the way in.
        if (!isLooped) animator.ResetTrigger("EmoteEnd");
        figure = FigureOf(animator);
        currentTime = 0;
        // This length stands when the figure or the clip is missing, so a state that isn't looped
        // still ends after one second instead of lasting for good.
        stopTime = 1;
        // A looped state keeps its count between visits, so short visits add up: with a switch
        // time of 10 seconds and two visits of 6, the variant comes 4 seconds into the second.
        if (!isLooped) newAnimationTime = 0;
        if (!figure || !figure->HasAnimation(animationClip)) {
            LogWarning(animator.Name() + " has no movement " + animationClip);
            return;
        }
        figure->ClearTracks();
        figure->Play(Body, animationClip, isLooped);
        stopTime = figure->AnimationLength(animationClip);
    }

    void Update(Animator& animator, float seconds) override {
        if (!isLooped) {
            currentTime += seconds;
            // From this moment the trigger is set on each update until the state is left.
            if (currentTime >= stopTime) animator.SetTrigger("EmoteEnd");
            return;
        }
        if (_animationVariants.empty() || !figure) return;
        newAnimationTime += seconds;
        if (newAnimationTime < animationSwitchTime) return;
        newAnimationTime = 0;
        // The variants take turns: with three of them the counter picks 0, 1, 2 and then 0 again.
        // It moves on even if the figure lacks the variant, so a missing one costs one turn and
        // doesn't block the others.
        const std::string& variant = _animationVariants[variantCounter++ % _animationVariants.size()];
        if (!figure->HasAnimation(variant)) return;
        // The variant plays once, and its completed event brings the looped clip back through
        // OnVariantEnded.
        figure->Play(Body, variant, false)->completed.Add(Bind<&PersonSpineAnimatorController::OnVariantEnded>(this));
        playsVariant = true;
    }

    void Exit(Animator&) override {
        // playsVariant tells whether the body track holds a variant with our handler on it. If the
        // state is left in the middle of one, the handler has to go, or it would later start this
        // state's clip over the movement of the next state.
        PuppetPlay* playing = figure && std::exchange(playsVariant, false) ? figure->Current(Body) : nullptr;
        if (playing) playing->completed.Remove(Bind<&PersonSpineAnimatorController::OnVariantEnded>(this));
    }

private:
    // Only looped states play variants, so the clip started here loops again.
    void OnVariantEnded() {
        playsVariant = false;
        figure->Play(Body, animationClip, isLooped);
    }

    Ref<Puppet> figure;
    float stopTime = 0, currentTime = 0;
    float newAnimationTime = 0;      // kept from one visit of the state to the next, as the counter
    unsigned variantCounter = 0;
    bool playsVariant = false;

    DESCRIBE(PersonSpineAnimatorController, (StateBehaviour), (animationClip, _animationVariants, isLooped, animationSwitchTime))
};

// Who shows a mood stands still. Its trees hear when that is over.
class PersonEmotionStateController : public StateBehaviour {
public:
    Emotion emotion = Emotion::None;

    void Enter(Animator& animator) override { Stop(animator, true); }
    void Exit(Animator& animator) override {
        // Movement is released before the trees are told, so a tree that answers "emote-end" by
        // walking isn't held back by isStopped.
        Stop(animator, false);
        const Personality* person = animator.Object().GetComponentInParents<Personality>();
        if (!person) return;
        // Each behaviour tree on the person's object gets the event, with the emotion as its
        // value, so that a tree can tell which mood has ended.
        for (BehaviorTree* tree : person->Object().GetComponents<BehaviorTree>()) tree->SendEvent("emote-end", emotion);
    }

private:
    // The controller is looked for upwards from the animator; a character without one simply has
    // nothing to stop.
    static void Stop(const Animator& animator, bool state) {
        if (MovementController* movement = animator.Object().GetComponentInParents<MovementController>()) movement->isStopped = state;
    }

    DESCRIBE(PersonEmotionStateController, (StateBehaviour), (emotion))
};

class PersonSoundStateController : public StateBehaviour {
public:
    SoundType sound = SoundType::Unknown;
    bool isLooped = false;  // only then is it heard

    void Enter(Animator&) override {
        // The loop is started under this behaviour as its owner, and Exit stops it by the same
        // owner. isLooped must not change in between, or the sound would go on after the state.
        if (isLooped) SoundFXController::StartLoop(sound, this);
    }
    void Exit(Animator&) override {
        if (isLooped) SoundFXController::StopLoop(this);
    }

    DESCRIBE(PersonSoundStateController, (StateBehaviour), (sound, isLooped))
};

// Asks to leave the state after some seconds.
class AnimatorTimingStateController : public StateBehaviour {
public:
    float timeValue = 1;

    // The countdown starts anew on each visit, so time from an interrupted visit doesn't count.
    void Enter(Animator&) override { left = timeValue; }
    void Update(Animator& animator, float seconds) override {
        left -= seconds;
        // With a timeValue of 0 the trigger is set on the first update. It is set again on later
        // updates for as long as the state lasts.
        if (left <= 0) animator.SetTrigger("EmoteEnd");
    }

private:
    float left = 0;

    DESCRIBE(AnimatorTimingStateController, (StateBehaviour), (timeValue))
};

// Shows or hides a child while the state lasts, and the figure itself if asked.
class TransformActivityStateController : public StateBehaviour {
public:
    std::string transformName;
    bool isActive = true;
    bool hideAnimator = false;

    void Enter(Animator& animator) override {
        // The child is looked up on each entry and remembered for Exit. If it is missing, neither
        // it nor the figure is switched, on entry or on exit.
        child = animator.Object().Child(transformName);
        if (!child) LogWarning("ChildEnabler error: " + animator.Name() + " is missing child named " + transformName);
        else Switch(animator, true);
    }
    void Exit(Animator& animator) override {
        if (child) Switch(animator, false);
    }

private:
    void Switch(const Animator& animator, bool lasts) {
        // With isActive true the child is shown on entry and hidden on exit; with false it is the
        // other way round. Exit doesn't restore what was there before: a child already visible
        // before a showing state is hidden after it.
        child->SetActive(isActive == lasts);
        if (Puppet* figure = hideAnimator ? FigureOf(animator) : nullptr) figure->SetEnabled(!lasts);
    }

    Ref<SceneObject> child;

    DESCRIBE(TransformActivityStateController, (StateBehaviour), (transformName, isActive, hideAnimator))
};

// The hands hold what the staff member carries.
class EmployeeHandsAnimatorController : public StateBehaviour {
public:
    std::string oneHandClip, twoHandsClip;

    void Enter(Animator& animator) override {
        figure = FigureOf(animator);
        // Forced, because the count kept from the last visit may be the same although another
        // state has cleared the hands track meanwhile.
        UpdateHands(animator.GetInteger("Items"), true);
    }
    // The count is polled on each update, so a thing picked up or put down during the state
    // changes the hands without leaving it.
    void Update(Animator& animator, float) override { UpdateHands(animator.GetInteger("Items"), false); }

private:
    void UpdateHands(int items, bool forceRedraw) {
        // The new count is stored while the old one is compared: going from 1 to 2 passes, and the
        // next update with 2 stops here. This keeps the looped clip from starting over on each
        // update.
        if (std::exchange(amountOfItems, items) == items && !forceRedraw) return;
        if (!figure) return;
        // Only one or two things have a clip. At 0, or at 3 and more, the track is cleared and the
        // hands follow the body again.
        if (items != 1 && items != 2) {
            figure->ClearTrack(Hands, 0.1f);
            return;
        }
        const std::string& clip = items == 1 ? oneHandClip : twoHandsClip;
        if (figure->HasAnimation(clip)) figure->Play(Hands, clip, true);
    }

    Ref<Puppet> figure;
    int amountOfItems = 0;

    DESCRIBE(EmployeeHandsAnimatorController, (StateBehaviour), (oneHandClip, twoHandsClip))
};

// Nothing is carried or worn while the state lasts.
class EmployeeHandsHider : public StateBehaviour {
public:
    void Enter(Animator& animator) override {
        Show(animator, false);
        // The holding pose goes as well, or the empty hands would still look as if they carried
        // something.
        if (Puppet* figure = FigureOf(animator)) figure->ClearTrack(Hands, 0.1f);
    }
    void Exit(Animator& animator) override { Show(animator, true); }

private:
    // The hands are switched as whole objects, with whatever hangs on them. At the unique slots
    // only the attached item is switched, and an empty slot is passed over.
    static void Show(const Animator& animator, bool state) {
        const Employee* employee = animator.Object().GetComponentInParents<Employee>();
        if (!employee) return;
        for (const Ref<SceneObject>& hand : employee->itemPositions) hand->SetActive(state);
        for (const auto& [slot, point] : employee->itemUniqSlots)
            if (point->attachedItem) point->attachedItem->SetActive(state);
    }

    DESCRIBE(EmployeeHandsHider, (StateBehaviour), ())
};

// The speed booster's shoes burn only while he walks.
class SpeedBonusState : public StateBehaviour {
public:
    void Enter(Animator& animator) override { Check(animator); }
    void Exit(Animator& animator) override { Check(animator); }

private:
    // Entry and exit make the same call without saying which it is, so the booster has to work out
    // from its own state whether the boots burn.
    static void Check(const Animator& animator) {
        if (auto* booster = animator.Object().GetComponentInParents<PellarinBoosterController>()) booster->FireBootsActivation();
    }

    DESCRIBE(SpeedBonusState, (StateBehaviour), ())
};

REGISTER(PersonSpineAnimatorController);
REGISTER(PersonEmotionStateController);
REGISTER(PersonSoundStateController);
REGISTER(AnimatorTimingStateController);
REGISTER(TransformActivityStateController);
REGISTER(EmployeeHandsAnimatorController);
REGISTER(EmployeeHandsHider);
REGISTER(SpeedBonusState);

}  // namespace
