#pragma once

#include <string>
#include <vector>

#include "profile/profile_manager.h"

// A profile as it came from the cloud, and what is wrong with it.
struct CloudCopy {
    ProfileData profile;
    int levelsPassed = 0;
    std::vector<std::string> damaged;  // names of records
    bool isNewer = false;              // this version of the game would take something from it

    // Throws DataError if it is no profile, or doesn't say how far the player has come.
    static CloudCopy Read(const std::string& text, const std::string& source);

    // Exchanges the damaged records for those of a sound profile. False if that can't be done.
    bool Repair(const ProfileData& sound);
};
