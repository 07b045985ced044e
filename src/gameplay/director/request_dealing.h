#pragma once

#include <functional>
#include <vector>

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

// How many single guests come before each couple. Empty if there are too few of them.
std::vector<int> RandomizeDistances(int singles, int couples, int min, int max);

// Places couples among the guests, with so many guests between two of them; anywhere if that can't be.
template <class T>
void ShuffleGuestsWithCouples(std::vector<T>& guests, const std::vector<T>& couples, int min, int max);
