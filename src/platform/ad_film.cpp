/*
 * Shows a film whose bar fills evenly over Length seconds, reporting true when it is full and
 * false when the player closes it sooner.
 */
#include "platform/ad_film.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REGISTER(AdFilm);

void AdFilm::Play(Action<bool> ended) {
    Instantiate("ui/ad_film").GetComponent<AdFilm>()->_ended = std::move(ended);
}

void AdFilm::Start() {
    close->Add(Bind<&AdFilm::End>(this, false));
    Tween::Fill(progress, 1, Length).With(Ease::Linear).OnComplete(Bind<&AdFilm::End>(this, true)).Play();
}

void AdFilm::End(bool wasWhole) {
    // Moved into a local, because the object is destroyed before the call.
    const Action<bool> ended = std::exchange(_ended, {});
    Object().Destroy();
    ended(wasWhole);
}
