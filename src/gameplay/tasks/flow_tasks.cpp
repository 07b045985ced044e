// Tasks that wait for something, in any tree of the game.

#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/core/log.h"
#include "framework/windows/ui_manager.h"

namespace {

// Waits for an event of its tree. One that came while the task wasn't running counts for its next run, unless the tree
// begins anew.
class ObserveEvent : public TreeTask {
public:
    std::string eventName;
    TreeValue<Value> storedValue1, storedValue2, storedValue3;  // get what came with it

protected:
    void OnStart() override {
        if (std::exchange(subscribed, true)) return;
        Tree().AddHandler(eventName, Bind<&ObserveEvent::OnEvent>(this));
    }
    TaskStatus OnUpdate() override {
        if (eventName.empty()) return TaskStatus::Failure;
        return triggered ? TaskStatus::Success : TaskStatus::Running;
    }
    void OnEnd() override {
        if (!std::exchange(triggered, false) && Tree().IsRunning()) return;
        Tree().RemoveHandler(eventName, Bind<&ObserveEvent::OnEvent>(this));
        subscribed = false;
    }

private:
    void OnEvent(const TreeArguments& arguments) {
        triggered = true;
        TreeValue<Value>* const stored[] = {&storedValue1, &storedValue2, &storedValue3};
        for (std::size_t i = 0; i < std::min<std::size_t>(arguments.size(), 3); i++)
            if (stored[i]->IsBound()) stored[i]->Set(arguments[i]);
    }

    bool triggered = false, subscribed = false;

    DESCRIBE(ObserveEvent, (TreeTask), (eventName, storedValue1, storedValue2, storedValue3))
};

class TriggerEnterEvent : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> trigger;  // what is to come into the object's reach

protected:
    void OnStart() override { enteredTrigger = false; }
    void OnTriggerEnter(SceneObject& visitor) override { enteredTrigger = enteredTrigger || trigger.Get() == &visitor; }
    TaskStatus OnUpdate() override { return enteredTrigger ? TaskStatus::Success : TaskStatus::Running; }

private:
    bool enteredTrigger = false;

    DESCRIBE(TriggerEnterEvent, (TreeTask), (trigger))
};

// Waits until the player has done nothing for so long.
class WaitForUserAction : public TreeTask {
public:
    TreeValue<float> WaitTime = 1;  // seconds

protected:
    void OnStart() override { start = Clock::Now(); }
    TaskStatus OnUpdate() override {
        if (Clock::Now() > start + WaitTime.Get()) return TaskStatus::Success;
        if (!Input::Touches().empty()) {
            Log::Info(this, "User made some action");
            start = Clock::Now();
        }
        return TaskStatus::Running;
    }

private:
    double start = 0;

    DESCRIBE(WaitForUserAction, (TreeTask), (WaitTime))
};

class WaitForWindow : public TreeTask {
public:
    WindowsEnum window = WindowsEnum::Unknown;

protected:
    void OnStart() override {
        success = UIManager::IsWindowsOpened(window);
        isFilled = false;
        if (!success) EventsController::Subscribe<&WaitForWindow::OnShown>(this);
    }
    // One that opens just now has its buttons in the next frame.
    TaskStatus OnUpdate() override { return success && std::exchange(isFilled, true) ? TaskStatus::Success : TaskStatus::Running; }
    void OnEnd() override { EventsController::Unsubscribe<&WaitForWindow::OnShown>(this); }

private:
    void OnShown(const WindowShowedEvent&) { success = success || UIManager::IsWindowsOpened(window); }

    bool success = false, isFilled = false;

    DESCRIBE(WaitForWindow, (TreeTask), (window))
};

// Fails while a window is open; or waits until none is.
class IsAnyWindowOpened : public TreeTask {
public:
    bool success = false;  // doesn't wait in any case
    bool waitForWindowsToClose = false;

protected:
    TaskStatus OnUpdate() override {
        const bool isOpen = UIManager::IsAnyWindowOpened();
        if (!waitForWindowsToClose) return isOpen ? TaskStatus::Failure : TaskStatus::Success;
        return isOpen && !success ? TaskStatus::Running : TaskStatus::Success;
    }

    DESCRIBE(IsAnyWindowOpened, (TreeTask), (success, waitForWindowsToClose))
};

// Success if the game is newer than that version.
class CheckAppVersion : public TreeTask {
public:
    std::string versionNumber;

protected:
    TaskStatus OnUpdate() override { return CompareVersions(Application::Version(), versionNumber) > 0 ? TaskStatus::Success : TaskStatus::Failure; }

    DESCRIBE(CheckAppVersion, (TreeTask), (versionNumber))
};

REGISTER(ObserveEvent);
REGISTER(TriggerEnterEvent);
REGISTER(WaitForUserAction);
REGISTER(WaitForWindow);
REGISTER(IsAnyWindowOpened);
REGISTER(CheckAppVersion);

}  // namespace
