/*
 * Fades the backdrop in and out and hands taps on it to UIManager. Init must come first, since it
 * finds the canvas group that the others use; after that _shown keeps a second Show from starting
 * another fade.
 */
#include "framework/windows/ui_interactive_background.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "framework/windows/ui_manager.h"

REGISTER(UIInteractiveBackground);

void UIInteractiveBackground::Init() {
    _canvasGroup = GetComponent<CanvasGroup>();
    _canvasGroup->alpha = 0;
    GetComponent<Button>()->Add(Bind<&UIInteractiveBackground::OnClick>(this));
    Object().SetActive(false);
}

void UIInteractiveBackground::OnHidden() { Object().SetActive(false); }
void UIInteractiveBackground::OnClick() { UIManager::TryToHideByBackgroundClick(); }

void UIInteractiveBackground::Show(bool force) {
    if (std::exchange(_shown, true)) return;
    _tweener.Kill();  // it was about to go: the next window doesn't open in a flash
    Object().SetActive(true);
    if (force) _canvasGroup->alpha = 1;
    else _tweener = Tween::Fade(_canvasGroup, 1, hideDuration).Play();
}

void UIInteractiveBackground::Hide(bool force) {
    _tweener.Complete();
    // The object stays active until the fade ends, and OnHidden then turns it off. With force, a
    // backdrop that wasn't shown is turned off here, as no fade will do it.
    if (std::exchange(_shown, false)) _tweener = Tween::Fade(_canvasGroup, 0, hideDuration).OnComplete(Bind<&UIInteractiveBackground::OnHidden>(this)).Play();
    else if (force) OnHidden();
}

void UIInteractiveBackground::Resetup() {
    _tweener.Complete();
    _shown = false;
    _canvasGroup->alpha = 0;
    OnHidden();
}
