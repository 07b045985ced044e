#pragma once

#include <string>

#include "shared/hotel_name.h"

struct SkinData;

// Unlocks looks of the staff as the player gets on. There are none to unlock yet.
class SkinsManager {
public:
    static const SkinData* GetCurrentSkinData(const std::string& /*characterName*/) { return nullptr; }

    static void CheckAfterOffline() {}
    static void MigrateSkins() {}
    static void CheckSkinUnlock() {}  // a level was won
    static void OnLocationUnlocked(HotelName) {}
    static void OpenSkin(const std::string& /*characterName*/, const std::string& /*skinName*/) {}
};
