/*
 * Shows a guest's patience through the mood of the puppets, the Impatience of the animators and
 * the luggage in hand. Request updates and decay lead through ShowPatience to Show, which stores
 * the impatience and then refreshes the luggage; check-in and eviction refresh the luggage alone.
 */
#include "gameplay/presentation/guest_look.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/requests/request.h"

REGISTER(GuestLook);

void GuestLook::Wake() {
    guest = Object().GetComponentInParents<Guest>();
    // Without a guest nothing is subscribed, so ShowLuggage may use guest unchecked.
    if (!guest) return;
    for (Puppet* figure : Object().GetComponentsInChildren<Puppet>(true)) figures.push_back(figure);
    for (Animator* animator : Object().GetComponentsInChildren<Animator>(true)) animators.push_back(animator);
    guest->OnRequestUpdate.Add(Bind<&GuestLook::ShowPatience>(this));
    guest->OnRequestDecay.Add(Bind<&GuestLook::ShowPatience>(this));
    EventsController::Subscribe<GuestCheckedInEvent, &GuestLook::ShowLuggage>(this);
    EventsController::Subscribe<GuestEvictEvent, &GuestLook::ShowLuggage>(this);
    Show("happy", 0);
}

void GuestLook::ShowPatience(Request& request) {
    // Has to precede the next test, which would turn an expired request into a happy guest.
    if (request.CurrentState() == RequestState::Expired) return Show("angry", 2);
    if (request.CurrentState() != RequestState::Available) return Show("happy", 0);
    switch (request.CurrentSpeed()) {
        case RequestSpeed::Normal: return Show("impatient", 1);
        case RequestSpeed::Bad:    return Show("angry", 2);
        default:                   return Show("happy", 0);
    }
}

void GuestLook::Show(const char* mood, int newImpatience) {
    impatience = newImpatience;
    for (const Ref<Puppet>& figure : figures) figure->SetMood(mood);
    for (const Ref<Animator>& animator : animators) animator->SetInteger("Impatience", impatience);
    // Needs the impatience set above: at 2 the arms are crossed, and the luggage disappears even
    // on the way.
    ShowLuggage();
}

void GuestLook::ShowLuggage() {
    const bool isUnderway = !guest->IsArrived() || guest->AlreadyLeftRoom();
    const bool hasCrossedArms = impatience > 1;
    for (const Ref<Puppet>& figure : figures) figure->Hold(isUnderway && !hasCrossedArms ? luggage : "");
}
