#pragma once

#include <string>

#include "shared/hotel_name.h"

struct SkinData;

// Unlocks looks of the staff as the player gets on.
class SkinsManager {
public:
    static const SkinData* GetCurrentSkinData(const std::string& characterName);  // of what it wears; or none

    static void CheckAfterOffline() { CheckCompletedLevels(); }
    static void MigrateSkins();       // bought before there was a wardrobe
    static void CheckSkinUnlock();    // a level was won
    static void CheckCompletedLevels();
    static void OnLocationUnlocked(HotelName location);
    static void OnOfferBought(const std::string& offer);
    static void OnOfferActivatedFirstTime(const std::string& offer);
    static void OnDailyLogin(int days);
    static void OpenSkin(const std::string& characterName, const std::string& skinName);  // and puts it on
};
