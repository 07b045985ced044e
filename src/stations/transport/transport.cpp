#include "stations/transport/transport.h"

#include "engine/core/register.h"
#include "engine/motion/clip_player.h"

REGISTER(Transport);

void Transport::SetSkin(int level) {
    const std::string look = "Level_" + std::to_string(level);
    for (SceneObject* child : skeleton->Object().Children())
        if (child->Name().starts_with("Level_")) child->SetActive(child->Name() == look);
}

void Transport::PlayActive() const {
    skeleton->Play(activeAnimationKey);
}

void Transport::PlayIdle() const {
    skeleton->Play(idleAnimationKey);
}
