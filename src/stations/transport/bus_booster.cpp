// A bus takes home everybody who waits for a taxi.

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/guest.h"
#include "gameplay/operation/playable_entity.h"
#include "stations/requests/station_requests.h"
#include "stations/transport/taxopark_controller.h"

namespace {

class BusBooster : public GameplayBooster {
public:
    BoosterType Type() const override { return BoosterType::CallBus; }
    bool IsBoosterCanBeUsed() const override { return !WhoWaits().empty(); }

    void StartBooster() override {
        const std::vector<Guest*> riders = WhoWaits();
        taxis->CallBus();
        for (Guest* guest : riders) {
            guest->ActiveRequestBehaviour()->Variables().Set("IsBusBoosted", true);
            guest->SendRequestEvent("TaxiCalled");
            ShowEffect(guest->Object().Position());
        }
        SoundFXController::Play(SoundType::Candies);
    }

private:
    // In line, and without a taxi.
    static std::vector<Guest*> WhoWaits() {
        std::vector<Guest*> guests = Scenes::FindAllInScene<Guest>(false);
        std::erase_if(guests, [](Guest* guest) {
            if (!dynamic_cast<TaxiRequest*>(guest->request.get()) || !guest->HasLentTree()) return true;
            const TreeVariables& state = guest->ActiveRequestBehaviour()->Variables();
            return !state.Get<bool>("CanBeBusBoosted") || state.Get<bool>("CalledTaxi") || state.Get<bool>("IsBusBoosted");
        });
        return guests;
    }

    Ref<TaxoparkController> taxis;

    DESCRIBE(BusBooster, (GameplayBooster), (taxis))
};

REGISTER(BusBooster);

}  // namespace
