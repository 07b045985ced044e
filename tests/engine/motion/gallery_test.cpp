// The gallery of everything that moves: tests/data/scenes/gallery.json.

#include "engine/base/files.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "world.h"

namespace {

// Goes to and fro, and looks where it goes.
class Stroller : public Component {
public:
    float speed = 1;

protected:
    // The way is measured from where the scene put the object, so its place is kept before the
    // first move.
    void Start() override { start = Object().Position().x; }
    void Update() override {
        // The place follows from the clock alone, so it doesn't depend on the length of the
        // frames. gone runs from 0 to 1.8 and its second half is folded back: at 1.2 the stroller
        // stands 1.8 - 1.2 = 0.6 from its start and faces left.
        const float way = 0.9f, gone = std::fmod(speed * static_cast<float>(Clock::Now()), 2 * way);
        GetComponent<Puppet>()->facesLeft = gone > way;
        Object().SetPosition({start + (gone > way ? 2 * way - gone : gone), Object().Position().y});
    }

private:
    float start = 0;

    DESCRIBE(Stroller, (Component), (speed))
};
REGISTER(Stroller);

// Each child shows the tween that it is named after.
class TweenParade : public Component {
public:
    SceneObject* At(const char* name) const { return Object().Child(name); }

protected:
    void Start() override {
        // Back and forth without end, so with 1 s each way everything is where it began after
        // every 2 s. The test below counts on that.
        const auto show = [](Tween tween) { tween.Endless(Repeat::BackAndForth).Play(); };
        const auto sprite = [&](const char* name) { return At(name)->GetComponent<SpriteRenderer>(); };
        // Path takes places in the world, so the points are reckoned from where the child stands:
        // up to the middle, then down to 1 beside the start.
        const Vec2 from = At("path")->Position(), points[] = {from + Vec2{0.5f, 0.5f}, from + Vec2{1, 0}};
        show(Tween::Move(At("move"), At("move")->Position() + Vec2{1, 0}, 1));
        show(Tween::Path(At("path"), points, 1).With(Ease::SineInOut));
        show(Tween::Jump(At("jump"), 0.5f, 1));
        show(Tween::Scale(At("scale"), 1.2f, 1));
        show(Tween::Punch(At("punch"), {0.4f, 0.2f}, 1));
        show(Tween::Rotate(At("rotate"), 360, 1).With(Ease::Linear));
        show(Tween::Fade(sprite("fade"), 0, 1));
        show(Tween::Tint(sprite("tint"), {1, 0.4f, 0.4f, 1}, 1));

        // The panel is not a child of the parade, so it is looked up in the whole scene.
        SceneObject* panel = Scenes::FindObject("panel");
        show(Tween::Fade(panel->GetComponent<CanvasGroup>(), 0.3f, 1));
        show(Tween::Fill(panel->GetComponent<Image>(), 0, 1));
        show(Tween::MoveAnchored(panel->Rect(), {820, 430}, 1));
        show(Tween::Resize(panel->Rect(), {160, 160}, 1));
    }

    DESCRIBE(TweenParade, (Component), ())
};
REGISTER(TweenParade);

}  // namespace

class GalleryTest : public WorldTest {
protected:
    GalleryTest() {
        // The root must be set before the load, which looks for the scene beneath it.
        Resources::SetRoot("tests/data");
        Scenes::Load("gallery");
        RunFrame();
    }
};

TEST_F(GalleryTest, EverythingMoves) {
    // Gives a list of numbers for each name. Every child of "tweens" needs a SpriteRenderer, and
    // none may be called like one of the four panel entries, which would overwrite it.
    const auto look = [] {
        std::map<std::string, std::vector<float>> seen;
        for (SceneObject* one : Scenes::FindObject("tweens")->Children()) {
            const Transform2D& place = one->WorldTransform();
            const Color color = one->GetComponent<SpriteRenderer>()->color;
            seen[one->Name()] = {place.a, place.b, place.x, place.y, color.g, color.a};
        }
        const SceneObject* panel = Scenes::FindObject("panel");
        seen["group"] = {panel->GetComponent<CanvasGroup>()->alpha};
        seen["fill"] = {panel->GetComponent<Image>()->fillAmount};
        seen["anchored"] = {panel->Rect()->AnchoredPosition().y};
        seen["size"] = {panel->Rect()->Width()};
        return seen;
    };
    RunFrame();
    const auto atFirst = look();
    Run(0.4);
    const auto later = look();
    // One differing number is enough to count as moved, since most tweens touch only some of those
    // in the list.
    for (const auto& [name, values] : atFirst) EXPECT_NE(values, later.at(name)) << name;
    // 0.4 + 1.6 = 2 s, the full round.
    Run(1.6);  // there and back
    const auto atLast = look();
    // The margin grows with the value, because large ones move further in a frame: 0.1 for a value
    // of 0, but 4.4 for one of 430.
    for (const auto& [name, values] : atFirst)
        for (std::size_t i = 0; i < values.size(); i++) EXPECT_NEAR(values[i], atLast.at(name)[i], 0.1f + 0.01f * std::abs(values[i])) << name;
}
