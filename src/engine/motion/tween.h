#pragma once

#include <cmath>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/bind.h"
#include "engine/core/describe.h"
#include "engine/core/geometry.h"

class RectTransform;
class SceneObject;

// How a movement speeds up and slows down.
enum class Ease { Linear, QuadOut, CubicOut, SineOut, SineInOut };
DESCRIBE_ENUM(Ease, Linear, QuadOut, CubicOut, SineOut, SineInOut)

float Eased(Ease ease, float share);

// What an endless or repeated tween does after each round.
enum class Repeat { Restart, BackAndForth };

// Brings a value to a target over time. It is built unstarted and runs once it is played, alone or in a sequence:
//
//     Tween::Fade(group, 1, 0.3f).Play();
//     pulse = Tween::Scale(&Object(), 1.1f, 0.15f).With(Ease::Linear).Endless(Repeat::BackAndForth).Play();
//
// The value it starts from is read when it begins to move. It runs on real time unless told otherwise. Once the object
// of a step is gone, it ends without a word, with all that would have followed; a step that was made without an object
// only takes its time. A Tween is a handle: copies mean the same movement.
class Tween {
public:
    Tween() = default;  // none

    // Places. Targets are in the space that the name says.
    static Tween Move(SceneObject* object, Vec2 world, float seconds);
    static Tween MoveLocal(SceneObject* object, Vec2 local, float seconds);
    static Tween MoveAnchored(RectTransform* rect, Vec2 position, float seconds);
    static Tween MoveAnchoredX(RectTransform* rect, float x, float seconds);
    // Along a smooth curve through points of the world, always at the same speed before easing.
    static Tween Path(SceneObject* object, std::span<const Vec2> world, float seconds);
    static Tween Jump(SceneObject* object, float height, float seconds);  // up and back to where it stood

    // Shapes.
    static Tween Scale(SceneObject* object, float scale, float seconds);
    static Tween Scale(SceneObject* object, Vec2 scale, float seconds);
    static Tween Punch(SceneObject* object, Vec2 scale, float seconds);  // grows by so much and springs back
    static Tween Rotate(SceneObject* object, float degrees, float seconds);  // 720 turns it twice
    static Tween Resize(RectTransform* rect, Vec2 size, float seconds);

    // Looks: of canvas groups, images, texts, sprites and puppets, by pointer or reference.
    template <class Target>
    static Tween Fade(const Target& target, float alpha, float seconds) {
        auto* object = Pointer(target);
        if constexpr (requires { object->alpha; }) return Field(object, object ? &object->alpha : nullptr, alpha, seconds);
        else return Field(object, object ? &object->color.a : nullptr, alpha, seconds);
    }
    template <class Target>
    static Tween Tint(const Target& target, Color color, float seconds) {
        auto* object = Pointer(target);
        return Field(object, object ? &object->color : nullptr, color, seconds);
    }
    template <class Target>
    static Tween Fill(const Target& image, float amount, float seconds) {
        auto* object = Pointer(image);
        return Field(object, object ? &object->fillAmount : nullptr, amount, seconds);
    }

    // A number, point or colour that the owner holds.
    static Tween Field(const Tracked* owner, float* field, float target, float seconds);
    static Tween Field(const Tracked* owner, Vec2* field, Vec2 target, float seconds);
    static Tween Field(const Tracked* owner, Color* field, Color target, float seconds);

    // A number with a setter, whole or not:
    //     Tween::Value(this, [this] { return shown; }, [this](int gold) { ShowGold(gold); }, 500, 1.5f)
    template <class Get, class Set>
    static Tween Value(const Tracked* owner, Get get, Set set, double target, float seconds) {
        using Number = std::decay_t<std::invoke_result_t<Get>>;
        return Changing(owner, [get = std::move(get)] { return static_cast<double>(get()); }, [set = std::move(set)](double value) {
            if constexpr (std::is_integral_v<Number>) set(static_cast<Number>(std::llround(value)));
            else set(static_cast<Number>(value));
        }, target, seconds);
    }

    Tween& With(Ease ease);                 // QuadOut unless set
    Tween& Delay(float seconds);
    Tween& Id(std::string id);
    Tween& InGameTime(bool on = true);      // stands still while the game is paused
    Tween& Times(int rounds, Repeat repeat = Repeat::Restart);
    Tween& Endless(Repeat repeat = Repeat::Restart);
    Tween& OnStart(Action<> action);        // after the delay
    Tween& OnComplete(Action<> action);

    // Starts it; one that takes no time completes inside this call. Does nothing to one that has been played or
    // belongs to a sequence.
    Tween& Play();
    bool IsRunning() const;  // played and not yet at its end

    // Four ways to end it early.
    void Complete();          // jumps to its end and calls its callbacks
    void CompleteSilently();  // jumps to its end without them
    void Kill();              // stops where it is
    static void KillAll(std::string_view id);

protected:
    friend class Sequence;
    explicit Tween(std::shared_ptr<class TweenStep> step) : step(std::move(step)) {}

    template <class T>
    static T* Pointer(T* target) { return target; }
    template <class T>
    static T* Pointer(const Ref<T>& target) { return target; }
    static Tween Changing(const Tracked* owner, std::function<double()> get, std::function<void(double)> set, double target, float seconds);

    std::shared_ptr<TweenStep> step;
};

// Tweens, pauses and calls on one timeline. Sequences can be part of others: the outermost one's clock and id count.
//
//     Sequence show;
//     show.Append(Tween::Fade(group, 1, 0.2f)).Join(Tween::Scale(&Object(), 1, 0.2f)).AppendCall(Bind<&Window::Shown>(this));
//     show.Play();
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(Tween tween);                  // after everything so far
    Sequence& Join(Tween tween);                    // together with what was appended last
    Sequence& Insert(float seconds, Tween tween);   // at that time after the start
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCall(Action<> action);
    Sequence& InsertCall(float seconds, Action<> action);

    float Length() const;  // of one round
};
