#pragma once

#include <string>
#include <vector>

// Names of the events that say how far a player has come; several analytics services get the same ones.
namespace player_milestones {

// What a new player has spent in all on his first day, at 1.8, 4.5, ... dollars: "IAP_1.8_D0". Each only once on a device,
// for whoever asks first.
std::vector<std::string> NewFirstDaySpendings();

// None for a number that isn't counted.
std::vector<std::string> VideosWatched(int count);            // "Rewarded_10"
std::vector<std::string> VideosWatchedOnFirstDay(int count);  // "RV_10_D0"

}  // namespace player_milestones
