// The owner stands at the door.

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/puppets/puppet.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"

namespace {

// Waves to every guest who comes in.
class Greeter : public Component {
protected:
    void Wake() override { EventsController::Subscribe<&Greeter::OnGuests>(this); }

private:
    void OnGuests(const SpawnedGuestsCountChangedEvent& event) {
        if (event.spawnedGuestsChangedValue <= 0) return;
        Puppet& figure = *GetComponent<Puppet>();
        figure.Play(0, "GoodBye", false);
        figure.Queue(0, "Idle", true);
    }

    DESCRIBE(Greeter, (Component), ())
};

REGISTER(Greeter);

}  // namespace
