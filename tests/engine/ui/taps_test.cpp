// Which element gets a tap.

#include <SDL.h>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "world.h"

namespace {

// A canvas with buttons that note their names when they are tapped.
class TapsTest : public WorldTest {
protected:
    // The canvas object already exists here, because members are initialized before the body runs.
    TapsTest() {
        Screen::SetSize(1920, 1080);
        canvas.AddComponent<Canvas>();
    }

    // The position counts from the parent, so nested boxes at {0, 0} lie on top of each other. The
    // order of the calls matters, since a later sibling lies above an earlier one.
    SceneObject& AddBox(const std::string& name, SceneObject& parent, Vec2 position, Vec2 size = {100, 100}) {
        SceneObject& object = SceneObject::Create(name, &parent);
        RectTransform& rect = object.AddComponent<RectTransform>();
        rect.SetSize(size);
        rect.SetAnchoredPosition(position);
        return object;
    }

    Button& AddButton(const std::string& name, SceneObject& parent, Vec2 position, Vec2 size = {100, 100}) {
        Button& button = AddBox(name, parent, position, size).AddComponent<Button>();
        // The name is captured by value because the handler runs long after this call has
        // returned.
        button.Add(Bind(&button, [this, name] { tapped.push_back(name); }));
        return button;
    }

    // Canvas points count from the middle of the 1920 x 1080 screen, so the canvas point {0, 0} is
    // the screen point {960, 540}. Another screen size in the constructor would need another
    // offset here.
    static Vec2 OnScreen(Vec2 canvasPoint) { return canvasPoint + Vec2{960, 540}; }

    void Tap(Vec2 canvasPoint) {
        Input::TouchBegins(0, OnScreen(canvasPoint));
        Input::TouchEnds(0);  // however short, it is seen in two frames
        RunFrame();
        RunFrame();
    }

    // The names that a tap at a point adds.
    std::vector<std::string> TappedBy(Vec2 canvasPoint) {
        // Without this, names from earlier taps in the same test would be in the result too.
        tapped.clear();
        Tap(canvasPoint);
        return tapped;
    }

    SceneObject& canvas = SceneObject::Create("canvas");
    std::vector<std::string> tapped;
};

using Names = std::vector<std::string>;

// Counts its clicks without being a button, to show that overriding Clicked is enough to receive
// them.
class ClickReceiver : public Component {
public:
    int clicks = 0;

protected:
    void Clicked(const PointerEvent&) override { clicks++; }

    DESCRIBE(ClickReceiver, (Component), ())
};
REGISTER(ClickReceiver);

}  // namespace

TEST_F(TapsTest, TheTopmostOneGetsIt) {
    AddButton("lower", canvas, {0, 0});
    Button& upper = AddButton("upper", canvas, {50, 0});
    // The lower button spans x from -50 to 50 and the upper one from 0 to 100. So -40 hits only
    // the lower one, 20 lies on both, and 300 on neither.
    EXPECT_EQ(TappedBy({-40, 0}), Names{"lower"});
    EXPECT_EQ(TappedBy({20, 0}), Names{"upper"});
    EXPECT_EQ(TappedBy({300, 0}), Names{});

    upper.interactable = false;  // still swallows it
    EXPECT_EQ(TappedBy({20, 0}), Names{});
    upper.Object().SetActive(false);
    EXPECT_EQ(TappedBy({20, 0}), Names{"lower"});
    upper.Object().SetActive(true);
    upper.Object().SetLocalScale({0, 0});  // nothing is left of it
    EXPECT_EQ(TappedBy({20, 0}), Names{"lower"});
}

TEST_F(TapsTest, ACanvasWithAnOrderOfItsOwnGoesBeforeLaterSiblings) {
    SceneObject& raised = AddBox("raised", canvas, {0, 0});
    AddButton("finger", raised, {0, 0});
    AddButton("window", canvas, {0, 0});
    // Without an order of its own, the finger loses to the window, because its parent comes
    // earlier among the siblings.
    EXPECT_EQ(TappedBy({0, 0}), Names{"window"});

    Canvas& own = raised.AddComponent<Canvas>();
    own.overrideSorting = true;
    own.sortingOrder = 11;
    EXPECT_EQ(TappedBy({0, 0}), Names{"finger"});
    own.sortingOrder = -1;
    EXPECT_EQ(TappedBy({0, 0}), Names{"window"});
}

TEST_F(TapsTest, GroupsDecideWhatIsBelowThem) {
    AddButton("behind", canvas, {0, 0});
    SceneObject& group = AddBox("group", canvas, {0, 0});
    AddButton("inside", group, {0, 0});
    CanvasGroup& rule = group.AddComponent<CanvasGroup>();
    EXPECT_EQ(TappedBy({0, 0}), Names{"inside"});
    // A group that isn't interactable still catches the tap, so neither the button inside nor the
    // one behind hears of it. Only without blocksRaycasts does the tap fall through.
    rule.interactable = false;
    EXPECT_EQ(TappedBy({0, 0}), Names{});
    rule.blocksRaycasts = false;
    EXPECT_EQ(TappedBy({0, 0}), Names{"behind"});
}

TEST_F(TapsTest, ADragScrollsAndTakesTheTapFromTheButton) {
    SceneObject& view = AddBox("view", canvas, {0, 0}, {200, 300});
    view.AddComponent<Mask>();
    SceneObject& content = AddBox("content", view, {0, 0}, {200, 900});
    AddButton("row", content, {0, 0}, {200, 100});
    AddButton("hidden row", content, {0, 300}, {200, 100});
    // The view is added last, when its content is already there to be scrolled.
    ScrollView& scroll = view.AddComponent<ScrollView>();
    EXPECT_EQ(TappedBy({0, 0}), Names{"row"});
    // The view reaches from y = -150 to 150, while the hidden row lies between 250 and 350.
    EXPECT_EQ(TappedBy({0, 300}), Names{});  // the mask cuts it off

    tapped.clear();
    const float before = scroll.VerticalPosition();
    Input::TouchBegins(0, OnScreen({0, 0}));
    RunFrame();
    // The finger goes up by 100 in five steps with a frame after each, so the view sees a drag and
    // not a single jump. It stays on the view, so the missing tap is due to the drag and not to
    // leaving the row.
    for (int y = 20; y <= 100; y += 20) {
        Input::TouchMoves(0, OnScreen({0, static_cast<float>(y)}));
        RunFrame();
    }
    Input::TouchEnds(0);
    RunFrame();
    EXPECT_TRUE(tapped.empty());
    const float dragged = scroll.VerticalPosition();
    // Dragging upwards moves towards the end of the content, which makes the position smaller.
    // Rolling the wheel by 1 goes the other way.
    EXPECT_LT(dragged, before);
    Pointing::Roll(OnScreen({0, 0}), 1);  // the mouse wheel
    Run(0.5);
    EXPECT_GT(scroll.VerticalPosition(), dragged);
}

TEST_F(TapsTest, ATapCountsWhereItBeganAndEnded) {
    Button& button = AddButton("play", canvas, {0, 0});
    Input::TouchBegins(0, OnScreen({0, 0}));
    RunFrame();
    EXPECT_TRUE(button.IsPressed());
    Input::TouchMoves(0, OnScreen({300, 0}));
    // The move and the end come between the same two frames, so the button must notice that the
    // finger left it even though no frame ran in between.
    Input::TouchEnds(0);
    RunFrame();
    RunFrame();
    EXPECT_FALSE(button.IsPressed());
    EXPECT_TRUE(tapped.empty());
}

TEST_F(TapsTest, ASceneThatIsBeingLeftTakesNone) {
    WriteData("scenes/next.json", R"({"objects": []})");
    // The canvas has to outlive the change of scene, or there would be no button left to ask
    // afterwards.
    canvas.KeepOverScenes();
    const Button& button = AddButton("play", canvas, {0, 0});
    Input::TouchBegins(0, OnScreen({0, 0}));
    RunFrame();
    Input::TouchEnds(0);
    // The load is requested before the frame that would see the finger lifted. The press is
    // dropped without a tap, and the last check shows that the button works again in the next
    // scene.
    Scenes::Load("next");
    RunFrame();
    EXPECT_TRUE(tapped.empty());
    EXPECT_FALSE(button.IsPressed());
    EXPECT_EQ(TappedBy({0, 0}), Names{"play"});
}

TEST_F(TapsTest, AnyComponentMayReceiveClicks) {
    auto& tile = AddBox("tile", canvas, {0, 0}).AddComponent<ClickReceiver>();
    // The picture covers the whole tile and doesn't handle clicks, so the tap has to reach its
    // parent, and only once.
    AddBox("picture", tile.Object(), {0, 0});
    Tap({0, 0});
    EXPECT_EQ(tile.clicks, 1);
}

TEST_F(TapsTest, HandlersStandInTheirOrderAndAsOftenAsTheyWereAdded) {
    Button& button = AddBox("button", canvas, {0, 0}).AddComponent<Button>();
    int first = 0, second = 0;
    const Action<> one = Bind(&button, [&] { first++; }), two = Bind(&button, [&] { second++; });
    button.AddOnce(one);
    button.AddOnce(one);
    button.Add(two);
    button.Add(two);
    button.Invoke();
    // AddOnce ignores a handler that is already there, while Add takes it twice, so one call of
    // Invoke gives 1 and 2.
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 2);
    // This replaces the whole list, both copies of the second handler included, so the tap adds
    // just one: 2 + 1 = 3.
    button.SetOnly(two);
    Tap({0, 0});
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 3);
}

TEST_F(TapsTest, AToggleTellsItsHandlersOnlyWhatIsNew) {
    Toggle& toggle = AddBox("toggle", canvas, {0, 0}).AddComponent<Toggle>();
    std::vector<bool> heard;
    toggle.onValueChanged.Add(Bind(&toggle, [&](bool on) { heard.push_back(on); }));
    toggle.SetOn(true);
    toggle.SetOn(true);
    Tap({0, 0});
    toggle.SetOnSilently(true);
    // The first SetOn is heard as true and the repeated one not at all. The tap switches the
    // toggle off, heard as false, and the silent change back on isn't heard.
    EXPECT_EQ(heard, (std::vector<bool>{true, false}));
}

TEST_F(TapsTest, ASliderFollowsTheFinger) {
    Slider& slider = AddBox("slider", canvas, {0, 0}, {200, 40}).AddComponent<Slider>();
    slider.maxValue = 10;
    slider.wholeNumbers = true;
    Input::TouchBegins(0, OnScreen({-50, 0}));
    RunFrame();
    // The slider spans x from -100 to 100, so -50 is a quarter of the way: 0.25 * 10 = 2.5,
    // rounded to 3.
    EXPECT_EQ(slider.Value(), 3);
    // The finger is now far outside in both directions. The slider still follows it, and the value
    // stops at the maximum.
    Input::TouchMoves(0, OnScreen({500, 300}));
    RunFrame();
    EXPECT_EQ(slider.Value(), 10);
}

TEST_F(TapsTest, ADropdownClosesOnAChoiceAndOnATapBesideIt) {
    SceneObject& box = AddBox("choice", canvas, {0, 0}, {300, 80});
    // The caption has to exist before the dropdown is added, which takes it up as the text that
    // shows the choice.
    AddBox("caption", box, {0, 0}, {280, 60}).AddComponent<Text>();
    AddButton("behind the list", canvas, {0, -200}, {300, 80});
    Dropdown& choice = box.AddComponent<Dropdown>();
    choice.SetOptions({"Gold", "Gems", "Keys"});
    int heard = -1;
    choice.onValueChanged.Add(Bind(&choice, [&](int value) { heard = value; }));

    Tap({0, 0});
    Tap({0, -160});  // the second row
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(choice.caption->GetText(), "Gems");
    Tap({0, 0});
    Tap({700, 300});
    // The tap beside the list only closed it, and the choice didn't go through to a button either.
    // The next tap reaches the button, which shows that nothing of the list is left in the way.
    EXPECT_TRUE(tapped.empty());
    EXPECT_EQ(TappedBy({0, -200}), Names{"behind the list"});
}

TEST_F(TapsTest, AFieldTakesWhatIsTypedUntilATapElsewhere) {
    // Gives a new field the focus, types into it, taps elsewhere and types again. What comes after
    // the second tap must not show up in the result.
    const auto typed = [&](InputField::Kind kind, int limit, const char* letters) {
        SceneObject& box = AddBox("field", canvas, {0, 0}, {300, 80});
        AddBox("text", box, {0, 0}, {280, 60}).AddComponent<Text>();
        InputField& field = box.AddComponent<InputField>();
        field.kind = kind;
        field.characterLimit = limit;
        Tap({0, 0});
        InputField::Type(letters);
        Tap({700, 300});
        InputField::Type("lost");
        // The fields are made at the same place, so a finished one has to get out of the way of
        // the next.
        box.SetActive(false);
        return field.GetText();
    };
    EXPECT_EQ(typed(InputField::Kind::Any, 0, "Lena <b>"), "Lena <b>");
    // The limit counts letters and not bytes, as each of these takes two in UTF-8. A limit of 0
    // means none.
    EXPECT_EQ(typed(InputField::Kind::Any, 3, "Жанна"), "Жан");
    // A minus counts only at the front, and the letter and the point are dropped. The other kind
    // of number keeps its first point and drops the second.
    EXPECT_EQ(typed(InputField::Kind::WholeNumber, 0, "-1a2.5-"), "-125");
    EXPECT_EQ(typed(InputField::Kind::Number, 0, "1.2.5"), "1.25");
}

TEST_F(TapsTest, CollidersAreFoundNearestFirst) {
    const auto add = [](const char* name, float y) -> Collider2D& {
        SceneObject& object = SceneObject::Create(name);
        object.SetLocalPosition({0, y});
        return object.AddComponent<BoxCollider2D>();
    };
    // The two boxes overlap at the origin, and the one with the smaller y is in front.
    Collider2D& back = add("back", 0.2f);
    Collider2D& front = add("front", -0.2f);
    auto& triangle = SceneObject::Create("triangle").AddComponent<PolygonCollider2D>();
    triangle.points = {{1, 0}, {3, 0}, {3, 2}};

    const auto at = [](Vec2 world) { return View::Main().WorldToScreen(world); };
    EXPECT_EQ(Pointing::ColliderAt(at({0, 0})), &front);
    EXPECT_EQ(Pointing::CollidersAt(at({0, 0})).size(), 2u);
    front.SetEnabled(false);
    EXPECT_EQ(Pointing::ColliderAt(at({0, 0})), &back);
    EXPECT_EQ(Pointing::ColliderAt(at({2.5f, 0.5f})), &triangle);
    // This point lies in the triangle's bounding box but above its slanted side, which is at y =
    // 0.5 where x = 1.5.
    EXPECT_EQ(Pointing::ColliderAt(at({1.5f, 1.5f})), nullptr);
}

TEST_F(TapsTest, ATouchKnowsWhetherItBeganOverTheInterface) {
    AddButton("pause", canvas, {0, 0});
    Input::TouchBegins(0, OnScreen({0, 0}));
    Input::TouchBegins(1, OnScreen({400, 0}));
    RunFrame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_TRUE(Input::PressBegan());
    EXPECT_TRUE(Pointing::IsOverInterface(Input::Touches()[0]));
    EXPECT_FALSE(Pointing::IsOverInterface(Input::Touches()[1]));
}

TEST_F(TapsTest, TheFirstFingerIsNumber0WhateverTheDeviceCallsIt) {
    const auto report = [](Uint32 type, SDL_FingerID finger) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = finger;
        // SDL gives finger positions as parts of the window, with y counted from the top. So 0.25
        // becomes 0.25 * 1920 = 480 across and 0.75 * 1080 = 810 up.
        event.tfinger.x = 0.25f;
        event.tfinger.y = 0.25f;
        Input::Handle(event);
        RunFrame();
    };
    report(SDL_FINGERDOWN, 7001);
    EXPECT_TRUE(Input::PressBegan());
    EXPECT_EQ(Input::PointerPosition(), Vec2(480, 810));
    report(SDL_FINGERDOWN, 7002);
    EXPECT_EQ(Input::Touches().back().id, 1);
    report(SDL_FINGERUP, 7001);
    // The first finger has been lifted, so its number is free again. The new finger counts as the
    // start of a press although 7002 is still down.
    report(SDL_FINGERDOWN, 7003);
    EXPECT_TRUE(Input::PressBegan());
}
