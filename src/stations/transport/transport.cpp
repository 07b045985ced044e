/*
 * Moves a vehicle and switches its looks and clips. The DriveTo task calls DriveTowards with the
 * clock's delta on each update and keeps running until the target is reached.
 */
#include "stations/transport/transport.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/register.h"

REGISTER(Transport);

void Transport::SetSkin(int level) {
    const std::string look = "Level_" + std::to_string(level);
    // Children with other names keep their state. If no child fits the level, all the level looks
    // are hidden.
    for (SceneObject* child : skeleton->Object().Children())
        if (child->Name().starts_with("Level_")) child->SetActive(child->Name() == look);
}

void Transport::PlayActive() const {
    skeleton->Play(activeAnimationKey);
}

void Transport::PlayIdle() const {
    skeleton->Play(idleAnimationKey);
}

// It looks where it goes, and so do its riders.
bool Transport::DriveTowards(Vec2 place, float seconds) {
    const Vec2 way = place - Object().Position();
    const float step = speed * seconds;
    if (way.x != 0) Object().SetLocalScale({way.x < 0 ? -1.f : 1.f, 1});
    // At speed 8 and 0.05 seconds the step is 0.4, so from 2 units away it covers a fifth of the
    // way. A distance of zero skips this branch, which avoids dividing by it.
    if (way.Length() > step) {
        Object().SetPosition(Object().Position() + way * (step / way.Length()));
        return false;
    }
    Object().SetPosition(place);
    return true;
}

namespace {

class DriveTo : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> place;

protected:
    TaskStatus OnUpdate() override {
        Transport* vehicle = GetComponent<Transport>();
        const SceneObject* target = place.Get();
        if (!vehicle || !target) return TaskStatus::Failure;
        return vehicle->DriveTowards(target->Position(), Clock::Delta()) ? TaskStatus::Success : TaskStatus::Running;
    }

    DESCRIBE(DriveTo, (TreeTask), (place))
};

REGISTER(DriveTo);

}  // namespace
