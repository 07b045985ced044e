#pragma once

#include <string>

#include "engine/core/component.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"

class Text;
class UITooltipClicker;

// Shows how many lives the player has, when the next one comes, or how long they are endless. Once none is left, a tap
// on it offers more.
class LivesDisplay : public Component {
public:
    Ref<Text> livesAmountText, livesTimerText;
    Ref<SceneObject> infinityImage;
    Ref<Text> infinityTimerText;
    Ref<SceneObject> addLivesIcon;  // while there are none
    bool ignoreTap = false;

    // Without the events when another profile has taken the place of this one.
    void Init(bool withEventsSub);

protected:
    virtual int Lives() const = 0;
    virtual int MaxLives() const = 0;
    virtual bool IsTimerAvailable() const = 0;
    virtual TimeUtil TimeLeft() const = 0;
    virtual void SubscribeEvents() = 0;

    void ShowLives(int lives);
    void UpdateLiveTimer(bool isAvailable, TimeUtil time);
    void ShowImmortality(bool active);
    void ShowImmortalityTimer(TimeUtil time);

    void Clicked(const PointerEvent& event) override;
    void Destroyed() override;

private:
    void ShowFull();
    void SetTooltip(const std::string& text);

    Ref<UITooltipClicker> _uiTooltip;  // on its own object; may be absent
    int _lastLivesTimeSeconds = -1;

    DESCRIBE(LivesDisplay, (Component), (livesAmountText, livesTimerText, infinityImage, infinityTimerText, addLivesIcon, ignoreTap))
};

template <class AmountChanged, class TimerChanged, class ImmortalityChanged>
class LivesDisplayOf : public LivesDisplay {
    void SubscribeEvents() override {
        EventsController::Subscribe<AmountChanged, &LivesDisplayOf::OnLivesHadChanged>(this);
        EventsController::Subscribe<TimerChanged, &LivesDisplayOf::OnLiveTimerHadChanged>(this);
        EventsController::Subscribe<ImmortalityChanged, &LivesDisplayOf::OnImmortalTimerHadChanged>(this);
    }

    void OnLivesHadChanged(const AmountChanged& event) { ShowLives(event.Lives); }
    void OnLiveTimerHadChanged(const TimerChanged& event) { UpdateLiveTimer(event.IsAvailable, event.Timer); }
    void OnImmortalTimerHadChanged(const ImmortalityChanged& event) {
        ShowImmortality(event.IsAvailable);
        ShowImmortalityTimer(event.Timer);
    }
};

// Of the hotels' own levels.
class LivesUIController : public LivesDisplayOf<LivesAmountChangedEvent, LiveTimerChangedEvent, InfinityLivesTimerChangedEvent> {
    int Lives() const override;
    int MaxLives() const override;
    bool IsTimerAvailable() const override;
    TimeUtil TimeLeft() const override;

    DESCRIBE(LivesUIController, (LivesDisplay), ())
};

// Of a live event.
class EventLivesUIController : public LivesDisplayOf<EventLivesAmountChanged, EventLiveTimerChanged, InfinityEventLivesTimerChangedEvent> {
    int Lives() const override;
    int MaxLives() const override;
    bool IsTimerAvailable() const override;
    TimeUtil TimeLeft() const override;

    DESCRIBE(EventLivesUIController, (LivesDisplay), ())
};
