/*
 * Looks up a booster of the scene by its type, and lends boosters a pooled effect that is switched
 * off again after effectPlayTime.
 */
#include "gameplay/boosters/gameplay_booster.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/services/object_pool.h"

REGISTER(GameplayBooster);

GameplayBooster* GameplayBooster::Find(BoosterType type) {
    for (GameplayBooster* booster : Scenes::FindAllInScene<GameplayBooster>())
        if (booster->Type() == type) return booster;
    return nullptr;
}

void GameplayBooster::ShowEffect(Vec2 place) {
    if (!boosterFX) return;
    SceneObject& effect = *boosterFX->GetFromPool();
    effect.SetPosition(place);
    effect.SetActive(true);
    StartRoutine(PlayEffect(&effect));
}

Routine GameplayBooster::PlayEffect(Ref<SceneObject> effect) {
    co_await RealSeconds(effectPlayTime);
    // The effect may have been destroyed during the wait, so the Ref is tested again.
    if (effect) effect->SetActive(false);
}
