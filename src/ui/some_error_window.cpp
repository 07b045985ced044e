/*
 * Explains a failure and, if asked to, offers another try. Waking chooses between the usual icon
 * and the offline one, and a caller who knows a better reason overrides that with Explain.
 */
#include "ui/some_error_window.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/windows/window_state_controller.h"

REGISTER(SomeErrorWindow);

void SomeErrorWindow::Wake() {
    // Kept before the offline icon can replace it. Explain puts this one back, so it relies on
    // Wake having run.
    _usualIcon = _icon->sprite;
    if (Application::HasInternet()) return;
    _icon->sprite = _offlineIcon;
    description->SetKey("SomeErrorWindowTab/NoInternet");
}

void SomeErrorWindow::Explain(const std::string& key) {
    _icon->sprite = _usualIcon;
    description->SetKey(key);
}

void SomeErrorWindow::OfferRetry(Action<> tryAgain) {
    tryAgainButton->Add(Bind<&SomeErrorWindow::Hide>(this));  // first: a new failure opens another one
    tryAgainButton->Add(std::move(tryAgain));
    tryAgainButton->Object().SetActive(true);
    Show();
}

void SomeErrorWindow::SetBlockClose(Action<> tryAgain) {
    // With the close button gone, trying again is the only button that leads out.
    closeButton->Object().SetActive(false);
    OfferRetry(std::move(tryAgain));
}

void SomeErrorWindow::Show() { GetComponent<WindowStateController>()->Show(); }
void SomeErrorWindow::Hide() { GetComponent<WindowStateController>()->ForcedHide(); }
