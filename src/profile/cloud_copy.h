#pragma once

#include <string>
#include <vector>

#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"

// A profile as it came from the cloud, and what is wrong with it.
struct CloudCopy {
    ProfileData profile;
    ProgressDataContainer progress;
    PurchasesDataContainer purchases;
    std::vector<std::string> flawed;  // the names of records from which this version would lose something

    // Throws DataError if it is no profile, or doesn't say how far the player has come.
    static CloudCopy Read(const std::string& text, const std::string& source);

    bool IsFromNewerVersion() const;

    // Exchanges the flawed records for those of a sound profile. False if that can't be done.
    bool Repair(const ProfileData& sound);
};
