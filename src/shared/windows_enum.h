/*
 * Gives each kind of window a number and describes the kinds by name. The numbers have gaps, so a
 * value can't be taken for a position in the list.
 */
#pragma once

#include "engine/core/open_enum.h"

// The kinds of windows.
enum class WindowsEnum {
    // Counting restarts at each explicit number: BoxUnlockWindow is 3, RetryLevelWindow is 5 and
    // PauseWindow follows as 6. A kind inserted in the middle shifts those after it up to the next
    // explicit number.
    Unknown, ExtraGameWindow, LevelSuccessWindow, BoxUnlockWindow, RetryLevelWindow = 5, PauseWindow, PlayWindow, SettingsWindow,
    // LastLevelWindow is 10, so 11 is free, as are 13 to 15 before LoadingWindow.
    ShopWindow, LastLevelWindow, LevelQuitWindow = 12, LoadingWindow = 16, UpgradesWindows, SecondChanceWindow,
    LocationsMapWindow, FreeGemsWindow, SpecialOfferWindow, GameplayBoosterWindow, PendingWindow, SomeErrorWindow,
    LocationOpenWindow, CheatsWindow, RateUsWindow, SpecialBuyWindow, SpecialOfferWindowOneTime, TestsSelectorWindow = 31,
    DailyLoginWindow, CascadeRewardWindow, UpdateRewardWindow, GdprWindow, SpecialEventInfoWindow = 39, AdWaitWindow,
    EnterNameWindow, MoneyBoxWindow, FortuneWheelWindow, ExitConfirmWindow, CloudSaveLoginWindow, SynchronizationWindow,
    ReportWindow, LanguageChangeWindow, UpgradeDeliveryWindow, CrossPromoWindow, GameEventCompleteWindow, SkinsWindow,
    InLevelBuyWindow, LiftMiniGameWindow, LiftMiniGameStartWindow,
};
// Holds the same names in the same order as the enum; a new kind has to be entered in both.
DESCRIBE_OPEN_ENUM(WindowsEnum, Unknown, ExtraGameWindow, LevelSuccessWindow, BoxUnlockWindow, RetryLevelWindow, PauseWindow, PlayWindow,
                   SettingsWindow, ShopWindow, LastLevelWindow, LevelQuitWindow, LoadingWindow, UpgradesWindows, SecondChanceWindow,
                   LocationsMapWindow, FreeGemsWindow, SpecialOfferWindow, GameplayBoosterWindow, PendingWindow, SomeErrorWindow, LocationOpenWindow,
                   CheatsWindow, RateUsWindow, SpecialBuyWindow, SpecialOfferWindowOneTime, TestsSelectorWindow, DailyLoginWindow,
                   CascadeRewardWindow, UpdateRewardWindow, GdprWindow, SpecialEventInfoWindow, AdWaitWindow, EnterNameWindow, MoneyBoxWindow,
                   FortuneWheelWindow, ExitConfirmWindow, CloudSaveLoginWindow, SynchronizationWindow, ReportWindow, LanguageChangeWindow,
                   UpgradeDeliveryWindow, CrossPromoWindow, GameEventCompleteWindow, SkinsWindow, InLevelBuyWindow, LiftMiniGameWindow,
                   LiftMiniGameStartWindow);
