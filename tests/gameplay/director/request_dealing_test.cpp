/*
 * Deals requests to guests and mixes couples into their order, with made-up kinds of wishes that
 * are told apart by address alone. Row describes one kind with its count and its limit per guest,
 * and the settings add the least and the most that a guest may get. Where chance plays a part, the
 * tests repeat over many seeds or compare totals, so that they state rules and not one lucky
 * outcome.
 */
#include "gameplay/director/request_dealing.h"

#include <numeric>

#include "engine/base/random.h"
#include "gameplay/requests/request_config.h"
#include "world.h"

namespace {

class Wish : public RequestConfig {
public:
    std::shared_ptr<Request> CreateRequest(Personality&) override { return nullptr; }
};

}  // namespace

class DealingTest : public WorldTest {
protected:
    Wish drink, food, towel;

    // A limit of 0 means that the row has none of its own.
    static RequestCount Row(Wish& kind, int count, int maxPerGuest = 0) { return {&kind, count, maxPerGuest, {}, 0}; }
    static std::vector<int> Sizes(const GuestsRequestOnLevelData& deal) {
        std::vector<int> sizes;
        for (const GuestRequests& guest : deal.Requests()) sizes.push_back(static_cast<int>(guest.size()));
        return sizes;
    }
    static int CountOf(const GuestRequests& requests, const Wish& kind) {
        return static_cast<int>(std::count_if(requests.begin(), requests.end(), [&](const GuestRequestData& one) { return one.Request == &kind; }));
    }
};

TEST_F(DealingTest, EverybodyGetsTheLeastFirst) {
    for (int seed = 0; seed < 50; seed++) {
        Random::Seed(seed);
        // Each of the four guests gets the least, 1, which uses four of the six drinks. The other
        // two go to the first guests, up to the most of 2. No seed changes this.
        EXPECT_THAT(Sizes(RandomizeFixedRequests(4, {{Row(drink, 6)}, 1, 2})), testing::ElementsAre(2, 2, 1, 1));
    }
    EXPECT_THAT(Sizes(RandomizeFixedRequests(3, {{Row(drink, 6)}, 1, 0})), testing::ElementsAre(0, 0, 0));
    EXPECT_EQ(RandomizeFixedRequests(0, {{Row(drink, 6)}, 1, 2}).GuestCount(), 0);
}

TEST_F(DealingTest, ARowsOwnLimitHoldsForAllThatAGuestHas) {
    // The limit is compared with everything a guest already holds. After one drink a guest has one
    // request, so food with its limit of 1 is passed over, and the unlimited towel fills the
    // second place. Five drinks are left undealt.
    const auto deal = RandomizeFixedRequests(4, {{Row(drink, 9, 1), Row(food, 4, 1), Row(towel, 4)}, 0, 2});
    for (const GuestRequests& guest : deal.Requests()) {
        EXPECT_EQ(CountOf(guest, drink), 1);
        EXPECT_EQ(CountOf(guest, food), 0);
        EXPECT_EQ(CountOf(guest, towel), 1);
    }
}

TEST_F(DealingTest, AdditionalRequestsComeOnTopOfOthers) {
    RequestCount row = Row(drink, 4);
    row.AdditionalRequests = {{&food, 3, 0}, {&towel, 9, 0}};
    row.MaxAdditionalRequestsCount = 2;
    const auto deal = RandomizeFixedRequests(4, {{row}, 1, 1});
    int additional = 0;
    for (const GuestRequests& guest : deal.Requests()) {
        ASSERT_EQ(guest.size(), 1u);
        EXPECT_LE(guest[0].AdditionalRequests.size(), 2u);
        additional += static_cast<int>(guest[0].AdditionalRequests.size());
    }
    // Four drinks with two places each take 8 of the 12 additional requests on offer.
    EXPECT_EQ(additional, 8);

    // An additional kind with its own limit deals the row at once, if the row has one too.
    row.MaxCountPerGuest = 1;
    row.AdditionalRequests = {{&food, 4, 1}};
    const auto limited = RandomizeFixedRequests(4, {{row}, 1, 1});
    for (const GuestRequests& guest : limited.Requests())
        EXPECT_THAT(guest, testing::ElementsAre(GuestRequestData{&drink, {&food}}));
}

TEST_F(DealingTest, OlderRule) {
    const RequestsSessionSettings settings{{Row(drink, 7), Row(food, 5)}, 1, 1};
    const auto total = [](const std::vector<int>& sizes) { return std::accumulate(sizes.begin(), sizes.end(), 0); };
    // Three guests get all 12 requests although the settings allow 1 each: this rule doesn't keep
    // to that maximum.
    EXPECT_EQ(total(Sizes(RandomizeOldFixedRequests(3, settings, 0))), 12);
    EXPECT_EQ(total(Sizes(RandomizeOldFixedRequests(3, settings, 3))), 4);
    EXPECT_EQ(total(Sizes(RandomizeOldFixedRequests(3, settings, 30))), 12);
}

TEST_F(DealingTest, CouplesKeepTheirDistance) {
    for (int seed = 0; seed < 100; seed++) {
        Random::Seed(seed);
        std::string guests = "...";
        std::vector<char> order(guests.begin(), guests.end());
        EXPECT_TRUE(ShuffleGuestsWithCouples(order, {'A', 'B'}, 1, 3));
        const std::string text(order.begin(), order.end());
        EXPECT_EQ(text.size(), 5u);
        // A distance of 1 means one guest in between, so the positions differ by at least 2.
        EXPECT_GE(text.find('B') - text.find('A'), 2u) << text;
        EXPECT_LE(text.find('A'), 2u) << text;

        // The first number counts the guests before the first couple and may be 0; the next ones
        // must lie between 2 and 3. Three couples would need 2 + 2 = 4 of only 3 guests, so there
        // is no answer.
        EXPECT_THAT(RandomizeDistances(3, 3, 2, 3), testing::IsEmpty());
        EXPECT_THAT(RandomizeDistances(3, 2, 2, 3), testing::AnyOf(testing::ElementsAre(1, 2), testing::ElementsAre(0, 3)));
        order.assign(3, '.');
        EXPECT_FALSE(ShuffleGuestsWithCouples(order, {'A', 'B', 'C'}, 2, 3));
        // Even when the distances can't be kept, nobody is lost: 3 guests and 3 couples are 6.
        EXPECT_EQ(order.size(), 6u);
    }
}
