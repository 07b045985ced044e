#pragma once

#include <vector>

#include "engine/base/random.h"
#include "gameplay/director/session_settings.h"
#include "gameplay/requests/guest_request_data.h"

// Who gets which requests of a level, decided before the guests exist.
class GuestsRequestOnLevelData {
public:
    GuestsRequestOnLevelData() = default;
    explicit GuestsRequestOnLevelData(std::vector<GuestRequests> requests) : requests(std::move(requests)) {}

    int GuestCount() const { return static_cast<int>(requests.size()); }
    const std::vector<GuestRequests>& Requests() const { return requests; }
    const GuestRequests& GetRequestsForNextGuest() { return requests[currentIndex++]; }

private:
    std::vector<GuestRequests> requests;
    std::size_t currentIndex = 0;
};

GuestsRequestOnLevelData RandomizeFixedRequests(int guestCount, const RequestsSessionSettings& settings);

// The older rule of some levels: every request goes to anybody. After a second chance, no more than one above
// the requests that it bought.
GuestsRequestOnLevelData RandomizeOldFixedRequests(int guestCount, const RequestsSessionSettings& settings, int purchasedRequests);

// How many single guests come before each couple, counted from the couple before it. Empty if there are too few.
std::vector<int> RandomizeDistances(int singles, int couples, int min, int max);

// Places the couples among the guests, with so many guests between two of them.
// Returns false if that can't be: then they come anywhere.
template <class T>
bool ShuffleGuestsWithCouples(std::vector<T>& guests, const std::vector<T>& couples, int min, int max) {
    if (couples.empty()) return true;
    const std::vector<int> gaps = RandomizeDistances(static_cast<int>(guests.size()), static_cast<int>(couples.size()), min, max);
    if (gaps.empty()) {
        guests.insert(guests.end(), couples.begin(), couples.end());
        Random::Shuffle(guests);
        return false;
    }
    int position = -1;
    for (std::size_t i = 0; i < couples.size(); i++) {
        position += gaps[i] + 1;
        guests.insert(guests.begin() + position, couples[i]);
    }
    return true;
}
