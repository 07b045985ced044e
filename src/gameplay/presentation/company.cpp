// Those who only keep the player company: the owner at the door, and the staff behind the menu.

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/puppets/puppet.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "events/records/profile_events.h"
#include "profile/skins_node.h"

namespace {

void PlayOnce(Component& somebody, const std::string& movement) {
    Puppet& figure = *somebody.GetComponent<Puppet>();
    figure.Play(0, movement, false);
    figure.Queue(0, "Idle", true);
}

// Waves to every guest who comes in, and jumps for joy at a good day's end.
class Greeter : public Component {
protected:
    void Wake() override {
        EventsController::Subscribe<&Greeter::OnGuests>(this);
        EventsController::Subscribe<&Greeter::OnLevelEnd>(this);
    }

private:
    void OnGuests(const SpawnedGuestsCountChangedEvent& event) {
        if (event.spawnedGuestsChangedValue > 0) PlayOnce(*this, "GoodBye");
    }
    void OnLevelEnd(const GameFinishedEvent& event) { PlayOnce(*this, event.Win ? "Happy" : "Sad"); }

    DESCRIBE(Greeter, (Component), ())
};

// Does something nice now and then.
class Pastime : public Component {
public:
    std::string hands;      // what they do all the time, such as holding a tray
    std::string movement;
    float pause = 8;        // seconds
    float first = -1;       // before the first time, unless that is a pause, too

protected:
    void Enabled() override { StartRoutine(Amuse()); }

private:
    Routine Amuse() {
        co_await NextFrame();  // the figure has begun to idle
        if (!hands.empty()) GetComponent<Puppet>()->Play(1, hands, true);
        for (float rest = first < 0 ? pause : first;; rest = pause) {
            co_await Seconds(rest);
            PlayOnce(*this, movement);
        }
    }

    DESCRIBE(Pastime, (Component), (hands, movement, pause, first))
};

// Wears what the player has chosen for the one of the staff whom the figure shows.
class ChosenClothes : public Component {
public:
    std::string characterName;

protected:
    void Wake() override {
        EventsController::Subscribe<ActiveSkinChanged, &ChosenClothes::Dress>(this);
        Dress();
    }

private:
    void Dress() { GetComponent<Puppet>()->SetSkin(SkinsNode::GetCurrentSkin(characterName)); }

    DESCRIBE(ChosenClothes, (Component), (characterName))
};

REGISTER(ChosenClothes);
REGISTER(Greeter);
REGISTER(Pastime);

}  // namespace
