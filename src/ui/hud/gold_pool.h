#pragma once

#include <vector>

#include "engine/core/bind.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "shared/resource_type.h"

class Image;

// Coins, gems and crowns that fly from a reward to the counter it goes to.
class GoldPool : public Component {
public:
    enum class TrajectoryType { FullRandom, Alternation };

    // So many icons, one after the other, within `time` seconds; calls back for each that arrives.
    void AnimateBonus(Vec2 start, Vec2 finish, int count, float time, TrajectoryType traject, ResourceType resource, Action<> onEachAnimationComplete = {});
    void ResetCoins() { Reset(_spawnedCoins); }
    void ResetGems() { Reset(_spawnedGems); }

private:
    using Icons = std::vector<Ref<Image>>;

    Image& TakeIcon(ResourceType resource);
    static void Reset(const Icons& icons);
    void OnArrived(Ref<Image> icon, int note, Action<> onEachAnimationComplete);

    Ref<Image> coin, gem, crown;  // what is copied
    Icons _spawnedCoins, _spawnedGems, _spawnedCrowns;

    DESCRIBE(GoldPool, (Component), (coin, gem, crown, ResetCoins, ResetGems))
};
