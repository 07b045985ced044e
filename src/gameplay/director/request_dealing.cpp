/*
 * Decides at random which guest gets which requests, and how far apart the couples come. The newer
 * rule builds each row's requests with their additional ones, deals rows that have a limit at
 * once, and pools the others for a common deal at the end. The older rule throws each request to a
 * random guest. Both return one list per guest, which may be empty.
 */
#include "gameplay/director/request_dealing.h"

#include <algorithm>
#include <deque>
#include <numeric>

namespace {

// In rounds, each holder that has room takes some from the front: until nothing is left, or nobody has room.
template <class Item, class Holder, class ListOf>
void Deal(std::deque<Item>& items, std::vector<Holder>& holders, int max, ListOf listOf) {
    // Each holder with room takes at least one item, so the loop ends when the items run out or a
    // whole round passes with everyone full. What nobody had room for stays in items, and the
    // caller decides what becomes of it.
    for (bool anyTook = true; anyTook && !items.empty();) {
        anyTook = false;
        for (Holder& holder : holders) {
            std::vector<Item>& list = listOf(holder);
            const int room = std::min(max - static_cast<int>(list.size()), static_cast<int>(items.size()));
            if (room < 1) continue;
            // The upper bound is exclusive. With max 3, one item in the list and five left, room
            // is 2 and the holder takes one or two.
            const int taken = Random::Range(1, room + 1);
            list.insert(list.end(), items.begin(), items.begin() + taken);
            items.erase(items.begin(), items.begin() + taken);
            anyTook = true;
        }
    }
}

void FillGuestsWithOrders(std::vector<GuestRequests>& guests, std::deque<GuestRequestData>& orders, int maxCount) {
    Deal(orders, guests, maxCount, [](GuestRequests& guest) -> GuestRequests& { return guest; });
}

void FillRequestsWithAdditional(GuestRequests& requests, std::deque<Ref<RequestConfig>>& additional, int maxCount) {
    Deal(additional, requests, maxCount, [](GuestRequestData& request) -> std::vector<Ref<RequestConfig>>& { return request.AdditionalRequests; });
}

// The requests of one row with what comes on top of them. An additional kind with a limit of its own deals those that
// the row has so far.
GuestRequests BuildRow(const RequestCount& row, std::vector<GuestRequests>& guests) {
    GuestRequests requests(std::max(row.Count, 0), GuestRequestData{row.Request, {}});
    std::deque<Ref<RequestConfig>> common;
    for (const AdditionalRequestCount& entry : row.AdditionalRequests) {
        std::deque<Ref<RequestConfig>> additional(std::max(entry.Count, 0), entry.Request);
        if (entry.MaxCountPerGuest < 1) {
            common.insert(common.end(), additional.begin(), additional.end());
            continue;
        }
        FillRequestsWithAdditional(requests, additional, entry.MaxCountPerGuest);
        std::deque<GuestRequestData> orders(requests.begin(), requests.end());
        // The limit counts the guest's whole list, earlier rows included. With a row limit of 0
        // nobody has room, so all the requests stay for the common deal.
        FillGuestsWithOrders(guests, orders, row.MaxCountPerGuest);
        // Keeps only the requests not dealt yet, so the next entry can't add to those that guests
        // already hold.
        requests.assign(orders.begin(), orders.end());
        Random::Shuffle(guests);
    }
    Random::Shuffle(requests);
    FillRequestsWithAdditional(requests, common, row.MaxAdditionalRequestsCount);
    return requests;
}

}  // namespace

GuestsRequestOnLevelData RandomizeFixedRequests(int guestCount, const RequestsSessionSettings& settings) {
    std::vector<GuestRequests> guests(std::max(guestCount, 0));
    // Even without requests there is one empty list per guest, so the caller can still ask for
    // each guest's list.
    if (guests.empty() || settings.MaxCountPerGuest <= 0) return GuestsRequestOnLevelData(std::move(guests));

    GuestRequests common;
    for (const RequestCount& row : settings.RequestsForSession) {
        const GuestRequests requests = BuildRow(row, guests);
        if (row.MaxCountPerGuest < 1) {
            common.insert(common.end(), requests.begin(), requests.end());
            continue;
        }
        std::deque<GuestRequestData> orders(requests.begin(), requests.end());
        FillGuestsWithOrders(guests, orders, row.MaxCountPerGuest);
        Random::Shuffle(guests);
    }

    // First everybody gets the least that a guest should have, then the rest finds its place.
    Random::Shuffle(common);
    std::deque<GuestRequestData> orders(common.begin(), common.end());
    // The minimum comes on top of what the limited rows gave, but stops at the maximum. With three
    // empty-handed guests, minimum 1, maximum 2 and five orders, each gets one here and the last
    // two go to the first two guests below.
    for (GuestRequests& guest : guests)
        for (int i = 0; i < settings.MinCountPerGuest && static_cast<int>(guest.size()) < settings.MaxCountPerGuest && !orders.empty(); i++) {
            guest.push_back(orders.front());
            orders.pop_front();
        }
    FillGuestsWithOrders(guests, orders, settings.MaxCountPerGuest);
    return GuestsRequestOnLevelData(std::move(guests));
}

GuestsRequestOnLevelData RandomizeOldFixedRequests(int guestCount, const RequestsSessionSettings& settings, int purchasedRequests) {
    std::vector<GuestRequests> guests(std::max(guestCount, 0));
    if (guests.empty()) return GuestsRequestOnLevelData(std::move(guests));

    std::vector<Ref<RequestConfig>> kinds;
    for (const RequestCount& row : settings.RequestsForSession) kinds.insert(kinds.end(), std::max(row.Count, 0), row.Request);
    // Ten kinds and three purchased requests leave the first four in row order.
    if (purchasedRequests != 0) kinds.resize(std::min<std::size_t>(kinds.size(), purchasedRequests + 1));
    for (auto kind = kinds.rbegin(); kind != kinds.rend(); ++kind) guests[Random::Range(0, guestCount)].push_back({*kind, {}});
    Random::Shuffle(guests);
    return GuestsRequestOnLevelData(std::move(guests));
}

// Draws a gap from min to max for each couple, then shortens random ones until the single guests
// suffice. Four singles, two couples and gaps of 3 and 3 may end as 2 and 2, or 1 and 3.
std::vector<int> RandomizeDistances(int singles, int couples, int min, int max) {
    std::vector<int> gaps(couples);
    for (int& gap : gaps) gap = Random::Range(min, max + 1);
    while (std::accumulate(gaps.begin(), gaps.end(), 0) > singles) {
        std::vector<int> candidates;
        for (int i = 0; i < couples; i++)
            if (gaps[i] > min) candidates.push_back(i);
        if (gaps[0] > 0) candidates.push_back(0);  // the first couple may come sooner than the others
        // The first gap is 0 and the others are at min, yet the sum is still too big: one single
        // guest can't serve two couples with min 2.
        if (candidates.empty()) return {};
        gaps[candidates[Random::Range(0, static_cast<int>(candidates.size()))]]--;
    }
    return gaps;
}
