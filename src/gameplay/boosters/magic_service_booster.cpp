/*
 * Applies the wand to the found components one by one, in shuffled order. StartBooster keeps the
 * handle of the routine and CanPlay reads it, so the booster counts as unusable until the last
 * pause is over.
 */
#include "gameplay/boosters/magic_service_booster.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/operation/playable_entity.h"

REGISTER(MagicServiceBoosterComponent);
REGISTER(MagicServiceBoosterController);

bool MagicServiceBoosterController::IsBoosterCanBeUsed() const {
    return CanPlay() && !Scenes::FindAllInScene<MagicServiceBoosterComponent>(false).empty();
}

void MagicServiceBoosterController::StartBooster() {
    std::vector<Ref<MagicServiceBoosterComponent>> targets;
    for (MagicServiceBoosterComponent* target : Scenes::FindAllInScene<MagicServiceBoosterComponent>(false)) targets.push_back(target);
    // None keeps its place, so that no order is to be seen.
    const int count = static_cast<int>(targets.size());
    // Each place swaps with a later one. For A, B, C the first swap gives B, A, C or C, B, A, and
    // the second then B, C, A or C, A, B.
    for (int i = 0; i + 1 < count; i++) std::swap(targets[i], targets[Random::Range(i + 1, count)]);
    run = StartRoutine(Run(std::move(targets)));
}

Routine MagicServiceBoosterController::Run(std::vector<Ref<MagicServiceBoosterComponent>> targets) {
    for (const Ref<MagicServiceBoosterComponent>& target : targets) {
        if (target && target->Object().IsActive()) Apply(*target);  // somebody may have been faster
        // A target that is skipped costs its pause too.
        co_await Seconds(applyDelayTime);
    }
}

void MagicServiceBoosterController::Apply(MagicServiceBoosterComponent& target) {
    const PlayableEntity* station = target.GetComponent<PlayableEntity>();
    ShowEffect((station && station->targetMark ? *station->targetMark : target.Object()).Position());
    SoundFXController::Play(SoundType::Magic);
    target.OnBoosterApplied();
}
