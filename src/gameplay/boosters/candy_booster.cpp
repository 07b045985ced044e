/*
 * Gives people whose request is still available a fresh start on it. The check and the action
 * share one search, so the booster counts as usable exactly when it would reach someone.
 */
#include "gameplay/boosters/candy_booster.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/requests/request.h"

REGISTER(CandyBooster);

namespace {

std::vector<Personality*> WhoWaits() {
    std::vector<Personality*> people = Scenes::FindAllInScene<Personality>(false);
    std::erase_if(people, [](const Personality* person) { return !person->request || person->request->CurrentState() != RequestState::Available; });
    return people;
}

}  // namespace

bool CandyBooster::IsBoosterCanBeUsed() const { return !WhoWaits().empty(); }

void CandyBooster::StartBooster() {
    for (Personality* person : WhoWaits()) {
        // Guest::OnRequestTimeChanged clears this flag once a request drops below Perfect speed; a
        // guest with HaveFailedRequestsForStars set doesn't get it back.
        if (Guest* guest = dynamic_cast<Guest*>(person); guest && !guest->HaveFailedRequestsForStars) guest->isPerfectOrders = true;
        person->request->Reset();
        person->PlayEmote(Emotion::Happy);
        ShowEffect(person->Object().Position());
    }
    for (CandyBooster* booster : Scenes::FindAllInScene<CandyBooster>()) booster->onBoosterApplied();
    SoundFXController::Play(SoundType::Candies);
}
