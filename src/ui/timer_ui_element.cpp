/*
 * Calls SetText each second and at each change of language, but only while the element is enabled.
 */
#include "ui/timer_ui_element.h"

#include "engine/core/register.h"
#include "engine/ui/localization.h"
#include "profile/node_timers.h"

REGISTER(TimerUIElement);

void TimerUIElement::Enabled() {
    node_timers::NotifyEachSecond(Bind<&TimerUIElement::SetText>(this), true);
    Localization::Changed().Add(Bind<&TimerUIElement::SetText>(this));
}

void TimerUIElement::Disabled() {
    // The same method is bound as in Enabled, so this ends exactly that registration.
    node_timers::NotifyEachSecond(Bind<&TimerUIElement::SetText>(this), false);
    Localization::Changed().Remove(Bind<&TimerUIElement::SetText>(this));
}
