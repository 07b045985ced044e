/*
 * Sends a number of icons along curves from one point to another, staggered so that they set off
 * one after the other. AnimateBonus takes each icon from a pool kept per kind of resource and
 * builds a sequence for it, which ends in OnArrived. That hides the icon, which also hands it back
 * to the pool, since TakeIcon looks for inactive ones.
 */
#include "ui/hud/gold_pool.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/image.h"
#include "framework/config/resource_config.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/util/helper.h"

REGISTER(GoldPool);

namespace {

constexpr int Unheard = -1;

// Alternation bends odd and even icons to opposite sides, by at least 1 each.
float BendOf(GoldPool::TrajectoryType trajectory, int number) {
    switch (trajectory) {
        case GoldPool::TrajectoryType::FullRandom:  return Random::Range(-2.0f, 2.0f);
        case GoldPool::TrajectoryType::Alternation: return number % 2 ? Random::Range(1.0f, 2.0f) : Random::Range(-2.0f, -1.0f);
    }
    return 0;
}

}  // namespace

void GoldPool::AnimateBonus(Vec2 start, Vec2 finish, int count, float time, TrajectoryType traject, ResourceType resource, Action<> onEachAnimationComplete) {
    // With nothing to fly the callback isn't called either.
    if (count <= 0) return;
    constexpr float SoundsApart = 0.035f;  // seconds; of a heap only some coins are heard: all at once would be a bang
    const float flight = 0.7f * time, between = (time - flight) / static_cast<float>(count);
    // With a time of 1 and 10 icons, they start 0.03 apart and fly for 0.7. 0.035 / 0.03 rounds up
    // to 2, so icons 0, 2, 4, 6 and 8 are heard, with notes 0 to 4.
    const int forEachSound = std::max(1, static_cast<int>(std::ceil(SoundsApart / between)));
    SoundFXController::Play(SoundType::CoinsFly);
    for (int i = 0; i < count; i++) {
        Image& icon = TakeIcon(resource);
        icon.Object().SetPosition(start);
        icon.sprite = ResourceConfigManager::GetSprite(resource);
        icon.color = {1, 1, 1, 0};
        // Must happen before the next TakeIcon, which would otherwise pick this same icon again.
        icon.Object().SetActive(true);
        const auto way = Helper::CreateCurve(start, finish, Random::Range(0.4f, 0.5f), BendOf(traject, i));
        Sequence fly;
        fly.AppendInterval(between * static_cast<float>(i));
        // The icon waits transparent and gets its colour when its turn comes.
        fly.Append(Tween::Tint(&icon, Color{}, 0));
        fly.Append(Tween::Path(&icon.Object(), way, flight).With(Ease::CubicOut));
        fly.AppendCall(Bind<&GoldPool::OnArrived>(this, Ref(&icon), i % forEachSound == 0 ? i / forEachSound : Unheard, onEachAnimationComplete));
        fly.Play();
    }
}

void GoldPool::OnArrived(Ref<Image> icon, int note, Action<> onEachAnimationComplete) {
    // Hidden before the callback, so a new flight begun there can already reuse it.
    icon->Object().SetActive(false);
    if (note != Unheard) SoundFXController::PlayVariant(SoundType::CoinArrives, note);  // each one higher
    onEachAnimationComplete();
}

Image& GoldPool::TakeIcon(ResourceType resource) {
    const bool isGem = resource == ResourceType::Gems, isCrown = resource == ResourceType::Crowns;
    Icons& icons = isGem ? _spawnedGems : isCrown ? _spawnedCrowns : _spawnedCoins;
    for (const Ref<Image>& icon : icons)
        if (!icon->Object().IsActiveSelf()) return *icon;
    return *icons.emplace_back(&Instantiate(isGem ? *gem : isCrown ? *crown : *coin, &Object()));
}

void GoldPool::Reset(const Icons& icons) {
    for (const Ref<Image>& icon : icons) icon->Object().SetActive(false);
}
