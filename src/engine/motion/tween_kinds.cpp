// What tweens can change.

#include <algorithm>
#include <numbers>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/motion/tween_step.h"
#include "engine/ui/rect_transform.h"

namespace {

// Change picks one of these by the type of its value, so a new type needs its own. Doubles are
// mixed as doubles, because a float holds whole numbers exactly only up to 2^24.
double Between(double a, double b, float share) { return a + (b - a) * share; }
float Between(float a, float b, float share) { return Lerp(a, b, share); }
Vec2 Between(Vec2 a, Vec2 b, float share) { return Lerp(a, b, share); }
Color Between(Color a, Color b, float share) {
    return {Lerp(a.r, b.r, share), Lerp(a.g, b.g, share), Lerp(a.b, b.b, share), Lerp(a.a, b.a, share)};
}

// Moves something that a living object has. Getters and setters run only while it lives.
template <class V>
class Change : public MovingStep {
public:
    // Keeps the id and not the object, so a tween does not prolong its target's life.
    Change(const Tracked& target, V to, float seconds, std::function<V()> get, std::function<void(V)> set)
        : target(target.Id()), to(to), get(std::move(get)), set(std::move(set)) {
        length = seconds;
    }

private:
    // GoTo and Show ask this before they touch the value. The raw pointers inside the getters and
    // setters rely on it.
    bool TargetLives() const override { return Tracked::Find(target) != nullptr; }
    // Runs once, after the delay. Later rounds start from this same value, even if something else
    // has changed it meanwhile.
    void Begin() override { from = get(); }
    // At the end the target itself is set, because the mixed value may miss it by a rounding
    // error.
    void Set(float share) override { set(share == 1 ? to : Between(from, to, share)); }

    ObjectId target;
    V from{}, to;
    std::function<V()> get;
    std::function<void(V)> set;
};

template <class V, class Get, class Set>
std::shared_ptr<TweenStep> To(const Tracked* target, V to, float seconds, Get get, Set set) {
    // A pause in its place keeps the timing of a sequence and still makes its calls. The getter
    // and setter, which may hold a null pointer, are dropped unused.
    if (!target) return std::make_shared<PauseStep>(seconds);
    return std::make_shared<Change<V>>(*target, to, seconds, get, set);
}

// Only the owner's life is checked, so the field must live as long as the owner does.
template <class V>
std::shared_ptr<TweenStep> ToField(const Tracked* owner, V* field, V to, float seconds) {
    return To(owner, to, seconds, [=] { return *field; }, [=](V value) { *field = value; });
}

// Leaves a place or size, and comes back to it.
class Excursion : public MovingStep {
public:
    // way turns a share into the part of farthest that is reached. It has to give 0 at both ends
    // for the object to come home, and it shapes the movement by itself, hence the linear ease.
    Excursion(SceneObject* object, Vec2 farthest, float seconds, Vec2 (SceneObject::*get)() const, void (SceneObject::*set)(Vec2), float (*way)(float))
        : object(object), farthest(farthest), get(get), set(set), way(way) {
        length = seconds;
        ease = Ease::Linear;
    }

private:
    bool TargetLives() const override { return object != nullptr; }
    void Begin() override { home = (object->*get)(); }
    // Reckoned from home each time, so rounding errors do not add up. A jump of 40 at share 0.25
    // is at 4 * 0.25 * 0.75 = 0.75 of its height, which is 30.
    void Set(float share) override { (object->*set)(home + farthest * way(share)); }

    Ref<SceneObject> object;
    Vec2 home, farthest;
    Vec2 (SceneObject::*get)() const;
    void (SceneObject::*set)(Vec2);
    float (*way)(float);
};

std::shared_ptr<TweenStep> ThereAndBack(SceneObject* object, Vec2 farthest, float seconds, Vec2 (SceneObject::*get)() const, void (SceneObject::*set)(Vec2), float (*way)(float)) {
    if (!object) return std::make_shared<PauseStep>(seconds);
    return std::make_shared<Excursion>(object, farthest, seconds, get, set, way);
}

// A smooth curve through points, at constant speed.
class PathStep : public MovingStep {
public:
    // The points are copied, since a span does not own them and the caller's may be gone when the
    // step begins.
    PathStep(SceneObject* object, std::span<const Vec2> through, float seconds) : object(object), points(through.begin(), through.end()) { length = seconds; }

private:
    static constexpr int PiecesPerSection = 10;

    bool TargetLives() const override { return object != nullptr; }

    void Begin() override {
        const Vec2 start = object->Position();
        // The path starts where the object stands, unless its first point is already there.
        // Without points it is this one place, with no sections.
        if (points.empty() || Distance(points[0], start) > 1e-4f) points.insert(points.begin(), start);
        // The length of the curve up to each piece, measured in straight lines. Three points make
        // two sections, so 21 entries.
        distances = {0};
        for (int i = 1; i <= PiecesPerSection * Sections(); i++)
            distances.push_back(distances.back() + Distance(At(i - 1), At(i)));
    }

    void Set(float share) override {
        const float distance = share * distances.back();
        // Looks up the piece in which the distance lies. With distances 0, 2 and 5, share 0.5
        // means 2.5: piece 1, and (2.5 - 2) / (5 - 2) = 0.17 of the way through it. The entry
        // found is greater than the distance and the one before it is not, so the divisor is above
        // zero.
        const auto next = std::upper_bound(distances.begin(), distances.end(), distance);
        if (next == distances.end()) return object->SetPosition(points.back());
        const int piece = static_cast<int>(next - distances.begin()) - 1;
        object->SetPosition(At(static_cast<float>(piece) + (distance - distances[piece]) / (*next - distances[piece])));
    }

    int Sections() const { return static_cast<int>(points.size()) - 1; }

    // Catmull-Rom; beyond its ends the curve goes on as it came.
    Vec2 At(float pieces) const {
        if (Sections() == 0) return points[0];
        // The end of the curve belongs to the last section: with two sections, piece 20 gives
        // section 1 and t = 1, not a section 2 that has no points.
        const int section = std::min(static_cast<int>(pieces / PiecesPerSection), Sections() - 1);
        const float t = pieces / PiecesPerSection - static_cast<float>(section);
        const Vec2 b = points[section], c = points[section + 1];
        const Vec2 a = section > 0 ? points[section - 1] : b * 2 - c;
        const Vec2 d = section + 2 <= Sections() ? points[section + 2] : c * 2 - b;
        // At t = 0 this gives b and at t = 1 it gives c, so the curve passes through the points
        // themselves.
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
    }

    Ref<SceneObject> object;
    std::vector<Vec2> points;
    std::vector<float> distances;  // from the start to each tenth of a section
};

}  // namespace

Tween Tween::Move(SceneObject* object, Vec2 world, float seconds) {
    return Tween(To(object, world, seconds, [=] { return object->Position(); }, [=](Vec2 place) { object->SetPosition(place); }));
}

Tween Tween::MoveLocal(SceneObject* object, Vec2 local, float seconds) {
    return Tween(To(object, local, seconds, [=] { return object->LocalPosition(); }, [=](Vec2 place) { object->SetLocalPosition(place); }));
}

Tween Tween::MoveAnchored(RectTransform* rect, Vec2 position, float seconds) {
    return Tween(To(rect, position, seconds, [=] { return rect->AnchoredPosition(); }, [=](Vec2 place) { rect->SetAnchoredPosition(place); }));
}

Tween Tween::MoveAnchoredX(RectTransform* rect, float x, float seconds) {
    // Reads y anew each time, so that something else can move the object up or down meanwhile.
    return Tween(To(rect, x, seconds, [=] { return rect->AnchoredPosition().x; }, [=](float now) { rect->SetAnchoredPosition({now, rect->AnchoredPosition().y}); }));
}

Tween Tween::Path(SceneObject* object, std::span<const Vec2> world, float seconds) {
    if (!object) return Tween(std::make_shared<PauseStep>(seconds));
    return Tween(std::make_shared<PathStep>(object, world, seconds));
}

Tween Tween::Jump(SceneObject* object, float height, float seconds) {
    return Tween(ThereAndBack(object, {0, height}, seconds, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition,
                              [](float share) { return 4 * share * (1 - share); }));
}

Tween Tween::Scale(SceneObject* object, float scale, float seconds) { return Scale(object, Vec2{scale, scale}, seconds); }

Tween Tween::Scale(SceneObject* object, Vec2 scale, float seconds) {
    return Tween(To(object, scale, seconds, [=] { return object->LocalScale(); }, [=](Vec2 now) { object->SetLocalScale(now); }));
}

Tween Tween::Punch(SceneObject* object, Vec2 scale, float seconds) {
    // The sine of a rounded pi is not quite 0, and the scale would stay slightly off after the
    // punch.
    return Tween(ThereAndBack(object, scale, seconds, &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                              [](float share) { return share == 1 ? 0 : std::sin(share * std::numbers::pi_v<float>); }));
}

Tween Tween::Rotate(SceneObject* object, float degrees, float seconds) {
    // The degrees are mixed as plain numbers, without seeking the shorter way: from 350 to 10 it
    // turns back through 340.
    return Tween(To(object, degrees, seconds, [=] { return object->LocalRotation(); }, [=](float now) { object->SetLocalRotation(now); }));
}

Tween Tween::Resize(RectTransform* rect, Vec2 size, float seconds) {
    return Tween(To(rect, size, seconds, [=] { return rect->SizeDelta(); }, [=](Vec2 now) { rect->SetSizeDelta(now); }));
}

Tween Tween::Field(const Tracked* owner, float* field, float target, float seconds) { return Tween(ToField(owner, field, target, seconds)); }
Tween Tween::Field(const Tracked* owner, Vec2* field, Vec2 target, float seconds) { return Tween(ToField(owner, field, target, seconds)); }
Tween Tween::Field(const Tracked* owner, Color* field, Color target, float seconds) { return Tween(ToField(owner, field, target, seconds)); }

// Value comes through here: its setter gets a double and rounds it if the number is whole.
Tween Tween::Changing(const Tracked* owner, std::function<double()> get, std::function<void(double)> set, double target, float seconds) {
    return Tween(To(owner, target, seconds, std::move(get), std::move(set)));
}
