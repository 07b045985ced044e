// Torches that go out while a level runs: see AvailabilityTrigger.

#include <algorithm>

#include "engine/base/random.h"
#include "engine/trees/register.h"
#include "framework/core/log.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/tasks/station_call.h"

namespace {

class ChangeTorchState : public TreeTask {
public:
    std::vector<std::string> torchNames;  // as tutorials know them
    bool IsOn = false;

protected:
    void OnStart() override {
        for (const std::string& name : torchNames) {
            SceneObject* object = TutorialObject(name);
            if (auto* torch = object ? object->GetComponent<AvailabilityTrigger>() : nullptr) torch->SetTriggerState(IsOn);
        }
    }

    DESCRIBE(ChangeTorchState, (TreeTask), (torchNames, IsOn))
};

// Chooses the cleanings of the level after which a torch goes out. None of the last ones: nobody needs those rooms again.
class RandomizeTorchesCount : public TreeTask {
public:
    TreeValue<int> torchesCount = 0;
    int roomsCount = 6;
    TreeValue<std::vector<bool>> TorchesDisable;  // one for each guest; keeps what it has

protected:
    TaskStatus OnUpdate() override {
        if (!TorchesDisable.Get().empty()) return TaskStatus::Success;
        const int guests = HotelScene::LevelDirector()->GetDataContainer().guestsInSession, torches = torchesCount.Get();
        if (torches < 0 || torches > guests) {
            Log::Error(this, std::to_string(torches) + " torches can't go out after " + std::to_string(guests) + " guests");
            return TaskStatus::Failure;
        }
        std::vector<bool> goesOut(static_cast<std::size_t>(guests));
        std::fill_n(goesOut.begin(), torches, true);
        const int mixed = guests - roomsCount;
        for (int i = 0; i < mixed; i++) std::vector<bool>::swap(goesOut[static_cast<std::size_t>(i)], goesOut[static_cast<std::size_t>(Random::Range(0, mixed))]);
        TorchesDisable.Set(std::move(goesOut));
        return TaskStatus::Success;
    }

    DESCRIBE(RandomizeTorchesCount, (TreeTask), (torchesCount, roomsCount, TorchesDisable))
};

REGISTER(ChangeTorchState);
REGISTER(RandomizeTorchesCount);

}  // namespace
