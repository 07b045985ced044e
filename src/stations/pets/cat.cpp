// The cat purrs at a door, and whoever lives there forgets the time.

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/requests/item_requests.h"
#include "stations/pets/pet.h"

namespace {

// A missing request counts as not open, so callers need no null test of their own.
bool IsOpen(const std::shared_ptr<Request>& request) { return request && request->CurrentState() == RequestState::Available; }

// Freezes the requests of one guest in turn, for petAbilityParameter seconds each and at most
// petAbilityParameter_2 times. It waits for a request to open, purrs over it, and stops early once
// the guest has left or has no further request to come.
class Cat : public Pet {
protected:
    // Somebody who wished for a thing, and will wish for more.
    bool CanHelp(const GuestRoom& room) const override {
        const Guest* guest = room.CurrentGuest();
        if (!guest || !dynamic_cast<const ItemRequest*>(guest->request.get()) || IsOpen(guest->request)) return false;
        const RequestState state = guest->request->CurrentState();
        const bool isOver = state == RequestState::Expired || state == RequestState::Finished;
        // With a request that is Expired or Finished the count must be at least 2; with one in
        // another state that is not open, 1 is enough.
        return guest->requestsCount() >= (isOver ? 2 : 1);
    }

    Routine PetAbilityProcess() override {
        const auto& numbers = PetsConfigManager::GetPetConfig(petType)->petUpgradeLevels.front();
        const float seconds = numbers.petAbilityParameter;
        std::shared_ptr<Request> last;
        for (int left = static_cast<int>(numbers.petAbilityParameter_2); left > 0; left--) {
            // A guest who has left also ends the wait, which might otherwise go on for good. The
            // comparison with last keeps the cat from purring twice over a request that is still
            // open after its freeze.
            const auto hasNext = [&] { return !TargetGuest() || (TargetGuest()->request != last && IsOpen(TargetGuest()->request)); };
            co_await Until(hasNext);
            if (!TargetGuest()) co_return;
            last = TargetGuest()->request;
            co_await Purr(last, seconds);
            if (!TargetGuest() || TargetGuest()->requestsCount() <= 1) co_return;
        }
    }

private:
    Routine Purr(std::shared_ptr<Request> request, float seconds) {
        // Held here so that the closing event names the same guest as the opening one, even if
        // TargetGuest() has become null meanwhile.
        const Ref<Guest> guest = TargetGuest();
        PlayEmote(Emotion::Operating);
        SoundFXController::Play(SoundType::Cat);
        request->ApplySpecialFreeze(true, seconds);
        EventsController::Fire(PetAbilityUseEvent{true, petType, guest});
        const double end = Clock::Now() + seconds;
        // The purr ends early when the request is no longer Available; the freeze is lifted in
        // both cases.
        const auto isOver = [&] { return Clock::Now() >= end || !IsOpen(request); };
        co_await Until(isOver);
        request->ApplySpecialFreeze(false, 0);
        EventsController::Fire(PetAbilityUseEvent{false, petType, guest});
        PlayEmote("OperatingOff");
    }

    DESCRIBE(Cat, (Pet), ())
};

REGISTER(Cat);

}  // namespace
