/*
 * Leaves both the check and the swap of queued guests to the linked reception, and shows the
 * effect at the two who changed places.
 */
#include "gameplay/boosters/castling_booster.h"

#include "engine/core/register.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/reception_part.h"

REGISTER(CastlingBooster);

bool CastlingBooster::IsBoosterCanBeUsed() const { return receptionCheckIn->CanSwapGuests(); }

void CastlingBooster::StartBooster() {
    const auto [first, second] = receptionCheckIn->SwapGuestsInQueueBooster();
    // Without a first guest, effect and sound are left out.
    if (!first) return;
    for (const Guest* guest : {first, second}) ShowEffect(guest->Object().Position());
    SoundFXController::Play(SoundType::Magic);
}
