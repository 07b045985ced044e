/*
 * Leads three bare window types through UIManager and checks the order of their events, their
 * timing, the pause and who gets the back key and taps. The fixture writes the templates these
 * windows are made from and creates the manager afterwards. A listener turns window events into
 * sentences in a shared list, and Heard() empties it, so an expectation covers what has happened
 * since the last call. Several waits lie just before or after the end of a transition: appearing
 * takes between 0.1 and 0.15, hiding between 0.18 and 0.25.
 */
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/draw/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "world.h"

namespace {

class FirstWindow : public BaseWindow {
    DESCRIBE(FirstWindow, (BaseWindow), ())
};
class SecondWindow : public BaseWindow {
    DESCRIBE(SecondWindow, (BaseWindow), ())
};
class ThirdWindow : public BaseWindow {
    DESCRIBE(ThirdWindow, (BaseWindow), ())
};
// Makes the class known by its name, which the fixture's templates use as the key of a component.
REGISTER(FirstWindow);
REGISTER(SecondWindow);
REGISTER(ThirdWindow);

// Shared by the whole file, because the listener writes to it from a static method. The fixture
// clears it, so nothing is left from the test before.
std::vector<std::string> heard;

class Listener : public Tracked {
public:
    Listener() {
        EventsController::Subscribe<&Listener::OnAppear>(this);
        EventsController::Subscribe<&Listener::OnFullyVisible>(this);
        EventsController::Subscribe<&Listener::OnShowed>(this);
        EventsController::Subscribe<&Listener::OnDisappeared>(this);
        EventsController::Subscribe<&Listener::OnHide>(this);
        EventsController::Subscribe<&Listener::OnStartHiding>(this);
    }

private:
    void OnAppear(const WindowAppearEvent& event) { Say(event.windowState, "appears"); }
    void OnFullyVisible(const WindowFullyVisibleEvent& event) { Say(event.windowState, "is fully visible"); }
    void OnShowed(const WindowShowedEvent& event) { Say(event.windowState, "is shown"); }
    void OnDisappeared(const WindowsDissapearedEvent& event) { Say(event.windowState, "disappears"); }
    void OnHide(const WindowHideEvent& event) { Say(event.windowState, "is hidden"); }
    void OnStartHiding(const WindowStartHidingEvent& event) {
        // Soft hiding is left out, so a window that is merely covered by another one adds no line.
        if (!event.isSoftHidding) Say(event.windowState, "starts hiding");
    }
    static void Say(const WindowStateController* window, const std::string& what) { heard.push_back(window->GetComponent<BaseWindow>()->GetType().name + " " + what); }
};

}  // namespace

class WindowsTest : public WorldTest {
protected:
    WindowsTest() {
        WriteData("templates/ui/MainGameCanvas.json", R"({"components": {"Canvas": {}, "MainGameCanvas": {}}, "children": [{"name": "windows", "field": "mainUiTransform", "box": [0, 0, 1920, 1080]}]})");
        // From "First" and "ShopWindow" it makes First.json with a component FirstWindow of the
        // type ShopWindow. The settings go into the state controller as they are, so they must be
        // the inside of a JSON object or empty.
        const auto window = [&](const std::string& name, const std::string& type, const std::string& settings) {
            WriteData("templates/windows/" + name + ".json", R"({"box": [0, 0, 800, 600], "components": {")" + name + R"(Window": {"Type": ")" + type + R"("}, "WindowStateController": {)" + settings +
                            R"(}}, "children": [{"name": "close", "field": "closeButton", "box": [0, 0, 90, 90]}]})");
        };
        window("First", "ShopWindow", "");
        // The one window of the three that stops the clock.
        window("Second", "SettingsWindow", R"("WithPause": true)");
        window("Third", "PlayWindow", "");
        // Templates already loaded would hide the files just written. The destructor forgets them
        // again, so that the next test doesn't get these windows.
        Templates::Forget();
        SceneObject::Create("manager").AddComponent<UIManager>();
        heard.clear();
    }
    ~WindowsTest() override { Templates::Forget(); }

    // Hands the list over and leaves an empty one in a single step.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    Listener listener;
};

TEST_F(WindowsTest, ShowsAndHidesInOrderAndInTime) {
    FirstWindow* window = UIManager::Show<FirstWindow>();
    // Showing an open window returns the same object and must not call the setup again.
    EXPECT_EQ(UIManager::Show<FirstWindow>([](FirstWindow&) { ADD_FAILURE() << "an open window was set up again"; }), window);
    EXPECT_THAT(Heard(), testing::ElementsAre("FirstWindow appears"));
    // Hiding is ignored while the window still appears; the events below go on as if it hadn't
    // been asked.
    window->GetComponent<WindowStateController>()->Hide();  // not yet
    Run(0.1);
    EXPECT_THAT(Heard(), testing::IsEmpty());
    Run(0.05);
    EXPECT_THAT(Heard(), testing::ElementsAre("FirstWindow is fully visible", "FirstWindow is shown"));
    window->closeButton->Invoke();
    EXPECT_THAT(Heard(), testing::ElementsAre("FirstWindow starts hiding", "FirstWindow disappears"));
    // A window no longer counts as open from the moment it starts hiding, though its object lives
    // on until it is hidden.
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    Run(0.18);
    EXPECT_THAT(Heard(), testing::IsEmpty());
    Run(0.07);
    EXPECT_THAT(Heard(), testing::ElementsAre("FirstWindow is hidden"));
    EXPECT_FALSE(Scenes::FindFirst<FirstWindow>());
}

TEST_F(WindowsTest, DataAloneCanAddAWindowAndAButtonForIt) {
    // Adds a value to the enum by data, so the window can use the plain BaseWindow and needs no
    // class of its own.
    WriteData("kinds.json", R"({"WindowsEnum": ["NewsWindow"]})");
    WriteData("templates/windows/news.json", R"({"components": {"BaseWindow": {"Type": "NewsWindow"}, "WindowStateController": {}}})");
    WriteData("templates/news_button.json", R"({"components": {"WindowOpener": {"window": "NewsWindow"}}})");
    // The template names just the opener; the button has to come along with it.
    const auto* button = Instantiate("news_button").GetComponent<Button>();
    ASSERT_TRUE(button);
    button->onClick();
    button->onClick();  // it is open already
    Run(0.2);
    EXPECT_EQ(UIManager::HowManyActiveWindows(), 1);
    EXPECT_EQ(EnumName(UIManager::CurrentWindowState()->Type()), "NewsWindow");
}

TEST_F(WindowsTest, AnyOfSeveralWindowsMayCloseFirst) {
    UIManager::Show<FirstWindow>();
    auto* second = UIManager::Show<SecondWindow>();
    UIManager::Show<ThirdWindow>();
    EXPECT_EQ(Clock::Scale(), 0);
    Run(0.2);
    // The middle one of three goes first. The third stays in front and the first stays open, while
    // the pause ends with the window that asked for it.
    second->GetComponent<WindowStateController>()->Hide();
    EXPECT_EQ(UIManager::CurrentWindowState()->Type(), WindowsEnum::PlayWindow);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
    Run(0.3);
    EXPECT_EQ(Clock::Scale(), 1);

    // The back key closes the one in front, and then the next one.
    EventsController::Fire(EscapeButtonClicked{});
    EXPECT_EQ(UIManager::CurrentWindowState()->Type(), WindowsEnum::ShopWindow);
    Run(0.3);
    EventsController::Fire(EscapeButtonClicked{});
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    Run(0.3);
}

TEST_F(WindowsTest, TheBackKeyClosesOnlyTheFrontOneOfTwoOpenedAtOnce) {
    UIManager::Show<FirstWindow>();
    UIManager::Show<ThirdWindow>();
    Run(0.2);
    EventsController::Fire(EscapeButtonClicked{});
    // Both windows could hear the key, but one press may close just one of them; the first must
    // come back and be the current one.
    EXPECT_EQ(UIManager::CurrentWindowState()->Type(), WindowsEnum::ShopWindow);

    // Closed itself before it is fully back, it no longer hears the key.
    Run(0.05);
    UIManager::CurrentWindowState()->Hide();
    Heard();
    // 0.05 + 0.1 is still less than hiding takes, so neither window can report being hidden. A
    // line here could come only from the interrupted return, which must not finish.
    Run(0.1);
    EXPECT_THAT(Heard(), testing::IsEmpty());
}

// The start screen opens windows on its own canvas, behind those of the managers.
TEST_F(WindowsTest, ACoveredWindowCatchesNoTaps) {
    UIManager::Show<FirstWindow>();
    Run(0.2);
    SceneObject& canvas = SceneObject::Create("start screen");
    // Puts this canvas behind the manager's, where the first window, though covered, would catch
    // the taps if it still took part.
    canvas.AddComponent<Canvas>().sortingOrder = -1;
    auto* second = UIManager::Show<SecondWindow>(canvas.Rect());
    Run(0.2);
    // Finds what a finger would hit at the middle of the close button, so anything lying over the
    // button shows up as a different object.
    const auto tapped = [](const BaseWindow& window) { return Pointing::ElementAt(View::Interface().WorldToScreen(window.closeButton->Object().Position())); };
    EXPECT_EQ(tapped(*second), &second->closeButton->Object());
    second->closeButton->Invoke();
    Run(0.3);
    const auto* first = Scenes::FindFirst<FirstWindow>();
    EXPECT_EQ(tapped(*first), &first->closeButton->Object());
}

TEST_F(WindowsTest, AReopenedWindowStillPausesWhenTheOldOneIsGone) {
    auto* old = UIManager::Show<SecondWindow>();
    Run(0.2);
    old->closeButton->Invoke();
    // Opened while the old one is still hiding, so both exist for a moment. When the old one is
    // gone, it must not end the pause that the new one needs.
    UIManager::Show<SecondWindow>();
    Run(0.5);
    EXPECT_EQ(Clock::Scale(), 0);
    UIManager::ForceHideAll();
    Run(0.5);
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(WindowsTest, AllCanBeClosedAtOnceEvenWhileTheyAppear) {
    UIManager::Show<FirstWindow>();
    Run(0.2);
    UIManager::Show<SecondWindow>();
    bool isDone = false;
    UIManager::ForceHideAll(Bind(nullptr, [&] { isDone = true; }));
    // The callback has run before ForceHideAll returns, without a frame in between. The second
    // window is caught while it appears, and its pause has to go with it.
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    // Opened in the same frame as the clearing, the new window must not be swept away by what is
    // left of it.
    UIManager::Show<ThirdWindow>();
    Run(0.5);
    EXPECT_EQ(UIManager::CurrentWindowState()->Type(), WindowsEnum::PlayWindow);
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(WindowsTest, AWindowMayGoWithItsScene) {
    // The window hangs on an object of the scene, so loading the next one destroys it without
    // Hide. The manager must drop it from its count all the same.
    UIManager::Show<FirstWindow>(&SceneObject::Create("place").AddComponent<RectTransform>());
    Run(0.2);
    WriteData("scenes/Next.json", R"({"objects": []})");
    Scenes::Load("Next");
    Run(0.1);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}
