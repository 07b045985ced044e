/*
 * Numbers the sounds, and describes the same list by name for the engine. The numbers run in
 * blocks with gaps between them, and within a block each follows from the one before.
 */
#pragma once

#include "engine/core/open_enum.h"

// The sounds and musics of the game; data/configs/AudioConfigManager.json says which file each one is.
enum class SoundType {
    // A name put in the middle shifts those after it up to the next explicit number: one added
    // before PositiveTap would move that from 5 to 6, but leave LevelSuccess at 17. Adding at the
    // end of a block keeps existing numbers.
    Unknown = 0, Main_Menu, Gameplay_Music, SimpleTap = 4, PositiveTap, AbortTap, WindowShow, WindowHide, ReceptionPayment, LevelSuccess = 17,
    LevelFailed = 19, BubbleAppear = 36, BubbleDeath, Timer, InventoryFull, DropItem, GoalComplete, Candies, Magic, Location_4_Maintheme,
    Location_4_GP_Theme, Location_7_Maintheme, Location_7_GP_Theme,
    KeyGiven = 100, ItemTaken, ItemGiven, Cleaning, DeskWriting, Door, SuitcaseOpen, DeliveryVan, UpgradeAppear, CoinsFly, CoinArrives, Gift,
    ButtonPlay, ButtonTap, ButtonClose, ButtonBuy, ButtonCancel, ButtonRefused, Lift_Game, LiftMove, LiftArrive, Taxi,
    Hotel_Island, Hotel_ForestLake, Camera, WheelTick, WheelStop, Cat, Balloon,
};
// Kept by hand: a new sound has to be entered here as well as above.
DESCRIBE_OPEN_ENUM(SoundType, Unknown, Main_Menu, Gameplay_Music, SimpleTap, PositiveTap, AbortTap, WindowShow, WindowHide, ReceptionPayment,
                   LevelSuccess, LevelFailed, BubbleAppear, BubbleDeath, Timer, InventoryFull, DropItem, GoalComplete, Candies, Magic,
                   Location_4_Maintheme, Location_4_GP_Theme, Location_7_Maintheme, Location_7_GP_Theme, KeyGiven, ItemTaken, ItemGiven, Cleaning,
                   DeskWriting, Door, SuitcaseOpen, DeliveryVan, UpgradeAppear, CoinsFly, CoinArrives, Gift, ButtonPlay, ButtonTap, ButtonClose,
                   ButtonBuy, ButtonCancel, ButtonRefused, Lift_Game, LiftMove, LiftArrive, Taxi, Hotel_Island, Hotel_ForestLake, Camera,
                   WheelTick, WheelStop, Cat, Balloon);
