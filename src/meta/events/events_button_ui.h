#pragma once

#include "ui/timer_ui_element.h"

class Image;
class Picture;
class Text;
struct Game_Clear;

// The menu's way to the live event and back. Outside it tells when the next one begins, or how long this one still lasts.
class EventsButtonUI : public TimerUIElement {
protected:
    void Enabled() override;
    void Start() override;
    void SetText() override;

private:
    void Refresh();
    void CheckForEventsButtonUnlocked();
    void UpdateButtonVisual();
    void OnGameClear(const Game_Clear& event);
    void OnEventButtonPressed();

    Ref<SceneObject> _activeEvent, _waitingEvent;  // the tile while it takes place, and while it is still to begin
    Ref<SceneObject> _shine, _attentionIndicator;  // until the player has been there
    Ref<Image> _eventButtonImage;
    Ref<Text> _timeLeftText;
    Ref<Picture> _eventFutureSprite, _eventPastSprite, _eventReturnSprite;  // to a hotel yet unknown, to an old one, back

    DESCRIBE(EventsButtonUI, (TimerUIElement),
             (_activeEvent, _waitingEvent, _shine, _attentionIndicator, _eventButtonImage, _timeLeftText, _eventFutureSprite, _eventPastSprite,
              _eventReturnSprite))
};

// How long the event still lasts, for those inside.
class EventTimerUI : public TimerUIElement {
protected:
    void Enabled() override;
    void SetText() override;

private:
    Ref<Text> timerText;

    DESCRIBE(EventTimerUI, (TimerUIElement), (timerText))
};
