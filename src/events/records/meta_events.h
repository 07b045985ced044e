/*
 * Small records for what happens between levels, from ordering an upgrade to the end of a lift
 * game. They hold no logic: a sender fills in the fields, and whatever it leaves out keeps its
 * default of None, zero, false or null. Records without fields say only that something happened,
 * so a listener has to get the details elsewhere.
 */
#pragma once

#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/time_util.h"

// Declared by name only, as the record below holds nothing but a pointer to it.
struct SkinData;

// Between the levels: upgrades, decoration, live events, rewards, the lift game.

struct UpgradeDeliveryStartedEvent {
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    HotelName hotelName = HotelName::None;
    int upgradeNumber = 0;
};
// The hotel comes first here, but second in the started and obtained records, so a positional
// initializer can't be copied between them.
struct UpgradeDeliveryCompletedEvent {
    HotelName hotelName = HotelName::None;
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumber = 0;
};
struct UpgradeObtainedEvent {
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    HotelName hotelName = HotelName::None;
    int upgradeNumber = 0;
};
struct UpgradeSpeedUp {};  // a video shortened a delivery
struct InstantlyApplyUpgradesEvent {};
struct UpgradesWindowClosedPurchaseState {
    bool IsClosedAfterPurchase = false;
};

struct DecorationChangedEvent {
    int DecorationId = 0;
    int SkinId = 0;  // shown from now on
    bool WithAnimation = false;
};
struct DecorationChoosedStateChanged {
    int Number = 0;          // the decoration's id
    bool IsEnabled = false;  // selected for editing
};
struct DecorationModeStateChanged {
    bool IsEnabled = false;
};
struct SomethingPurchasedInPermanentHotelDecorationsEvent {};

struct SkinsWindowSkinSelectedEvent {
    // The leading :: reaches the global type, since the member takes the same name. Null unless
    // the sender sets it, and the record doesn't own it.
    const ::SkinData* SkinData = nullptr;
    bool needAnimation = false;
};
struct NewSkinAvailableEvent {
    bool isAvailable = false;
};

struct GameEventStateChangedEvent {
    GameEventName eventName = GameEventName::None;
    EventState eventNewState = EventState::Inactive;
};
struct InsideEventStateChanged {};

struct LocationGoldIncomeReadyEvent {
    HotelName locationName = HotelName::None;
};
struct LocationGoldCollected {};

struct CascadeRewardReadyEvent {
    bool IsReady = false;
};
struct FreeGemsAdsReadyEvent {
    bool IsReady = false;
};
struct SpinsAmountChangedEvent {
    int Spins = 0;  // of the fortune wheel
    bool IsFree = false;
};
struct SpinTimerChangedEvent {
    bool IsAvailable = false;  // the time until the next free spin runs
    TimeUtil Timer;
};

// The lift game.
struct LiftArrivedOnFloor {};
struct CycleCompleted {};
struct OpenedGameKeyEvent {};
struct MiniGameFinishedEvent {};
struct MiniGameTokensTimerFinishedEvent {};
