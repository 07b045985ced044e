#pragma once

#include <string>

#include "shared/booster_type.h"
#include "shared/time_util.h"

// The wallet, lives and boosters. Amounts are the new ones; timers carry the time that is left, and IsAvailable means
// that they run.

struct BalanceChangedEvent {};  // of any currency, right after its own event
struct GoldAmountChangedEvent {
    int Coins = 0;
};
struct GemsCountChangedEvent {
    int Gems = 0;
};
struct LikesAmountChangedEvent {
    int Likes = 0;
};
struct EventGoldAmountChanged {
    int Coins = 0;
};
struct SilverAmountChangedEvent {
    int Coins = 0;
};
struct KeysAmountChangedEvent {
    int Keys = 0;
};
struct TokensAmountChangedEvent {
    int Tokens = 0;
};
struct CrownAmountChangedEvent {
    int Keys = 0;  // the crowns of one zone of the permanent hotel
};
struct MoneyBoxGemsChangedEvent {};

struct LivesAmountChangedEvent {
    int Lives = 0;
};
struct LiveTimerChangedEvent {
    bool IsAvailable = false;
    TimeUtil Timer;
};
struct InfinityLivesTimerChangedEvent {
    bool IsAvailable = false;
    TimeUtil Timer;
};

// The same for the lives of a live event.
struct EventLivesAmountChanged {
    int Lives = 0;
};
struct EventLiveTimerChanged {
    bool IsAvailable = false;
    TimeUtil Timer;
};
struct InfinityEventLivesTimerChangedEvent {
    bool IsAvailable = false;
    TimeUtil Timer;
};

struct BoosterAmountChangedEvent {
    BoosterType boosterType = BoosterType::None;
    int Count = 0;
};
struct BoosterTimerHadChanged {
    std::string BoosterName;
    bool IsAvailable = false;
    TimeUtil Timer;
};
struct AdForPrebooster {};  // a video was watched for a booster before the level
