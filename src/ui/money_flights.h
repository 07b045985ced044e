#pragma once

#include <array>
#include <optional>

#include "engine/core/geometry.h"
#include "engine/motion/tween.h"
#include "framework/core/dont_destroy_singleton.h"
#include "shared/resource_type.h"
#include "ui/hud/gold_pool.h"

class Text;

// Says how much the player has of one resource, as far as its icons have landed.
class MoneyCounter : public Component {
public:
    Ref<Text> currencyValueText;
    Ref<SceneObject> AnimationPoint, AnimationPointOut;  // where icons arrive, and where they leave from

    virtual ResourceType Type() const { return ResourceType::Unknown; }
    void UpdateValueInfo();

protected:
    void Enabled() override;
    void Disabled() override;
    void Update() override { UpdateValueInfo(); }
    virtual int Amount() const;

private:
    int _shown = -1;

    DESCRIBE(MoneyCounter, (Component), (currencyValueText, AnimationPoint, AnimationPointOut))
};

// How money comes in.
struct MoneyFlight {
    std::optional<int> icons = {};  // as many as there are for so much, unless whoever gives it counts otherwise
    float time = 1.5f;              // seconds until the last one is there
    GoldPool::TrajectoryType way = GoldPool::TrajectoryType::FullRandom;
};

// Money moves before the player's eyes: icons fly between a counter and whoever gives or takes it, and the counter runs
// after them. Nobody has to ask for it. What comes in while no counter can be seen, as in a level, waits until one can.
class MoneyFlights : public DontDestroySingleton<MoneyFlights> {
public:
    // What the counters say: the wallet itself is ahead of them while icons fly.
    static int AmountOnShow(ResourceType type);
    // What no counter has shown yet sets off from there at once. Otherwise money comes from where the finger was last.
    static void FlyFrom(ResourceType type, Vec2 world, const MoneyFlight& flight = {});
    // What comes in isn't shown before FlyFrom says where it comes from, or until whoever keeps it secret is gone.
    static void KeepSecret(const Component& by);
    // Another wallet is shown: nothing was won or paid.
    static void ShowAtOnce();

    static int GetAnimationEntitiesAmount(int value);  // how many icons fly for so much
    static bool IsMoving();
    static bool IsShownByWindow();  // by counters of the window in front

protected:
    void Enabled() override;
    void Update() override;

private:
    // What is seen of one resource.
    struct Purse {
        ResourceType type;
        int owned = 0;  // that icons were sent for
        int shown = 0;
        Tween count = {};

        void Show(int amount);  // at once
        bool IsCounting() const { return shown != owned && count.IsRunning(); }
    };

    void FollowPayments();
    void Follow(Purse& purse);
    void Move(Purse& purse, const MoneyCounter& counter, Vec2 partner, const MoneyFlight& flight = {});
    void PlaySound();

    Ref<GoldPool> _icons;
    std::array<Purse, 4> _purses{{{ResourceType::Gold}, {ResourceType::Gems}, {ResourceType::Silver}, {ResourceType::EventGold}}};
    Ref<const Component> _secretive;
    bool _isHeard = false;

    DESCRIBE(MoneyFlights, (Component), (_icons))
};
